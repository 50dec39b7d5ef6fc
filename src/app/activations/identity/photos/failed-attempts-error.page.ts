/*
 * Shows the closing page after the last photo attempt was refused, with texts from the
 * configuration of the step that opened it. indentificationMatch picks between the general texts
 * and those for a wrong document, and both buttons run the same close.
 */
import { Component, Input, inject } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { ActivationModalId } from '@core/constants/constants';
import { OcrStepConfig } from '@core/documents/ocr-step-config';
import { ModalsService } from '@core/modals/modals.service';
import { ResultComponent } from '@kit/result/result.component';

/**
 * A text that is missing or switched off becomes undefined, so one check in the template covers
 * both.
 */
const shown = (text: FormObject | undefined) => (text?.show ? text.label : undefined);

/** The end of a journey whose photos were all refused. */
@Component({
  selector: 'kv-failed-attempts-error',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="failed"
      [home]="close"
      [picture]="config?.forms?.failedTitle?.icon"
      [heading]="texts.title"
      [message]="texts.subtitle"
      [buttons]="[{ action: config?.actions?.failedHomeButton, run: close }]"
    >
      @if (texts.message) {
        <p class="body kv-center">{{ texts.message }}</p>
      }
    </kv-result>
  `,
})
export class FailedAttemptsErrorPage {
  @Input() config?: OcrStepConfig;
  /** The last photo was of another document than the customer's. */
  @Input() indentificationMatch = false;

  /**
   * An arrow function, because the template passes it on as a value and it must still find this
   * page when called.
   */
  protected readonly close = () => this.onClickClose();

  private readonly modalsService = inject(ModalsService);

  async onClickClose(): Promise<void> {
    await this.modalsService.closeModal(ActivationModalId.failedAttemptsError);
  }

  /**
   * Without forms there is nothing to show. The flag is true for a wrong document, despite its
   * name, and only then is there a third text.
   */
  protected get texts(): { title?: string; subtitle?: string; message?: string } {
    const forms = this.config?.forms;
    if (!forms) return {};
    if (!this.indentificationMatch) return { title: shown(forms.failedTitle), subtitle: shown(forms.failedSubtitle) };
    // Not every step's configuration has the wrong-document texts; without them the page stays
    // without texts.
    if (!('failedTitleeDocument' in forms)) return {};
    return {
      title: shown(forms.failedTitleeDocument),
      subtitle: shown(forms.failedSubtitleDocument),
      message: shown(forms.failedMessageDocument),
    };
  }
}
