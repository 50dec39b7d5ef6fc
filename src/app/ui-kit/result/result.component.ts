import { Component, DestroyRef, Input, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { ConfigAction, ConfiguredIcon, FormObject } from '@core/config/configuration-document';
import { AppTab } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { onBack } from '@core/modals/on-back';
import { Tabs } from '@core/ports/ports';
import { SkeletonComponent } from '../skeleton/skeleton.component';

/** `unknown`: under way, or nobody can tell. Red says that nothing happened, so it is never used for that. */
export type Outcome = 'done' | 'unknown' | 'failed';

export interface TicketRow {
  label?: string;
  value?: string;
  /** The figure that matters, such as the total. */
  isMoney?: boolean;
  /** Says what was not granted. */
  isRefused?: boolean;
}

export interface ResultButton {
  label?: string;
  run: () => unknown;
  /**
   * The configured button behind it: the document decides whether it shows, and its label counts first. A button
   * without this member always shows.
   */
  action?: ConfigAction;
  /** It shows the transactions: whoever has no tab with them is not sent there. */
  toReports?: boolean;
  /** It opens something over this screen, to which the way back leads again: no way out. */
  returnsHere?: boolean;
}

/** What the screen says by itself while its document is missing. */
export interface OwnWords {
  heading?: string;
  message?: string;
  /** What the customer came for can be read all the same. */
  rows?: TicketRow[];
}

/** By then a document is taken for one that may never come: the outcome and the way home must be there. */
const LATE_MS = 3000;

const pictures: Record<Outcome, string> = {
  done: 'assets/icons/confirmation-sales.svg',
  unknown: 'assets/icons/in-progress.svg',
  failed: 'assets/icons/failure.svg',
};

// A template's `?.` gives null where there is nothing.
const textOf = (text: string | FormObject | null | undefined) =>
  typeof text === 'string' ? text : text?.show ? text.label : undefined;

/**
 * The frame of every screen that says how something ended: picture, title, message, ticket and the ways on. Further
 * content of the screen goes in between the ticket and the buttons.
 *
 * Texts, picture and buttons come from the screen's document as they are; what it doesn't show is left out. Where it
 * failed or takes more than 3 s, the screen's own words stand in:
 *
 *     <kv-result
 *       outcome="done"
 *       [document]="config"
 *       [picture]="config.value?.forms?.confirm"
 *       [heading]="config.value?.forms?.confirmMessage"
 *       [ownWords]="{ heading: 'Activación exitosa' }"
 *       [rows]="rows"
 *       [buttons]="[{ action: config.value?.actions?.home, label: 'VOLVER A INICIO', run: goToHome }]"
 *       [home]="goToHome"
 *     />
 *
 * Open the screen with `backdropDismiss` false: the back key and Escape do what `home` does, or `back`.
 */
@Component({
  selector: 'kv-result',
  imports: [IonButton, IonContent, IonFooter, SkeletonComponent],
  templateUrl: './result.component.html',
  styleUrl: './result.component.scss',
  host: { '[class.tapped]': 'isTapped', '(click)': 'isTapped = true' },
})
export class ResultComponent {
  @Input({ required: true }) outcome!: Outcome;
  /** Leaves the journey. */
  @Input({ required: true }) home!: () => unknown;
  /** What the back key does where something waits beneath; else it leads home. */
  @Input() back?: () => unknown;
  /** What the screen loads before it has its texts. None where it needs none. */
  @Input() document?: Loading<unknown>;
  @Input() ownWords: OwnWords = {};
  /** An icon, or the text that it belongs to; the outcome's own picture without one, no picture for false. */
  @Input() picture?: string | ConfiguredIcon | FormObject | null | false;
  @Input() heading?: string | FormObject | null;
  @Input() message?: string | FormObject | null;
  /** Rows without a value are left out. */
  @Input() rows: TicketRow[] = [];
  /** The first is the main one. Without any that leads away, one that leads home stands with them. */
  @Input() buttons: ResultButton[] = [];

  protected late = false;
  protected isTapped = false;
  private hasReports = true;
  /** What shows while the document is late: should it still come, no button moves under the finger. */
  private shownLate?: ResultButton[];

  constructor() {
    void this.findReports(inject(Tabs, { optional: true }));
    onBack(() => void (this.back ?? this.home)());
    const timer = setTimeout(() => this.standIn(), LATE_MS);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }

  protected get loading(): boolean {
    return this.document?.state === 'loading' && !this.late;
  }

  protected get texts(): { heading?: string; message?: string } {
    const [heading, message] = [textOf(this.heading), textOf(this.message)];
    // What the backend said needs no document to be read.
    if (!this.isWithoutDocument || this.loading) return { heading, message };
    return { heading: heading || this.ownWords.heading, message: message || this.ownWords.message };
  }

  protected get image(): string {
    const { picture } = this;
    const own = pictures[this.outcome];
    if (!picture || typeof picture === 'string') return picture || own;
    if ('url' in picture) return (picture.show && picture.url) || own;
    return (picture.show && 'icon' in picture && picture.icon?.url) || own;
  }

  protected get filledRows(): TicketRow[] {
    const rows = this.rows.filter(({ value }) => value);
    return rows.length || !this.isWithoutDocument ? rows : (this.ownWords.rows ?? []).filter(({ value }) => value);
  }

  /** None while it loads: another one would take its place just under the finger. */
  protected get ways(): ResultButton[] {
    if (this.shownLate) return this.shownLate;
    if (this.loading) return [];
    const shown = this.buttons
      .filter(({ toReports }) => !toReports || this.hasReports)
      .filter((button) => !('action' in button) || button.action?.show || this.isWithoutDocument)
      .map(({ action, label, ...button }) => ({ ...button, label: action?.label || label }))
      .filter(({ label }) => label);
    const leadsAway = shown.some(({ returnsHere }) => !returnsHere);
    return leadsAway ? shown : [...shown, { label: 'VOLVER A INICIO', run: () => this.home() }];
  }

  private standIn(): void {
    const isLate = this.loading;
    this.late = true;
    if (isLate) this.shownLate = this.ways;
  }

  private async findReports(tabs: Tabs | null): Promise<void> {
    this.hasReports = (await tabs?.checkAccess(AppTab.reports).catch(() => true)) ?? true;
  }

  /** It failed, or may never come. */
  private get isWithoutDocument(): boolean {
    return !!this.document && this.document.state !== 'ready';
  }
}
