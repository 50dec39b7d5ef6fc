/*
 * Follows the confirmation's rows through one journey, its clearing and the start of the next. The
 * real services are used and only the outer ports are replaced; the test writes into them as the
 * steps would and reads the result through shown. It is a single test whose parts build on each
 * other: each expectation depends on the state left by the lines before it, so they cannot be
 * reordered.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';

import { FormObject } from '@core/config/configuration-document';
import { ModalsService } from '@core/modals/modals.service';
import { Identity, RunningJourney } from '@core/ports/ports';
import { writeParameters } from '@journey/activation-order';
import { RunningJourneyView } from '@journey/journey-memory';
import { ActivationsService } from '@journey/activations.service';
import { FlowStarterService } from '@journey/flow-starter.service';
import { PrevalidationCustomerIdentityService } from '../../identity/prevalidation/prevalidation-customer-identity.service';
import { ConfirmRequestPinService } from '../../portability/confirm-request-pin.service';
import { CouponsService } from '../../resources/coupons/coupons.service';
import { PostpaidOfferService } from '../../resources/postpaid-offer/postpaid-offer.service';
import { JourneyFactsService } from '../journey-facts.service';
import { ActivationDetailConfig, ActivationDetailService } from './activation-detail.service';
import { confirmationRows } from './confirmation-rows';

/**
 * Builds a visible form object; the plain record becomes the list of key and value pairs in which
 * the document carries its characteristics.
 */
const row = (label: string, characteristics: Record<string, string> = {}): FormObject => ({
  label,
  show: true,
  characteristics: Object.entries(characteristics).map(([key, value]) => ({ key, value })),
});
/**
 * Eight digits are split in the middle: 77126630 is shown as 7712-6630.
 */
const phone = { mask: '9999-9999' };
/**
 * Four letters stay and the rest becomes the charset. A long surname ends as 'Téll***', while the
 * short 'Jo' is kept whole and gives 'Jo ***'.
 */
const hidden = { hidden_letters_show: '4', hidden_charset: '***' };

/**
 * Holds only the entries that the test looks at, hence the cast. The birth entry is hidden on
 * purpose: a date is set below and must still not appear. The empty parameterNames make
 * completeOrder use its fallback names.
 */
const config = {
  forms: {
    phoneNumberPortability: row('ported', phone),
    customerNationality: row('nationality'),
    customerIdentificationType: row('type'),
    customerIdentification: row('identification', { mask: '999-999999-9999A' }),
    customerName: row('name', hidden),
    customerSurname: row('surname', hidden),
    newLine: row('line', phone),
    customerDob: { ...row('birth'), show: false },
    sim: row('sim'),
    couponAmount: row('coupon'),
    address: row('address'),
    activationFeeAmount: row('fee'),
    pricePospaid: row('price'),
  },
  parameterNames: {},
  couponCurrency: 'C$',
  displayCurrency: 'C$',
  dataObjects: {
    select_nationality_types: [
      { value: 'NI', name: 'Nicaragüense', identification_type: [{ value: 'national_id', name: 'Cédula' }] },
    ],
  },
} as unknown as ActivationDetailConfig;

/**
 * The same text serves as raw and as formatted value, so the test does not tell which of the two a
 * row has read.
 */
const wrap = (value: string) => ({ value, formattedValue: value });

/**
 * Rows become an object keyed by label, so labels in the config must differ or a later row would
 * replace an earlier one. The order of the rows is lost and not checked here.
 */
function shown(): Record<string, string | undefined> {
  const rows = confirmationRows(config, TestBed.inject(JourneyFactsService), undefined);
  return Object.fromEntries(rows.map(({ label, value }) => [label, value]));
}

it('hides what is nobody’s business, and shows nothing of the last customer to the next one', () => {
  // The empty objects are enough as long as nothing calls the two ports. RunningJourney uses
  // useExisting so that it shares one instance with RunningJourneyView; useClass would create a
  // second one with a state of its own.
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      { provide: Identity, useValue: {} },
      { provide: ModalsService, useValue: {} },
      { provide: RunningJourney, useExisting: RunningJourneyView },
    ],
  });
  const order = TestBed.inject(ActivationsService).dataConfirmActivation;
  // Fills the customer object that the service already holds instead of replacing it, so whoever
  // has a reference to it sees the data.
  Object.assign(order.customer, {
    nationality: 'NI',
    identification_type: 'national_id',
    identification: '0011503900012K',
    first_name: 'Jo',
    surname: 'Téllez',
    second_surname: 'Obando',
    dob: '1990-03-15',
    address: { street: 'Km 4 Carretera Norte', city: 'Managua' },
  });
  // Appears in the sim row, which takes the icc where the facts have no sim.
  writeParameters(order, [{ name: 'icc', value: '8950501' }]);
  const prevalidation = TestBed.inject(PrevalidationCustomerIdentityService);
  prevalidation.dataPrevalidationCustomerIdentity.dataForm.phone_number = '88451207';
  // The ported number and the new line come from different services. They differ here, so a mix-up
  // of the two rows would be noticed.
  TestBed.inject(ConfirmRequestPinService).dataPostConfirmRequestPin = { customer_msisdn: '77126630' };
  TestBed.inject(PostpaidOfferService).offerSelect = { price: wrap('450.00') };
  // The promotion brings its own form object, which is why the label 'first' is expected below
  // without being in the config.
  TestBed.inject(PostpaidOfferService).promotionSelect = { object: row('first'), price: '300.00' };
  TestBed.inject(PostpaidOfferService).activationFeeAmount = 'C$50.00';
  TestBed.inject(CouponsService).setCurrentCouponsResponse({ response: { data: { amount: wrap('20.00') } } });

  // The whole object is compared, so an unexpected row fails as well: no birth row despite the
  // date. The mask turns 0011503900012K into 001-150390-0012K, and the address shows that a
  // missing state leaves no gap between street and city.
  expect(shown()).toEqual({
    ported: '7712-6630',
    nationality: 'Nicaragüense',
    type: 'Cédula',
    identification: '001-150390-0012K',
    name: 'Jo ***',
    surname: 'Téll***',
    line: '8845-1207',
    sim: '8950501',
    coupon: 'C$20.00',
    address: 'Km 4 Carretera Norte ,Managua',
    fee: 'C$50.00',
    price: 'C$450.00',
    first: 'C$300.00',
  });

  // What no step of this journey has written says nothing of this one's customer.
  writeParameters(order, [{ name: 'pin', value: '' }]);
  // Only the pin has changed since the last expectation and the prevalidation still holds its
  // number, so the empty pin alone makes the line disappear.
  expect(shown()['line']).toBeUndefined();

  // Has to reach each service filled above. A value left in one of them would come back as a row
  // in the next expectation.
  TestBed.inject(FlowStarterService).clear();
  expect(shown()).toEqual({});

  // A journey without an identity step knows the customer by what was asked first.
  const named = { identification: '0012508870034L', identification_type: 'national_id', nationality: 'NI' };
  // A copy is handed over, so that named keeps its content for the comparison at the end even if a
  // service writes into the form.
  prevalidation.dataPrevalidationCustomerIdentity.dataForm = { ...named };
  expect(shown()).toEqual({ nationality: 'Nicaragüense', type: 'Cédula', identification: '001-250887-0034L' });
  // The order gets the customer from the prevalidation too, and manual_input is the one field that
  // completing adds.
  const { customer } = TestBed.inject(ActivationDetailService).completeOrder(config, false);
  expect(customer).toEqual({ ...named, manual_input: false });
});
