/*
 * Checks how configured steps are sorted and filtered, how a flow is found by another name, and
 * how the engine moves between the screens of a journey. The engine is real, while its modals,
 * access checks and analytics are stubs. The fake modal service puts bare elements into the
 * document, and the tests read the journey's state from the ids opened and from the class that
 * marks covered screens. Closing is played by dispatching the dismiss event by hand.
 */
import { TestBed } from '@angular/core/testing';

import { EnableService } from '@core/access/enable.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { environment } from '@core/environment/environment';
import { ModalsService, ScreenOptions } from '@core/modals/modals.service';
import { ActivationPortabilityService } from './activation-portability.service';
import { FlowStep, searchInOthersFlows, selectSteps } from './flow-steps';

const { version } = environment;

const step = (component_name: string, parameters: Record<string, string> = {}, enabled?: boolean): FlowStep => ({
  component_name,
  enabled,
  parameters: Object.entries(parameters).map(([key, value]) => ({ key, value })),
});

describe('the steps of a flow', () => {
  it('come by their order, and those without one as the first', () => {
    // The names are the places in this list. The order -1 puts 5 first; the empty one, 0 and the
    // missing one tie and keep their sequence 1, 2, 3; then come 4 and 0.
    const orders = ['2', '', '0', undefined, '1', '-1'];
    const steps = orders.map((order, place) => step(String(place), order === undefined ? {} : { order }, true));
    expect(selectSteps(steps).map(({ component_name }) => component_name)).toEqual(['5', '1', '2', '3', '4', '0']);
  });

  // Each row gives the parameters, the switch and whether the step is taken. The fixed bounds hold
  // only for an app version beyond 2.9, and a 1 appended to the version raises its last number
  // above the running one.
  it.each([
    [{}, true, true],
    [{}, undefined, false],
    // A bound that admits this version outweighs the switch.
    [{ min_version: '2.0.0' }, false, true],
    [{ min_version: version }, undefined, true],
    [{ min_version: `${version}1` }, true, false],
    [{ max_version: '2.9' }, true, false],
  ])('with %o and enabled %s: %s', (parameters, enabled, taken) => {
    expect(selectSteps([step('welcome_pack', parameters, enabled)])).toHaveLength(taken ? 1 : 0);
  });
});

it('finds a flow by its other names, the first in the order of the document', () => {
  const named = (...names: string[]): FlowStep[] => [
    {
      component_name: 'component_default',
      search_characteristics: true,
      characteristics: names.map((value) => ({ key: 'name_other_flow', value })),
    },
  ];
  // B belongs to both one and two, so the answer one shows that the earlier flow wins. D belongs
  // to neither and gives undefined.
  const flows = { none: [], one: named('A', 'B'), two: named('B', 'C') };
  expect(['B', 'C', '', 'D'].map((name) => searchInOthersFlows(name, flows))).toEqual(['one', 'two', 'one', undefined]);
});

describe('the running flow', () => {
  let engine: ActivationPortabilityService;
  let opened: string[];
  let denied: string[];

  const row = (name: string) => engine.currentComponentsInFlow.find(({ component_name }) => component_name === name);
  // Gives the last id opened so far, so when nothing new opens the earlier id comes back.
  const forwardFrom = async (name: string) => {
    await engine.handleComponentsInFlow(row(name));
    return opened.at(-1);
  };
  // An id without an element counts as shown too, because the missing result is negated.
  const isShown = (id: string) => !document.getElementById(id)?.classList.contains('kv-beneath');

  async function select(...names: string[]) {
    // Each name doubles as its access id, by which a test can deny a step. The orders 1, 2, 3 keep
    // the steps as listed.
    engine.initializeDataFlowSelected('flow', {
      flow: names.map((name, place) => ({ ...step(name, { order: `${place + 1}` }, true), access: [{ id: name }] })),
    });
    return engine.initializeFlowSelected();
  }

  beforeEach(() => {
    opened = [];
    denied = [];
    // The engine asks this same array whether a screen belongs to the journey. Ids stay in it
    // after their screen has closed.
    const modalsService = {
      opened,
      open: async ({ id }: ScreenOptions) => {
        // This bare element has no dismiss method: a test in which the engine closes screens has
        // to add one.
        const modal = document.createElement('ion-modal');
        modal.id = id;
        document.body.append(modal);
        opened.push(id);
        return modal;
      },
    };
    const enableService = {
      getEnabledV2: async ({ access }: { access: { id: string }[] }) => !denied.includes(access[0].id),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: ModalsService, useValue: modalsService },
        { provide: EnableService, useValue: enableService },
        { provide: AnalyticsService, useValue: { clearActivationInfo: () => undefined } },
      ],
    });
    engine = TestBed.inject(ActivationPortabilityService);
  });

  // The document outlives each test, and a modal left in it would count as an open screen in the
  // next.
  afterEach(() => document.querySelectorAll('ion-modal').forEach((modal) => modal.remove()));

  it('opens the second step that the user may take, and nothing after the last', async () => {
    denied = ['customer_identity'];
    const first = await select('component_default', 'customer_identity', 'unheard_of', 'welcome_pack', 'confirmation');
    // The first step only marks the entry. The denied and the unknown step are dropped, so the one
    // after it is the welcome pack.
    await engine.handleComponentsInFlow(first);
    expect(await forwardFrom('welcome_pack')).toBe('activations_detail');
    await forwardFrom('confirmation');
    expect(opened).toEqual(['activations_welcome_pack', 'activations_detail']);
  });

  it('opens one step for two taps', async () => {
    const first = await select('component_default', 'welcome_pack', 'confirmation');
    // Both calls find the same next step, but the second comes while the first is still opening
    // and is ignored.
    await Promise.all([engine.handleComponentsInFlow(first), engine.handleComponentsInFlow(first)]);
    expect(opened).toHaveLength(1);
  });

  it('hides the steps beneath, and shows one again when that above it closes', async () => {
    await engine.handleComponentsInFlow(
      await select('component_default', 'welcome_pack', 'otp_request', 'confirmation'),
    );
    await forwardFrom('welcome_pack');
    await forwardFrom('otp_request');
    expect(['activations_welcome_pack', 'otp_request', 'activations_detail'].map(isShown)).toEqual([
      false,
      false,
      true,
    ]);
    // The closing modal is still in the document at this event, and the engine uncovers the one
    // just below its place.
    document.getElementById('activations_detail')?.dispatchEvent(new Event('ionModalWillDismiss'));
    expect(['activations_welcome_pack', 'otp_request'].map(isShown)).toEqual([false, true]);
  });

  it('leads from a corrected step straight to the last one, once', async () => {
    await select('component_default', 'customer_identity', 'welcome_pack', 'otp_request', 'confirmation');
    engine.edit = true;
    // Opening the summary resets the edit mark, so the second call follows the list again.
    expect(await forwardFrom('customer_identity')).toBe('activations_detail');
    expect(await forwardFrom('customer_identity')).toBe('activations_welcome_pack');
  });

  it('goes back from a corrected step to the one below it, and leaves nothing of the later ones', async () => {
    const close = (id: string) => {
      const modal = document.getElementById(id) as HTMLElement & { dismiss?: () => void };
      modal.dispatchEvent(new Event('ionModalWillDismiss'));
      modal.remove();
    };
    const names = ['component_default', 'customer_identity', 'welcome_pack', 'otp_request', 'confirmation'];
    await engine.handleComponentsInFlow(await select(...names));
    for (const name of names.slice(1, -1)) await forwardFrom(name);
    for (const modal of document.querySelectorAll('ion-modal')) {
      // The engine dismisses the later steps itself on the way back, so each modal needs a method
      // that sends the event and removes it.
      Object.assign(modal, { dismiss: async () => close(modal.id) });
    }
    expect(engine.correct('never_opened')).toBe(false);
    expect(engine.edit).toBe(false);

    expect(engine.correct('activations_welcome_pack')).toBe(true);
    // The summary closes while edit is set and so uncovers nothing: otherwise otp_request would
    // show above the corrected step.
    close('activations_detail');
    expect(['activations_customer_identify', 'activations_welcome_pack', 'otp_request'].map(isShown)).toEqual([
      false,
      true,
      false,
    ]);
    // Closing the corrected step ends the correction, dismisses the covered otp_request above it
    // and uncovers the identity step below.
    close('activations_welcome_pack');
    expect([...document.querySelectorAll('ion-modal')].map(({ id }) => id)).toEqual(['activations_customer_identify']);
    expect(isShown('activations_customer_identify')).toBe(true);
    // With edit still set this would lead to activations_detail.
    expect(await forwardFrom('customer_identity')).toBe('activations_welcome_pack');
  });

  it('has no steps when the configuration has no such flow', async () => {
    // Every object inherits toString, so a plain lookup would find something; the engine accepts
    // only the document's own names.
    expect(engine.initializeDataFlowSelected('toString', {})).toBe(false);
    await engine.handleComponentsInFlow(await engine.initializeFlowSelected());
    expect(opened).toEqual([]);
  });
});
