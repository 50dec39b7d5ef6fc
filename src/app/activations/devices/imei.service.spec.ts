import { TestBed } from '@angular/core/testing';

import { ConfigurationDocument, FormObject } from '@core/config/configuration-document';
import { HttpService } from '@core/http/http.service';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ImeiService } from './imei.service';

const inFlow = (value: string) => ({ apply_to_flows: [{ key: 'name_flow', value }] });
const input = (name: string, order?: string): FormObject => ({
  name,
  subtype: 'input',
  show: true,
  parameters: order ? [{ key: 'order', value: order }] : [],
});

it("prepares the step's document for the version, the running flow and the customer's document", async () => {
  const document: ConfigurationDocument = {
    form_objects: [
      input('last', '3'),
      input('second', '2'),
      input('third', '2'),
      input('first'),
      { ...input('later'), characteristics: [{ key: 'min_version', value: '999.0.0' }] },
      { name: 'title', show: true, label: 'Of a repair', ...inFlow('repair') },
      { name: 'title', show: true, label: 'Of a sale', ...inFlow('sale') },
      { name: 'subtitle', show: true, apply_to_type_doc: [{ key: 'type_document', value: 'passport' }] },
      { name: 'send_request_imei_lists_api', show: false },
    ],
    actions: [
      { name: 'skip', show: true, ...inFlow('repair') },
      { name: 'scan', show: true },
    ],
  };
  const engine = { currentFlowAllFlow: 'sale', currentUserType: 'national_id' };
  const getCache = async () => ({ response: { config: document } });
  TestBed.configureTestingModule({
    providers: [
      { provide: HttpService, useValue: { getCache } },
      { provide: ActivationPortabilityService, useValue: engine },
    ],
  });
  const { forms, formObjects, actions } = await TestBed.inject(ImeiService).getConfig();
  expect(formObjects.map(({ name }) => name)).toEqual(['first', 'second', 'third', 'last']);
  expect(forms.title?.label).toBe('Of a sale');
  expect([forms.subtitle, forms.sendRequestImeiListsApi, actions.skip]).toEqual([undefined, undefined, undefined]);
  expect(actions.scan).toBeDefined();
});
