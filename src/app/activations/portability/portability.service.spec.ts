/*
 * Follows a reported portability order from the report to its second sending, with real journey
 * services and with fakes for the network, the modals, the roles and other surroundings. One
 * helper builds the report, another sets up the fakes and records calls and opened screens, and a
 * third brings a recorded screen to life. The first test has to go through the PIN step before the
 * confirmation, since accepting the PIN is what opens the next screen. The second covers reports
 * from which no journey can be opened.
 */
import { Type } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';

import { EnableService } from '@core/access/enable.service';
import { RolesService } from '@core/access/roles.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigurationDocument } from '@core/config/configuration-document';
import { WaitingService } from '@core/feedback/waiting.service';
import { SharedService } from '@core/feedback/shared.service';
import { HttpService } from '@core/http/http.service';
import { ModalsService } from '@core/modals/modals.service';
import { Identity, RunningJourney } from '@core/ports/ports';
import { RunningJourneyView } from '@journey/journey-memory';
import { FlowStarterService } from '@journey/flow-starter.service';
import { OrderManagerService } from '@journey/order-manager.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { ActivationConfirmationPage } from '../order/confirmation/activation-confirmation.page';
import { OrderOutcomeService } from '../order/confirmation/order-outcome.service';
import { ActivationResultsService } from '../order/result/activation-results.service';
import { ConfirmRequestPinPage } from './confirm-request-pin.page';
import { PortabilityService, ReportedPortability } from './portability.service';

const step = (component_name: string, order: string) => ({
  component_name,
  enabled: true,
  parameters: [{ key: 'order', value: order }],
});
const characteristics = (entries: Record<string, string>) =>
  Object.entries(entries).map(([key, value]) => ({ key, value }));
const input = (name: string) => ({
  name,
  subtype: 'input',
  show: true,
  label: name,
  characteristics: characteristics({ id: name, name, type: 'text' }),
});
/**
 * The value 'repeated' is also the currentFlowAllFlow of the flow below. It ties the two retry
 * objects to that flow, so the two places have to change together.
 */
const ofRetries = { show: true, apply_to_flows: [{ key: 'name_flow', value: 'repeated' }] };

/**
 * Keyed by a part of the address: the fake getCache answers with the first document whose key
 * occurs in it, or with an empty one.
 */
const documents: Record<string, ConfigurationDocument> = {
  '/activations/main-menu/': {
    dataObjects: {
      all_flows: {
        port_in: [
          {
            ...step('component_default', '1'),
            search_characteristics: true,
            characteristics: characteristics({ currentFlowAllFlow: 'repeated', journey: 'portability' }),
          },
          step('confirmation_request_pin', '2'),
          step('confirmation', '3'),
        ],
      },
    },
  },
  '/activations/portability-pin-info/': {
    form_objects: [input('customer_msisdn'), input('pin_code'), { name: 'preload_portability_retry', ...ofRetries }],
    actions: [{ name: 'confirm', show: true, label: 'Continuar' }],
  },
  '/activations/detail/': {
    form_objects: [{ name: 'retry_portability_flow', ...ofRetries }],
    actions: [{ name: 'confirm', show: true, label: 'Confirmar' }],
  },
};

/**
 * The second activation has no offer data and no parameters, and only the first is expected in the
 * order that is sent.
 */
const order = {
  customer: { identification: '0012', identification_type: 'national_id', nationality: 'NI', second_name: '' },
  activation: [
    { offer: { id: '7' }, resources: [{ parameters: [{ name: 'customer_msisdn', value: '87654321' }] }] },
    { offer: {}, resources: [] },
  ],
};

/**
 * Steps whose name begins with 'Portacion' carry the order, the others an empty list. So
 * reported('Otro paso') gives a report that has a step but nothing to send again.
 */
const reported = (...stepNames: string[]): ReportedPortability => {
  const information = new OrderManagerService().informationPortabilityOrderMapper(order);
  const steps = stepNames.map((stepName) => ({
    stepName,
    information: stepName.startsWith('Portacion') ? information : [],
  }));
  const order_data = { flowName: 'port_in', flowTrack: { steps }, id: 'R-1' };
  return { additional_data: { formattedValue: { order_data, customer_msisdn: { value: '87654321' } } } };
};

/** The app with its network, and the screens that it opens. */
function arrange() {
  // Holds the options of the modals in the order of opening, so opened[0] is the PIN screen and
  // opened[1] the confirmation.
  const opened: { id: string; load: () => Promise<Type<unknown>>; componentProps: object }[] = [];
  const posts: { address: string; body: unknown }[] = [];
  const checks: string[] = [];
  const answer = { response: { status: 'IN_PROGRESS', data: {} } };
  const http = {
    getCache: async (address: string) => {
      const path = Object.keys(documents).find((one) => address.includes(one));
      return { response: { config: path ? documents[path] : {} } };
    },
    // Records the address and resolves to the shared answer. The options are not looked at, so the
    // proof of acceptance does not run in these tests.
    get: async (address: string) => (checks.push(address), answer),
    post: async (address: string, body: unknown) => (posts.push({ address, body }), answer),
  };
  const shared = { presentFailure: vi.fn(), journey: '' };
  const modals = {
    opened: [],
    // Draws nothing: the options are kept for show, and the caller gets a bare element as its
    // modal.
    open: async (options: (typeof opened)[number]) => (opened.push(options), document.createElement('div')),
  };
  const analytics = { currentPropertiesActivation: () => ({}), clearActivationInfo: vi.fn(), track: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      { provide: ActivationResultsService, useValue: {} },
      { provide: AnalyticsService, useValue: { ...analytics, pageOrScreen: vi.fn() } },
      { provide: EnableService, useValue: { getEnabledV2: async () => true, getEnabled: async () => true } },
      { provide: HttpService, useValue: http },
      { provide: ModalsService, useValue: modals },
      { provide: OrderOutcomeService, useValue: { send: (post: () => Promise<unknown>) => post() } },
      { provide: RolesService, useValue: { getRoles: async () => [], checkAccess: () => true } },
      { provide: Identity, useValue: {} },
      { provide: RunningJourney, useExisting: RunningJourneyView },
      { provide: SharedService, useValue: shared },
      { provide: ValidatePinStatusService, useValue: { getStatus: async () => undefined } },
      { provide: WaitingService, useValue: { during: (work: () => Promise<unknown>) => work() } },
    ],
  });
  // Empty templates take the form and its child components out, so the tests call the screens'
  // methods directly in place of form events.
  for (const screen of [ActivationConfirmationPage, ConfirmRequestPinPage]) {
    TestBed.overrideComponent(screen, { set: { template: '', imports: [] } });
  }
  return { opened, posts, checks, shared, service: TestBed.inject(PortabilityService) };
}

/**
 * Types a screen as a record of methods, so that its protected ones can be called by name.
 */
type Screen = ComponentFixture<Record<string, (...given: unknown[]) => Promise<void>>>;

async function show({ load, componentProps }: ReturnType<typeof arrange>['opened'][number]): Promise<Screen> {
  const screen = await load();
  const fixture = TestBed.createComponent(screen) as Screen;
  // Inputs have to be set before the first detectChanges, which runs ngOnInit. The loading that
  // starts there is then waited for, as the screen's methods read the loaded document.
  for (const [name, value] of Object.entries(componentProps)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  await vi.waitFor(() => expect(fixture.componentInstance['config']).toMatchObject({ state: 'ready' }));
  return fixture;
}

it('opens the reported journey filled in, and sends it again to nowhere but the retries', async () => {
  const { opened, posts, checks, service } = arrange();
  await service.createPortabilityFlow(reported('Otro paso', 'Portacion - Solicitud de Portacion'));
  const pin = await show(opened[0]);
  expect(pin.componentInstance['dataPreloadedCustomer']).toEqual({
    validate: true,
    data: [{ key: 'customer_msisdn', value: '87654321' }],
  });
  await pin.componentInstance['submitForm']({ dataForm: { customer_msisdn: '87654322', pin_code: 'a&b=1' } });
  // The identity comes from the report and the rest from the form. The PIN's '&' and '=' are
  // encoded, so it stays one parameter.
  expect(checks[0].split('?')[1]).toBe(
    'customer_id_number=0012&customer_id_type=national_id&nationality=NI&customer_msisdn=87654322&pin_code=a%26b%3D1',
  );

  // The accepted PIN has led to the next step, so a second screen is recorded by now.
  const confirmation = await show(opened[1]);
  await confirmation.componentInstance['confirm']();
  expect(posts.map(({ address }) => address)).toEqual([expect.stringMatching(/\/activation\/portability\/retry$/)]);
  const { orderData, ...others } = posts[0].body as NonNullable<PortabilityService['itemRetryPortability']>;
  // The item keeps the reported number although '87654322' was typed; the typed one is found in
  // the order itself.
  expect(others).toEqual({ directRetry: true, customerMsisdn: '87654321', request_id: expect.any(String) });
  const [first, second] = orderData.flowTrack.steps.map(({ information }) => information);
  // In the report only the second step had the order, and what is sent has it in both.
  expect(first).toEqual(second);
  expect(JSON.parse(first!.find(({ key }) => key === 'activation')!.value)).toEqual([
    {
      offer: { id: '7' },
      offer_device: {},
      resources: [
        {
          parameters: [
            { name: 'customer_msisdn', value: '87654322' },
            { name: 'pin_code', value: 'a&b=1' },
          ],
        },
      ],
    },
  ]);

  // The next customer's order is an ordinary one.
  TestBed.inject(FlowStarterService).clear();
  // The item belongs to the journey's memory, so clearing the journey drops it without a call to
  // resetPortabilityRetry.
  expect(service.itemRetryPortability).toBeUndefined();
});

// The first report has no additional data, and the second has only a step whose name is not among
// those with the order. Either has to end with one failure message and no opened screen.
it.each([{}, reported('Otro paso')])('says so when a report has nothing to send again', async (transaction) => {
  const { opened, shared, service } = arrange();
  await service.createPortabilityFlow(transaction);
  expect(shared.presentFailure).toHaveBeenCalledTimes(1);
  expect(opened).toEqual([]);
});
