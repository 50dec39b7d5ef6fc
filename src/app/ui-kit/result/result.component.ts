import { Component, Input, booleanAttribute } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { onBack } from '@core/modals/on-back';
import { SkeletonComponent } from '../skeleton/skeleton.component';

/** `unknown`: under way, or nobody can tell. Red says that nothing happened, so it is never used for that. */
export type Outcome = 'done' | 'unknown' | 'failed';

export interface TicketRow {
  label?: string;
  value?: string;
  /** The figure that matters, such as the total. */
  isMoney?: boolean;
}

export interface ResultButton {
  label?: string;
  run: () => unknown;
}

const pictures: Record<Outcome, string> = {
  done: 'assets/icons/confirmation-sales.svg',
  unknown: 'assets/icons/in-progress.svg',
  failed: 'assets/icons/failure.svg',
};

/**
 * The frame of every screen that says how something ended: picture, title, message, ticket and the ways on. Further
 * content of the screen goes in between the ticket and the buttons.
 *
 * Open the screen with `backdropDismiss` false: the back key and Escape do what `home` does.
 */
@Component({
  selector: 'kv-result',
  imports: [IonButton, IonContent, IonFooter, SkeletonComponent],
  templateUrl: './result.component.html',
  styleUrl: './result.component.scss',
})
export class ResultComponent {
  @Input({ required: true }) outcome!: Outcome;
  /** Leaves the journey. */
  @Input({ required: true }) home!: () => unknown;
  /** While the document that has the texts is on its way. */
  @Input({ transform: booleanAttribute }) loading = false;
  /** The outcome's own picture unless given. */
  @Input() picture?: string;
  @Input() heading?: string;
  @Input() message?: string;
  /** Rows without a value are left out. */
  @Input() rows: TicketRow[] = [];
  /** The first is the main one. Without any, one that leads home stays. */
  @Input() buttons: ResultButton[] = [];

  constructor() {
    onBack(() => void this.home());
  }

  protected get image(): string {
    return this.picture || pictures[this.outcome];
  }

  protected get filledRows(): TicketRow[] {
    return this.rows.filter(({ value }) => value);
  }

  protected get ways(): ResultButton[] {
    return this.buttons.length ? this.buttons : [{ label: 'VOLVER A INICIO', run: () => this.home() }];
  }
}
