/*
 * Draws the result screen of an opened wallet account with `kv-result`, for the two pages that can
 * end there. The pages own the loading of the document, the rows and the exits; this component
 * adds the picture, the buttons and the words to use when there is no document. `openedView` is
 * the contract between them: each page's own view spreads it, which is what makes its document fit
 * the input here.
 */
import { Component, Input } from '@angular/core';

import { FormObject } from '@core/config/configuration-document';
import { DocumentView, action, formObject } from '@core/config/document-view';
import { Loading } from '@core/loading';
import { OwnWords, ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';

/** What both ways to a wallet account read of the document that they end with. */
export const openedView = {
  actions: { goToHome: action('activations'), report: action('report') },
  forms: {
    confirm: formObject('confirm'),
    confirmMessage: formObject('confirm_message'),
    phone: formObject('phone'),
    customerIdentification: formObject('customer_identification'),
    sim: formObject('sim'),
    email: formObject('email'),
    date: formObject('date'),
  },
};

/** The customer has a wallet account. */
@Component({
  selector: 'kv-wallet-opened',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="done"
      [document]="document"
      [picture]="document.value?.forms?.confirm?.icon"
      [heading]="heading"
      [message]="message"
      [ownWords]="ownWords"
      [rows]="rows"
      [buttons]="buttons"
      [home]="home"
    />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class WalletOpenedComponent {
  /**
   * Typed by the shared members alone, so a page may pass a document that has more. It is the
   * Loading itself and not its value, so `value` may still be undefined.
   */
  @Input({ required: true }) document!: Loading<DocumentView<typeof openedView>>;
  @Input() heading?: FormObject;
  @Input() message?: FormObject;
  /** In place of the heading while the document is missing. */
  @Input({ required: true }) ownHeading!: string;
  /** Of the account. */
  @Input() phone?: string;
  @Input() rows: TicketRow[] = [];
  @Input({ required: true }) home!: () => unknown;
  @Input({ required: true }) reports!: () => unknown;
  /** Off: the transactions are the way on. */
  @Input() offersHome = true;

  /**
   * A getter, so it follows the inputs when they change. The number is given as a row here because
   * the page's own rows need the document's form objects.
   */
  protected get ownWords(): OwnWords {
    return { heading: this.ownHeading, rows: [{ label: 'Número', value: this.phone, isMoney: true }] };
  }

  protected get buttons(): ResultButton[] {
    // Without a document both actions are undefined, and the buttons are left with their fixed
    // labels and their `run` functions.
    const { goToHome, report } = this.document.value?.actions ?? {};
    // The way home comes first when it is offered, which makes two buttons. With `offersHome` off
    // the spread adds nothing and the transactions are the only button, though `home` is still
    // passed to `kv-result`.
    return [
      ...(this.offersHome ? [{ action: goToHome, label: 'VOLVER A INICIO', run: this.home }] : []),
      { action: report, label: 'VER MIS TRANSACCIONES', toReports: true, run: this.reports },
    ];
  }
}
