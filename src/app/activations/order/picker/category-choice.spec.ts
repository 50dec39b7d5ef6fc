/*
 * Checks how CategoryChoice turns answers into a flow, first with fixed buttons, then with buttons
 * that narrow to what the flows allow. Small builders make the groups and flows, and `choiceOf`
 * joins them with stubbed access checks. The tests then answer through `choose` or `open` and read
 * back buttons, values, `complete` and `flow`. Both calls are asynchronous, so they are awaited
 * before anything is read.
 */
import { ConfigAction } from '@core/config/configuration-document';
import { AllFlows } from '@journey/flow-steps';
import { ActivationTypesConfig, GroupConfig, PickerEntry } from './activation-types.service';
import { CategoryChoice } from './category-choice';

/**
 * Not empty and not "nobody", so a button with it passes both stubbed checks.
 */
const access = [{ id: 'owner' }];
/**
 * `isDefault` is `unknown` so that a test can pass the boolean true as well as the text "true",
 * which are treated differently.
 */
const button = (name: string, isDefault?: unknown): ConfigAction => ({
  name,
  access,
  characteristics: [{ key: 'default', value: isDefault as string }],
});
const usual = (name: string) => button(name, true);
/**
 * Gives each button an entry of the same name. `more` adds members to single entries, such as
 * `access_dynamic` to "pre".
 */
const group = (buttons: (string | ConfigAction)[], more: Record<string, PickerEntry> = {}): GroupConfig => {
  const all = buttons.map((one) => (typeof one === 'string' ? button(one) : one));
  return { buttons: all, entries: all.map(({ name = '' }) => ({ name, ...more[name] })) };
};
/**
 * Takes pairs and not an object, because one key may occur several times in a flow, as in `one`
 * below.
 */
const flow = (...characteristics: [string, string][]): AllFlows[string] => [
  {
    component_name: 'component_default',
    search_characteristics: true,
    characteristics: characteristics.map(([key, value]) => ({ key, value })),
  },
];

/**
 * Groups that a test doesn't name are empty, which makes them questions without answers.
 */
function choiceOf(
  groups: Partial<ActivationTypesConfig['groups']>,
  allFlows: AllFlows = {},
  useDynamicButtons = false,
) {
  const none = group([]);
  const config: ActivationTypesConfig = {
    groups: { lineTypes: none, activationTypes: none, devices: none, clientTypes: none, ...groups },
    allFlows,
    useDynamicButtons,
  };
  // An empty or missing rule fails `checkAccess`, whereas `getEnabled` refuses only a rule whose
  // first access is "nobody".
  const choice = new CategoryChoice(config, {
    checkAccess: (rule) => !!rule?.length,
    getEnabled: async (rule) => rule.access?.[0]?.id !== 'nobody',
  });
  // By position, in the order of `pickerGroups`.
  const [lines, activations, devices, clients] = choice.groups;
  return { choice, lines, activations, devices, clients };
}

const names = (buttons: readonly ConfigAction[]) => buttons.map(({ name }) => name);

describe('the choice of a category', () => {
  it('is complete when every question that has answers is answered, and names its flow', async () => {
    // "C" has an empty access list and loses its button. Devices and client types have no buttons
    // at all, so two answers are enough, and joined they give the flow's key "AB".
    const { choice, lines, activations } = choiceOf(
      { lineTypes: group(['A']), activationTypes: group(['B', { ...button('C'), access: [] }]) },
      { AB: flow() },
    );
    expect(names(activations.buttons)).toEqual(['B']);
    await choice.choose(lines, 'A');
    expect(choice.complete).toBe(false);
    await choice.choose(activations, 'B');
    expect([choice.complete, choice.flow]).toEqual([true, 'AB']);
  });

  it('takes a flow that has the names as another name', async () => {
    // The flow's key is "one", and only its characteristic says "A". What comes out is the key.
    const { choice, lines } = choiceOf({ lineTypes: group(['A']) }, { one: flow(['name_other_flow', 'A']) });
    await choice.choose(lines, 'A');
    expect(choice.flow).toBe('one');
  });

  it('begins with the first real default', () => {
    // "A" carries the text "true", which doesn't count, and of the two real defaults the first
    // wins. It is set as soon as the choice is built, without `open`.
    const { lines } = choiceOf({ lineTypes: group([button('A', 'true'), button('B', true), button('C', true)]) });
    expect(lines.value).toBe('B');
  });
});

describe('a choice that narrows', () => {
  // A dynamic name lists the answers in the order of the questions, joined by `*`. So "new" leads
  // to "pre" or "post", "port" only to "pre" with "sim", and "lost" nowhere.
  const flows = {
    one: flow(['name_other_flow_dynamic', 'new*pre*phone'], ['name_other_flow_dynamic', 'new*post*none']),
    two: flow(
      ['name_other_flow', 'portpresim'],
      ['name_other_flow_dynamic', 'port*pre*sim'],
      ['action_validate_access', 'activationTypes*pre'],
    ),
  };
  const groups = {
    lineTypes: group(['new', 'port', 'lost']),
    activationTypes: group(['pre', 'post']),
    devices: group(['phone', 'sim']),
  };

  it('leaves what still leads to a flow, and gives the only answer left itself', async () => {
    const { choice, lines, activations, devices } = choiceOf(groups, flows, true);
    await choice.choose(lines, 'new');
    expect(names(activations.buttons)).toEqual(['pre', 'post']);
    // One path is left, port*pre*sim, so a single tap answers all three questions.
    await choice.choose(lines, 'port');
    expect([activations.value, devices.value, choice.complete]).toEqual(['pre', 'sim', true]);
    // "pre" would fit "new" as well, but it was filled in for "port" and is no longer the only
    // answer, so it goes.
    await choice.choose(lines, 'new');
    expect([activations.value, devices.value, choice.complete]).toEqual(['', '', false]);
    // Devices aren't narrowed while the activation type is open: "sim" is listed although no flow
    // joins it with "new".
    expect(names(devices.buttons)).toEqual(['phone', 'sim']);
  });

  it('opens with the usual answers that lead to a flow, and gives them again where they do', async () => {
    const { choice, activations, devices } = choiceOf(
      {
        lineTypes: group([usual('new'), 'port']),
        activationTypes: group([usual('pre'), 'post']),
        devices: group([usual('sim'), 'phone']),
      },
      {
        newpre: flow(['name_other_flow_dynamic', 'new*pre']),
        newpostsim: flow(['name_other_flow_dynamic', 'new*post*sim']),
        newpostphone: flow(['name_other_flow_dynamic', 'new*post*phone']),
      },
      true,
    );
    // Before `open` the usual answers don't yet add up to a flow.
    expect([choice.complete, choice.flow]).toEqual([false, undefined]);
    await choice.open();
    // The name new*pre has no third part, so the device question disappears and two answers
    // complete the choice.
    expect([activations.value, devices.buttons, choice.complete, choice.flow]).toEqual(['pre', [], true, 'newpre']);
    await choice.choose(activations, 'post');
    // With "post" the devices return, and the usual "sim" is given again.
    expect([devices.value, choice.flow]).toEqual(['sim', 'newpostsim']);
    await choice.choose(devices, 'phone');
    // Tapping the answer that already stands keeps the device picked by hand instead of going back
    // to "sim".
    await choice.choose(activations, 'post');
    expect(choice.flow).toBe('newpostphone');
  });

  it('keeps no answer whose button has gone', async () => {
    const { choice, lines, activations, devices } = choiceOf(groups, flows, true);
    await choice.choose(lines, 'new');
    await choice.choose(activations, 'pre');
    // No flow begins with "lost", so even the "pre" that was tapped by hand is dropped, and the
    // choice stays incomplete.
    await choice.choose(lines, 'lost');
    expect([activations.value, devices.value, choice.complete]).toEqual(['', '', false]);
  });

  it('asks for the access that a flow demands', async () => {
    // Flow `two` names activationTypes*pre under `action_validate_access`, so the access of the
    // entry "pre" is asked for, and the stub refuses "nobody".
    const restricted = {
      ...groups,
      activationTypes: group(['pre', 'post'], { pre: { access_dynamic: [{ id: 'nobody' }] } }),
    };
    const { choice, lines, activations } = choiceOf(restricted, flows, true);
    await choice.choose(lines, 'port');
    expect(names(activations.buttons)).toEqual([]);
    await choice.choose(lines, 'new');
    // "pre" is back because flow `one`, which serves "new", makes no such demand.
    expect(names(activations.buttons)).toEqual(['pre', 'post']);
  });

  it('goes without a question that the menu or a line type leaves out', async () => {
    // In lost*sim*firm no part is an activation type, so that question has to vanish for "lost".
    const short = {
      ...flows,
      three: flow(['name_other_flow', 'lostsimfirm'], ['name_other_flow_dynamic', 'lost*sim*firm']),
    };
    const all = { ...groups, clientTypes: group(['firm']) };
    const { choice, lines, activations, devices } = choiceOf(all, short, true);
    // Fills in "pre" first, so that the next tap has an old answer to clear away.
    await choice.choose(lines, 'port');
    expect(activations.value).toBe('pre');
    await choice.choose(lines, 'lost');
    expect([activations.buttons, devices.value, choice.complete]).toEqual([[], 'sim', true]);

    // Without line types the first part of each name has no question to match, and the activation
    // types must still be offered.
    const without = choiceOf({ ...groups, lineTypes: group([]) }, flows, true);
    await without.choice.open();
    expect(names(without.activations.buttons)).toEqual(['pre', 'post']);
  });

  it('goes by the last of two quick taps', async () => {
    const { choice, lines, activations } = choiceOf(groups, flows, true);
    // The second tap starts before the first has finished. "port" alone would fill in "pre", so
    // the empty value shows that its outcome was not kept.
    await Promise.all([choice.choose(lines, 'port'), choice.choose(lines, 'new')]);
    expect([lines.value, activations.value]).toEqual(['new', '']);
  });
});
