/*
 * Looks up, among the shown rules of a configured form object, the one whose label equals the
 * backend's status, and writes that rule's parts into the shared journey engine: the flow, the
 * journey and the list of steps. A toast, if the rule asks for one, comes after those writes. A
 * status without a rule changes nothing.
 */
import { Injectable, inject } from '@angular/core';

import { FormObject, NamedAttribute } from '@core/config/configuration-document';
import { ActivationFlowType } from '@core/constants/constants';
import { SharedService } from '@core/feedback/shared.service';
import { ToastType } from '@core/feedback/toast-type';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { partOf } from '@journey/configured-alerts.service';

/**
 * A hidden or missing object gives an empty list, so callers need no check of their own. The
 * document's order is kept, so of several matches the first counts.
 */
const rules = (object: FormObject | undefined, name: string): NamedAttribute[] =>
  object?.show ? ((object.attributes ?? []) as NamedAttribute[]).filter((rule) => rule.name === name && rule.show) : [];

export const errorRule = (object: FormObject | undefined): NamedAttribute | undefined =>
  rules(object, 'validate_error_response')[0];

/** What the prevalidation's answer means for the rest of the journey, as the step's document says it. */
@Injectable({ providedIn: 'root' })
export class AnswerRulesService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly sharedService = inject(SharedService);

  /** Changes the journey at once; only the message takes its time. */
  async apply(object: FormObject | undefined, status: unknown): Promise<void> {
    // Both sides become text, so a status 200 finds the label '200'.
    const rule = rules(object, 'validate_success_response').find(({ label }) => String(label) === String(status));
    if (!rule) return;
    const engine = this.activationPortabilityService;
    const given = (name: string) => partOf(rule, name)?.label;
    const type = given('current_flow_enum');
    if (type) {
      // An inherited name such as 'toString' doesn't count as a flow. An unknown name clears the
      // flow, while a missing one leaves it alone.
      engine.currentFlow = Object.hasOwn(ActivationFlowType, type)
        ? ActivationFlowType[type as keyof typeof ActivationFlowType]
        : undefined;
    }
    // An empty label keeps the engine's value, as a missing one does.
    engine.currentFlowAllFlow = given('current_flow_all_flow') || engine.currentFlowAllFlow;
    engine.journey = given('journey') || engine.journey;
    this.drop(
      (rule.attributes ?? []).filter(({ name }) => name === 'skip_component_in_flow').map(({ label }) => label),
    );
    if (!given('show_toast_message')) return;
    await this.sharedService.presentToast({
      message: given('toast_message') ?? '',
      type: given('toast_type') as ToastType | undefined,
      showIcon: true,
    });
  }

  /** Takes steps out of the running journey. */
  drop(names: readonly (string | undefined)[]): void {
    const engine = this.activationPortabilityService;
    engine.currentComponentsInFlow = engine.currentComponentsInFlow.filter(
      ({ component_name }) => !names.includes(component_name),
    );
  }
}
