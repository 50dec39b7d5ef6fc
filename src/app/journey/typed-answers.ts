import { inject } from '@angular/core';

import { ReadValue } from '@core/documents/preloaded-customer';
import { FormField } from '@kit/form/form-field';
import { isEmpty } from '@kit/widgets/form-widget';
import { ActivationPortabilityService } from './activation-portability.service';
import { ActivationsService } from './activations.service';
import { JourneyMemory, TypedAnswer } from './journey-memory';

/** Of a form, or of a step that lays out its fields itself. */
export type KeptField = Pick<FormField, 'name' | 'control' | 'visible'> &
  Partial<Pick<FormField, 'backend_property' | 'awaited' | 'type'>>;

/**
 * A step that is left by its way back is gone. What its form held waits here until the retailer comes to it again with
 * the same customer. Create it with the step.
 */
export class TypedAnswers {
  private readonly kept = inject(JourneyMemory).typed;
  /** Answers of another journey or document are never found, however late a screen closes. */
  private readonly key: string;
  private before: TypedAnswer[];
  private known: readonly ReadValue[] = [];
  private fields?: readonly KeptField[];

  constructor(step: string) {
    const { identification } = inject(ActivationsService).dataConfirmActivation.customer;
    // Before the identity step has written the customer, the number is that of the prevalidation.
    const number = identification || inject(ActivationPortabilityService).currentUserDocument;
    this.key = JSON.stringify([step, number]);
    this.before = this.kept.get(this.key) ?? [];
  }

  /** For the form's `fieldsFormReadyEvent`, which comes again with every field that appears. */
  putBack(fields: readonly KeptField[]): void {
    const isFirst = !this.fields;
    this.fields = fields;
    if (!isFirst) return;
    for (const { name, value } of this.before) {
      if (!isEmpty(value)) fields.find((field) => field.name === name)?.control.setValue(value);
    }
  }

  /**
   * What is known of the customer, as far as the form held nothing else. What an earlier step has corrected since wins
   * over what the form held. Call it before the form is there.
   */
  without(known: readonly ReadValue[]): ReadValue[] {
    this.known = known;
    this.before = this.before.filter((answer) => this.knownOf(answer) === answer.known);
    return known.filter(({ key }) => !this.before.some(({ name, property }) => key === name || key === property));
  }

  /** What the form held is outdated, and it is filled in with something else. Call it before the form is there. */
  forget(): void {
    this.before = [];
  }

  keep(): void {
    // What is locked comes from the backend, and will come again. An empty photo field must not count as filled.
    const isDocument = ({ type = '' }: KeptField) => ['file', 'upload', 'upload-list'].includes(type);
    const open = this.fields?.filter((field) => field.visible && field.control.enabled && !isDocument(field));
    if (!open) return;
    this.kept.set(
      this.key,
      open.map(({ name, backend_property: property, control, awaited }) => ({
        name,
        property,
        value: isEmpty(control.value) ? awaited : control.value,
        known: this.knownOf({ name, property }),
      })),
    );
  }

  private knownOf({ name, property }: Pick<TypedAnswer, 'name' | 'property'>): unknown {
    return this.known.findLast(({ key }) => key === name || key === property)?.value;
  }
}
