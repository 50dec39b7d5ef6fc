/*
 * Checks the sale's rules without a server: what is sent for a typed amount, how a failed answer
 * is sorted, and when a configured object shows for a product. The failures pass through the real
 * sendOnce and then purchaseFailure, so the two are tested together.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';

import { HttpService } from '@core/http/http.service';
import { isAccepted } from '@core/http/response-envelope';
import { sendOnce } from '@core/http/send-once';
import { CatalogProduct } from '../catalog/catalog-product';
import { CatalogRechargesConfig } from '../catalog/catalog.service';
import { RechargesService } from '../catalog/recharges.service';
import { purchaseRequest } from '../product-detail/purchase-request';
import { verifyShowData } from '../product-detail/verify-show-data';
import { purchaseFailure } from './purchase-failure';

describe('a sale', () => {
  it('sends any other amount as its own product', () => {
    // An empty HttpService is enough, since building the item makes no request.
    TestBed.configureTestingModule({ providers: [{ provide: HttpService, useValue: {} }] });
    const config = {
      forms: { displayCurrency: { label: 'C$' } },
      formatting: { otherName: 'Recarga', decimalsQuantity: '2', thousandSeparator: '.', decimalsSeparator: ',' },
    } as CatalogRechargesConfig;
    const item = TestBed.inject(RechargesService).createItemData('1500', config);
    expect(item.price).toMatchObject({ value: 1500, formattedValue: '1.500,00' });
    // The raw "1500" is sent as both product and price; the formatted "1.500,00" appears only in
    // the name, whose line breaks and spaces are part of the expected text.
    expect(purchaseRequest(item, '88887777')).toEqual({
      customer_receiver: '88887777',
      product_id: '1500',
      price: '1500',
      type: 'recharge',
      quantity: 1,
      name: '\n          Recarga\n          C$1.500,00\n        ',
      category: 'Recargas',
    });
  });

  // The backend's word goes before the HTTP status: PURCHASE_TIMEOUT with 504 is still in
  // progress. Only for a plain ERROR does the status decide, 409 meaning failed and 504 unknown.
  it.each([
    ['PIN_RESET', 409, { kind: 'pinReset', message: 'No' }],
    ['PURCHASE_TIMEOUT', 504, { kind: 'inProgress', showDetail: true }],
    ['PURCHASE_IN_PROGRESS', 409, { kind: 'inProgress', showDetail: false }],
    ['ERROR', 409, { kind: 'failed' }],
    ['ERROR', 504, { kind: 'unknown' }],
  ])('that ends with %s and %i', async (resultStatus, status, failure) => {
    const error = { response: { result: { status: resultStatus, result_message: { value: 'No' } } } };
    const sent = await sendOnce(() => Promise.reject(new HttpErrorResponse({ status, error })), isAccepted);
    // The cast leaves out the `done` outcome, which a rejected request can't give. toMatchObject
    // compares only the listed properties.
    expect(purchaseFailure(sent as Parameters<typeof purchaseFailure>[0])).toMatchObject(failure);
  });
});

// "PACKAGE" matches "package", so case doesn't count. A missing object is hidden.
it.each([
  [{ show: true }, true],
  [{ show: false }, false],
  [{ show: true, parameters: [{ key: 'type', value: 'PACKAGE' }] }, true],
  [{ show: true, parameters: [{ key: 'type', value: 'recharge' }] }, false],
  [undefined, false],
])('%o shows for a package: %s', (object, shown) => {
  expect(verifyShowData(object, { type: { value: 'package' } } as CatalogProduct)).toBe(shown);
});
