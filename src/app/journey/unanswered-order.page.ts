/*
 * Tells the retailer that the outcome is unknown and offers the way to the reports before the way
 * home. It navigates nowhere itself: the opener passes the heading and both exits.
 */
import { Component, Input } from '@angular/core';

import { ResultButton, ResultComponent } from '@kit/result/result.component';

/** An order went out and nobody can tell how it ended. `UnansweredOrderService` opens it. */
@Component({
  selector: 'kv-unanswered-order',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="unknown"
      [heading]="heading"
      message="Revisa tus transacciones antes de intentarlo de nuevo."
      [buttons]="buttons"
      [home]="goToHome"
    />
  `,
})
export class UnansweredOrderPage {
  @Input({ required: true }) heading!: string;
  @Input({ required: true }) goToHome!: () => unknown;
  @Input({ required: true }) goToReports!: () => unknown;

  /**
   * A getter, because the inputs aren't set yet when fields are initialised.
   */
  protected get buttons(): ResultButton[] {
    return [
      { label: 'VER MIS TRANSACCIONES', toReports: true, run: this.goToReports },
      { label: 'VOLVER A INICIO', run: this.goToHome },
    ];
  }
}
