import { AccessRule, RoleEntry } from '@core/access/access-rule';
import { ConfigAction } from '@core/config/configuration-document';
import { characteristicsStep, searchInOthersFlows } from '@journey/flow-steps';
import { ActivationTypesConfig, GroupConfig, PickerEntry, PickerGroup, pickerGroups } from './activation-types.service';

/** What the choice asks about the user. */
export interface PickerUser {
  /** An empty list denies. */
  checkAccess: (access: RoleEntry[] | undefined) => boolean;
  /** An empty list admits. */
  getEnabled: (rule: AccessRule) => Promise<boolean>;
}

/** One question with the answers that are still open. */
export class ChoiceGroup {
  readonly title?: ConfigAction;
  readonly entries: readonly PickerEntry[];
  buttons: readonly ConfigAction[];
  /** The chosen button's name. */
  value = '';
  /** What the retailer answered last, or else the usual answer: given again whenever it is open. */
  preferred: string;
  private readonly all: readonly ConfigAction[];

  constructor(
    readonly name: PickerGroup,
    { title, buttons, entries }: GroupConfig,
    checkAccess: PickerUser['checkAccess'],
  ) {
    this.title = checkAccess(title?.access) ? title : undefined;
    this.entries = entries;
    this.buttons = this.all = buttons.filter(({ access }) => checkAccess(access));
    this.value = this.preferred = this.buttons.find(isDefault)?.name ?? '';
  }

  /** A question that nobody can answer is none. */
  get answered(): boolean {
    return !!this.value || !this.buttons.length;
  }

  get chosen(): PickerEntry | undefined {
    return this.entries.find(({ name }) => name === this.value);
  }

  restore(): void {
    this.buttons = this.all;
    this.value = '';
  }
}

const isDefault = ({ characteristics }: ConfigAction) =>
  characteristics?.some(({ key, value }) => key === 'default' && (value as unknown) === true);

/**
 * The retailer's answers, whose names together name a flow. Where the configuration says so, an answer leaves of the
 * later questions only what still leads to a flow.
 */
export class CategoryChoice {
  readonly groups: readonly ChoiceGroup[];
  /** A later tap outdates the narrowing that is under way. */
  private latest?: object;

  constructor(
    private readonly config: ActivationTypesConfig,
    private readonly user: PickerUser,
  ) {
    this.groups = pickerGroups.map((name) => new ChoiceGroup(name, config.groups[name], user.checkAccess));
  }

  /** Every question has its answer, and the answers lead to a flow. */
  get complete(): boolean {
    return this.groups.every(({ answered }) => answered) && !!this.flow;
  }

  /** The chosen entries in the order of the questions; an open place for each unanswered one. */
  get chosen(): (PickerEntry | undefined)[] {
    return this.groups.map((group) => group.chosen);
  }

  /** The flow that bears the chosen names, or else names them as its own. */
  get flow(): string | undefined {
    const name = this.chosen.map((entry) => entry?.name ?? '').join('');
    return Object.hasOwn(this.config.allFlows, name) ? name : searchInOthersFlows(name, this.config.allFlows);
  }

  /** The usual answers narrow the later questions as a tap on them would. */
  open(): Promise<void> {
    const [first] = this.groups;
    return this.answer(first, first.value);
  }

  choose(group: ChoiceGroup, name = ''): Promise<void> {
    group.preferred = name;
    return this.answer(group, name);
  }

  private async answer(group: ChoiceGroup, name: string): Promise<void> {
    group.value = name;
    const place = this.groups.indexOf(group);
    const later = this.groups.slice(place + 1);
    if (!this.config.useDynamicButtons || !later.length) return;
    const round = (this.latest = {});
    later.forEach((one) => one.restore());
    const answers = this.groups.slice(0, place + 1).map(({ value }) => value);
    for (const next of later) {
      if (!next.entries.length || !next.buttons.length) continue;
      const buttons = await this.openButtons(next, answers);
      if (this.latest !== round) return;
      next.buttons = buttons;
      // The only answer left is given, as is one that was given before, and narrows what follows.
      const given = buttons.length === 1 ? buttons[0] : buttons.find((button) => button.name === next.preferred);
      if (given) return this.answer(next, given.name ?? '');
      if (buttons.length) return;
    }
  }

  private async openButtons(
    { name: group, buttons, entries }: ChoiceGroup,
    answers: readonly string[],
  ): Promise<ConfigAction[]> {
    const open = await Promise.all(
      buttons.map(({ name }) => {
        const entry = entries.find((one) => one.name === name);
        return !entry || this.isOpen(group, entry, [...answers, name].filter(Boolean).join('*'));
      }),
    );
    return buttons.filter((_, index) => open[index]);
  }

  /** Some flow must lie on the path, and it or one before it may ask for more than the button's own access. */
  private async isOpen(group: PickerGroup, { name, access_dynamic }: PickerEntry, path: string): Promise<boolean> {
    const { allFlows } = this.config;
    const flows = Object.keys(allFlows).map((flow) => characteristicsStep(allFlows, flow)?.characteristics ?? []);
    const found = flows.findIndex((characteristics) =>
      characteristics.some(({ key, value }) => key === 'name_other_flow_dynamic' && value.includes(path)),
    );
    const asksForAccess = flows
      .slice(0, found + 1)
      .flat()
      .some(({ key, value }) => key === 'action_validate_access' && value === `${group}*${name}`);
    if (found < 0 || !asksForAccess) return found >= 0;
    // Where nobody can tell, the button stays.
    return this.user.getEnabled({ access: access_dynamic }).catch(() => true);
  }
}
