/*
 * Runs the services of several activation screens against one small document and checks what each
 * makes of a hidden object. The real services come from TestBed; only the HTTP layer is replaced.
 */
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { FormObject } from '@core/config/configuration-document';
import { HttpService } from '@core/http/http.service';
import { ImeiService } from './devices/imei.service';
import { OtpService } from './identity/otp/otp.service';
import { PrevalidationCustomerIdentityService } from './identity/prevalidation/prevalidation-customer-identity.service';
import { SecurityQuestionsService } from './identity/questions/security-questions.service';
import { TestIdentityOtpService } from './identity/test-identity/test-identity-otp.service';
import { KuvoMoneyService } from './wallet-account/kuvo-money.service';

/**
 * The services don't agree on the name of their field list: it is either formObjects or inputs, so
 * both are optional here.
 */
interface Config {
  forms: Record<string, FormObject | undefined>;
  formObjects?: FormObject[];
  inputs?: FormObject[];
}

/**
 * Functions, because the test module is configured only inside each test, after the table is
 * built. With satisfies the keys stay literal, so a row that names an unknown screen doesn't
 * compile.
 */
const configOf = {
  "the wallet's form": () => TestBed.inject(KuvoMoneyService).getKuvoMoneyFormConfig(),
  'the prevalidation': () =>
    TestBed.inject(PrevalidationCustomerIdentityService).getActivationsCustomerPrevalidationConfig(),
  'the security questions': () => TestBed.inject(SecurityQuestionsService).getSecurityQuestionsConfig(),
  "the customer's numbers": () => TestBed.inject(TestIdentityOtpService).getConfig(),
  'the code': () => TestBed.inject(OtpService).getValidationOtpConfig(),
  'the IMEI': () => TestBed.inject(ImeiService).getConfig(),
} satisfies Record<string, () => Promise<object>>;

it.each<[keyof typeof configOf, string, string, boolean]>([
  ["the wallet's form", 'error_message', 'errorMessage', true],
  ['the prevalidation', 'coupons_card', 'couponsCard', true],
  ['the security questions', 'alert_error', 'alertError', true],
  ["the customer's numbers", 'phone_numbers', 'phone_numbers', true],
  ['the code', 'line', 'line', true],
  // Its mere presence would have the backend asked for the customer's devices.
  ['the IMEI', 'send_request_imei_lists_api', 'sendRequestImeiListsApi', false],
])('in the document of %s, a hidden "%s" is found by name or not, and never becomes a field', async (...row) => {
  const [screen, name, member, isFound] = row;
  const parameters = [{ key: 'componentShow', value: 'ValidationOtpPage' }];
  // Both objects share subtype and parameters, so only name and show can set them apart.
  const form_objects = [
    { name, subtype: 'input', show: false, parameters },
    { name: 'field', subtype: 'input', show: true, parameters },
  ];
  // The same envelope answers whatever address is asked for, which lets one document serve each
  // service.
  const getCache = async () => ({ response: { config: { form_objects, country: ['NI'] } } });
  TestBed.configureTestingModule({
    providers: [provideIonicAngular(), { provide: HttpService, useValue: { getCache } }],
  });
  const { forms, formObjects, inputs } = (await configOf[screen]()) as Config;
  // False means the object was read and is hidden; undefined means the view has no such member at
  // all.
  expect(forms[member]?.show).toBe(isFound ? false : undefined);
  expect((formObjects ?? inputs)?.map((field) => field.name)).toEqual(['field']);
});
