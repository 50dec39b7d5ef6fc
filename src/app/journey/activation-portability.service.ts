import { Injectable, inject } from '@angular/core';

import { EnableService } from '@core/access/enable.service';
import { whenIdle } from '@core/after-paint';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationModalId } from '@core/constants/constants';
import { ScreenOrientationService } from '@core/device/screen-orientation.service';
import { ModalsService } from '@core/modals/modals.service';
import { BENEATH, openScreens } from '@core/modals/open-screens';
import { OneAtATime } from '@core/one-at-a-time';
import { script } from '@core/scripts';
import { AllFlows, FlowStep, selectSteps } from './flow-steps';
import { viewOfJourney } from './journey-memory';
import { StepComponent, dataComponentsFlows } from './step-registry';

const Journey = viewOfJourney(
  'currentComponentsInFlow',
  'currentFlow',
  'currentFlowAllFlow',
  'journey',
  'transactionType',
  'offerType',
  'headerXFunction',
  'endPoint',
  'nationality',
  'typeDocument',
  'currentUserType',
  'currentUserDocument',
);

/**
 * Turns a list of steps, which the backend defines, into screens that open one over the other, and knows the journey
 * that is running. A journey begins with `FlowStarterService`.
 */
@Injectable({ providedIn: 'root' })
export class ActivationPortabilityService extends Journey {
  /** The selected flow as configured. `currentComponentsInFlow` is what of it this user gets to see. */
  currentComponentsInConfig: FlowStep[] = [];

  /** A later step sent the retailer back to correct an earlier one, which then leads straight to the last. */
  edit = false;
  /** The signature is drawn on a phone that lies on its side. */
  dynamicSignature = true;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly enableService = inject(EnableService);
  private readonly modalsService = inject(ModalsService);
  private readonly screenOrientationService = inject(ScreenOrientationService);
  private readonly opening = new OneAtATime();

  constructor() {
    super();
    document.addEventListener('ionModalDidDismiss', ({ target }) => this.showTop(target));
  }

  /** False when there is no such flow. */
  initializeDataFlowSelected(flow: string, flows: AllFlows): boolean {
    const isKnown = Object.hasOwn(flows, flow);
    this.currentComponentsInConfig = isKnown ? selectSteps(flows[flow]) : [];
    return isKnown;
  }

  /** Keeps the steps that the user may take, and gives the first. It only marks the entry: the second one opens. */
  async initializeFlowSelected(): Promise<StepComponent | undefined> {
    this.currentComponentsInFlow = [];
    const steps = await Promise.all(
      this.currentComponentsInConfig.map(async ({ component_name, access, connections }) => {
        const step = dataComponentsFlows.find((row) => row.component_name === component_name);
        return step && (await this.enableService.getEnabledV2({ access, connections })) ? [step] : [];
      }),
    );
    this.currentComponentsInFlow = steps.flat();
    return this.currentComponentsInFlow[0];
  }

  /** Opens the step after the given one. Further taps until it appears open nothing. */
  async handleComponentsInFlow(step: StepComponent | undefined): Promise<void> {
    const next = step && this.stepAfter(step);
    if (next) await this.opening.run(() => this.open(next));
  }

  /** Fetches the screens with which flows begin. */
  async fetchAhead(names: readonly (string | undefined)[], flows: AllFlows): Promise<void> {
    for (const name of names) {
      const [, first] = name && Object.hasOwn(flows, name) ? selectSteps(flows[name]) : [];
      await this.fetchScreen(dataComponentsFlows.find((row) => row.component_name === first?.component_name));
    }
  }

  /** Opens a step anew that had closed for a screen of its own. */
  async reopen(step: StepComponent | undefined, properties: object = {}): Promise<void> {
    if (step) await this.opening.run(() => this.open(step, properties));
  }

  /**
   * For a link of the summary: shows an earlier step again, which then leads straight back to the summary. Close the
   * summary after it. False, and nothing changes, when that step isn't open.
   */
  correct(id: string | undefined): boolean {
    const screens = openScreens().filter((screen) => id && screen.id === id);
    for (const screen of screens) screen.classList.remove(BENEATH);
    if (screens.length) this.edit = true;
    return screens.length > 0;
  }

  /** The corrected step has named somebody or something else: the steps after it have to come again. */
  endCorrection(step: StepComponent | undefined): void {
    this.edit = false;
    const screens = openScreens();
    const place = screens.findIndex(({ id }) => id === step?.modal_name);
    for (const screen of place < 0 ? [] : screens.slice(place + 1)) {
      if (screen.classList.contains(BENEATH)) void screen.dismiss();
    }
  }

  /** Forgets the customer. */
  async clearNationailityInfo(): Promise<void> {
    this.journeyMemory.forget('nationality', 'typeDocument', 'currentUserType', 'currentUserDocument', 'endPoint');
    this.edit = false;
    this.analyticsService.clearActivationInfo();
  }

  /** The last step that has a screen. */
  private get summary(): StepComponent | undefined {
    return this.currentComponentsInFlow.findLast(({ load }) => load);
  }

  private stepAfter({ component_name }: StepComponent): StepComponent | undefined {
    const steps = this.currentComponentsInFlow;
    if (this.edit) return this.summary;
    const place = steps.findIndex((step) => step.component_name === component_name);
    return place < 0 ? undefined : steps[place + 1];
  }

  private async open(step: StepComponent, properties: object = {}): Promise<void> {
    const { load, modal_name: id } = step;
    if (!load) return;
    this.edit = false;
    const modal = await this.modalsService.open({
      id,
      load,
      componentProps: { ...properties, currentComponent: step },
    });
    modal.addEventListener('ionModalWillDismiss', ({ target }) => target === modal && this.uncover(modal));
    modal.addEventListener('ionModalDidDismiss', ({ target }) => target === modal && void this.turnForSignature());
    for (const other of openScreens()) {
      if (other !== modal && other.id !== ActivationModalId.otpFailed) other.classList.add(BENEATH);
    }
    void whenIdle().then(() => this.fetchFlow());
  }

  /** A release in mid-journey takes the later steps away: they are fetched before the customer's data are typed. */
  private async fetchFlow(): Promise<void> {
    const steps = this.currentComponentsInFlow.map(({ load }) => load && script(load()));
    await Promise.all(steps).catch(() => undefined);
  }

  /** What can't be fetched now is when its screen opens. */
  private async fetchScreen(step: StepComponent | undefined): Promise<void> {
    await step?.load?.().catch(() => undefined);
  }

  /** Shows the screen under the closing one again, unless the whole journey is being left. */
  private uncover(closing: HTMLIonModalElement): void {
    const isOfJourney = ({ id }: HTMLIonModalElement) => this.modalsService.opened.includes(id);
    // One that isn't seen uncovers nothing: a step that skips itself, and those that a correction has overtaken.
    if (!isOfJourney(closing) || closing.classList.contains(BENEATH)) return;
    // The summary makes room for the step that is to be corrected.
    if (this.edit && closing.id === this.summary?.modal_name) return;
    this.edit = false;
    const screens = openScreens();
    const place = screens.indexOf(closing);
    const above = screens.slice(place + 1).filter(isOfJourney);
    // A step that makes room for a screen of its own closes under it.
    if (above.some(({ classList }) => !classList.contains(BENEATH))) return;
    // The way back out of a correction: the later steps come anew.
    for (const screen of above) void screen.dismiss();
    screens[Math.max(0, place - 1)]?.classList.remove(BENEATH);
  }

  /** The way back may be taken while screens beneath are still closing: the one under them shows once they are gone. */
  private showTop(closed: EventTarget | null): void {
    const top = openScreens().findLast((screen) => screen !== closed);
    if (top && !this.edit && this.modalsService.opened.includes(top.id)) top.classList.remove(BENEATH);
  }

  private async turnForSignature(): Promise<void> {
    const isSigning = openScreens().at(-1)?.id === ActivationModalId.dinamicSignature;
    if (isSigning && this.dynamicSignature) await this.screenOrientationService.lock('landscape-primary');
  }
}
