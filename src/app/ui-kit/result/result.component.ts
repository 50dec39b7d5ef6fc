import { Component, DestroyRef, Input, booleanAttribute, inject } from '@angular/core';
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

/** By then a document is taken for one that may never come: the way home must be there. */
const LATE_MS = 3000;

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
  /** The outcome's own picture unless given; null for none. */
  @Input() picture?: string | null;
  @Input() heading?: string;
  @Input() message?: string;
  /** Rows without a value are left out. */
  @Input() rows: TicketRow[] = [];
  /** The first is the main one. Without any, one that leads home stays. */
  @Input() buttons: ResultButton[] = [];

  protected late = false;

  constructor() {
    onBack(() => void this.home());
    const timer = setTimeout(() => (this.late = true), LATE_MS);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }

  protected get image(): string {
    return this.picture || pictures[this.outcome];
  }

  protected get filledRows(): TicketRow[] {
    return this.rows.filter(({ value }) => value);
  }

  /** None while it loads: another one would take its place just under the finger. */
  protected get ways(): ResultButton[] {
    if (this.loading && !this.late) return [];
    return this.buttons.length ? this.buttons : [{ label: 'VOLVER A INICIO', run: () => this.home() }];
  }
}
