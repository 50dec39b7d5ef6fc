/*
 * Shows the contact form and writes its answers into the order that the activation steps share.
 * Opening the page loads the document, and the form appears once its value is there; then earlier
 * answers are put back. Submitting hands the writing to the step's next(), and leaving keeps what
 * was typed.
 */
import { Component, OnDestroy, OnInit, inject } from '@angular/core';

import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { ActivationsService } from '@journey/activations.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { TypedAnswers } from '@journey/typed-answers';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { ContactInfoService } from './contact-info.service';
import { memberAtPath, writtenFormats } from './customer-record';
import { deepMerge } from './deep-merge';

/** How to reach the customer. The document says where in the order each answer goes. */
@Component({
  selector: 'kv-customer-contact-info',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form
          [config]="config.value"
          [isLoading]="sending.running"
          (fieldsFormReadyEvent)="typedAnswers.putBack($event)"
          (submitFormEvent)="submitForm($event)"
        />
      }
    </kv-step-frame>
  `,
})
export class CustomerContactInfoPage extends StepScreen implements OnInit, OnDestroy {
  /**
   * Loading gets a function, not a promise: contactInfoService is injected further down and exists
   * only once the fields are initialised.
   */
  protected readonly config = new Loading(() => this.contactInfoService.getContacInfoConfig());
  protected readonly sending = new OneAtATime();
  protected readonly typedAnswers = new TypedAnswers('contact');

  private readonly activationsService = inject(ActivationsService);
  private readonly contactInfoService = inject(ContactInfoService);

  ngOnInit(): void {
    void this.config.load();
  }

  ngOnDestroy(): void {
    this.typedAnswers.keep();
  }

  protected async submitForm({ fields, object }: FormSubmitEvent): Promise<void> {
    await this.sending.run(() =>
      this.next(() => {
        // The result isn't used, so the merge has to change the shared order itself. The formats
        // are added to those of earlier steps, not put in their place; the same key is
        // overwritten.
        deepMerge(this.activationsService.dataConfirmActivation, object);
        Object.assign(this.activationsService.dateFormats, writtenFormats(fields, memberAtPath));
      }),
    );
  }
}
