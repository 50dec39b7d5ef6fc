import { TestBed } from '@angular/core/testing';

import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { HttpService } from '@core/http/http.service';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { JourneyDocumentsService } from '@journey/journey-documents.service';
import { PrevalidationCustomerIdentityService } from '../identity/prevalidation/prevalidation-customer-identity.service';
import { JourneyFactsService } from '../order/journey-facts.service';
import { SimChangeConfirmationConfig, SimChangeConfirmationService } from './sim-change-confirmation.service';

const asked = { phone_number: '88451209', identification: '1', identification_type: 'national_id', nationality: 'NI' };
const person = { identification: '1', identification_type: 'national_id', nationality: 'NI' };

function orderFor({ dataForm = {}, facts = {}, config = {}, headerXFunction = '' }) {
  TestBed.configureTestingModule({
    providers: [
      { provide: ActivationPortabilityService, useValue: { headerXFunction, journey: 'reposition' } },
      { provide: HttpService, useValue: {} },
      { provide: JourneyDocumentsService, useValue: {} },
      { provide: JourneyFactsService, useValue: { customer: { first_name: 'Ana' }, sim: '8950', imei: '', ...facts } },
      { provide: OcrDocumentScanService, useValue: { requestId: 'r-1' } },
      {
        provide: PrevalidationCustomerIdentityService,
        useValue: { dataPrevalidationCustomerIdentity: { dataForm: { ...asked, ...dataForm } } },
      },
    ],
  });
  const whole = { forms: {}, parameterNames: {}, ...config } as SimChangeConfirmationConfig;
  const { customer, resources, order: head } = TestBed.inject(SimChangeConfirmationService).createOrder(whole);
  const [before, after] = resources.map(({ parameters }) => parameters.map(({ name, value }) => `${name}=${value}`));
  return { customer, before, after, action: head.action };
}

it('sends no more than what is known', () => {
  expect(orderFor({})).toEqual({
    customer: person,
    before: ['msisdn=88451209'],
    after: ['iccid=8950', 'request_id=r-1'],
    action: 'sim_change',
  });
});

it("sends device, coupon and the whole customer in the backend's order", () => {
  const coupon = { id: { value: '7', formattedValue: 'CUPON-7' }, amount: { value: 50, formattedValue: '50.00' } };
  const config = { forms: { sendAllCustomer: { show: true } }, parameterNames: { couponId: 'voucher' } };
  expect(
    orderFor({ dataForm: { reason: 'lost' }, facts: { imei: '35', coupon }, config, headerXFunction: 'recovery' }),
  ).toEqual({
    customer: { first_name: 'Ana' },
    before: ['msisdn=88451209', 'reason=lost'],
    after: ['imei=35', 'voucher=CUPON-7', 'coupon_amount=50', 'iccid=8950', 'request_id=r-1'],
    action: 'recovery',
  });
});
