import { Component, EventEmitter, Input, Output, inject } from '@angular/core';

import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { Loading } from '@core/loading';
import { ActivationsService } from '@journey/activations.service';
import { ResultExitsService } from '@journey/result-exits.service';
import { ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';

interface FailedDocument {
  actions: { retry?: ConfigAction; goToHome?: ConfigAction };
  forms: { error?: FormObject; errorMessage?: FormObject };
}

/**
 * Says that an order was refused. It waits beneath, untouched: the back key leads to it as the retry does, and only the
 * way home gives it up.
 */
@Component({
  selector: 'kv-order-failed',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="failed"
      [document]="document"
      [picture]="document.value?.forms?.error?.icon"
      [heading]="texts.heading"
      [message]="texts.message"
      [ownWords]="{ heading: errorTitle || heading, message: errorMessage }"
      [rows]="rows"
      [buttons]="buttons"
      [home]="goToHome"
      [back]="retry"
    />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class OrderFailedComponent {
  @Input({ required: true }) document!: Loading<FailedDocument>;
  /** Says what failed while the document is missing. */
  @Input({ required: true }) heading!: string;
  /** Leads back to the order. */
  @Input({ required: true }) retry!: () => unknown;
  /** In place of the configured title. */
  @Input() errorTitle?: string;
  /** The server's, in place of the configured one. */
  @Input() errorMessage?: string;
  @Input() rows: TicketRow[] = [];
  /** The order is given up. */
  @Output() readonly kvGiveUp = new EventEmitter<void>();

  private readonly activationsService = inject(ActivationsService);
  private readonly resultExitsService = inject(ResultExitsService);

  protected readonly goToHome = async () => {
    this.activationsService.reset();
    this.kvGiveUp.emit();
    await this.resultExitsService.goToHome();
  };

  protected get texts() {
    const { error, errorMessage } = this.document.value?.forms ?? {};
    return {
      heading: error?.show_label ? this.errorTitle || error.label : undefined,
      message: errorMessage?.show_label ? this.errorMessage || errorMessage.label : undefined,
    };
  }

  protected get buttons(): ResultButton[] {
    const { retry, goToHome } = this.document.value?.actions ?? {};
    const tryAgain = { label: 'INTENTA DE NUEVO', run: this.retry };
    // A document that shows no button must not make the retailer begin anew.
    if (this.document.value && !retry?.show && !goToHome?.show) return [tryAgain];
    return [
      { action: retry, ...tryAgain },
      { action: goToHome, label: 'VOLVER A INICIO', run: this.goToHome },
    ];
  }
}
