import { Component, EventEmitter, Input, Output, booleanAttribute, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';

import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { WaitingService } from '@core/feedback/waiting.service';
import { Loading } from '@core/loading';
import { ScreenTaps } from '@core/modals/screen-taps';
import { FitComponent } from '@kit/fit/fit.component';
import { TicketRow } from '@kit/result/result.component';
import { StepFrameComponent } from './step-frame.component';

/**
 * The last step of a journey: the retailer checks everything with the customer and sends the order.
 *
 *     <kv-summary-step
 *       [document]="config"
 *       [cardTitle]="config.value?.forms?.titleCard"
 *       [rows]="rows"
 *       [total]="total"
 *       [tick]="config.value?.forms?.confirm"
 *       [button]="config.value?.actions?.confirm"
 *       [taps]="taps"
 *       [confirm]="confirm"
 *       (kvBack)="back()"
 *     >
 *       …whatever else is to be checked…
 *     </kv-summary-step>
 *
 * `document` is as for `kv-step-frame`. `confirm` sends the order and opens its result over this screen, which stays as
 * it is for a second try. It runs under a cover, never twice at a time and not once the screen is left, by the `taps` of
 * `StepScreen`. Write it as `protected readonly confirm = () => this.sendOrder();`.
 *
 * What is paid stands as `total` above the button, in sight on the smallest phone: don't repeat it in the rows.
 */
@Component({
  selector: 'kv-summary-step',
  imports: [FitComponent, FormsModule, IonButton, IonCheckbox, StepFrameComponent],
  template: `
    <kv-step-frame [withBalance]="withBalance" [heading]="heading" [document]="document" (kvBack)="kvBack.emit()">
      @if (document.value) {
        <section>
          @if (cardTitle?.show && cardTitle?.show_label) {
            <h1 class="title-1">{{ cardTitle?.label }}</h1>
          }
          @if (filledRows.length) {
            <dl class="kv-ticket">
              @for (row of filledRows; track $index) {
                <div>
                  <dt>{{ row.label }}</dt>
                  <dd [class.kv-price]="row.isMoney">{{ row.value }}</dd>
                </div>
              }
            </dl>
          }
        </section>
      }
      <ng-content />
      <ng-container ngProjectAs="[actions]">
        @if (total?.value) {
          <div class="total">
            <span>{{ total?.label }}</span>
            <kv-fit class="kv-price kv-grow">{{ total?.value }}</kv-fit>
          </div>
        }
        @if (tick?.show) {
          <ion-checkbox labelPlacement="end" justify="start" [(ngModel)]="agreed">{{ tick?.label }}</ion-checkbox>
        }
        @if (button?.show) {
          <ion-button id="btn-confirm" expand="block" [disabled]="isWaiting || taps.running" (click)="send()">
            {{ button?.label }}
          </ion-button>
        }
      </ng-container>
    </kv-step-frame>
  `,
  styles: `
    :host {
      display: contents;
    }
    h1 {
      margin: 0 0 var(--kv-space-3);
    }
    section:empty {
      display: none;
    }
    .total {
      display: flex;
      align-items: baseline;
      gap: var(--kv-space-3);
    }
    .total kv-fit {
      text-align: end;
    }
    ion-checkbox {
      min-height: var(--kv-touch);
    }
    ion-checkbox::part(label) {
      white-space: normal;
    }
  `,
})
export class SummaryStepComponent {
  @Input({ required: true }) document!: Loading<unknown>;
  /** Of the screen itself, which knows whether it has been left. */
  @Input({ required: true }) taps!: ScreenTaps;
  /** Sends the order. */
  @Input({ required: true }) confirm!: () => Promise<unknown>;
  /** In place of the document's title. */
  @Input() heading?: string;
  /** Where the customer pays out of the store's balance. */
  @Input({ transform: booleanAttribute }) withBalance = false;
  @Input() cardTitle?: FormObject;
  /** Rows without a value are left out. */
  @Input() rows: TicketRow[] = [];
  @Input() total?: TicketRow;
  /** What the retailer ticks before the order can go; without it the order can go at once. */
  @Input() tick?: FormObject;
  /** The order can't go without a tick, also where the box doesn't show. */
  @Input() mustTick = false;
  @Input() button?: ConfigAction;
  @Output() readonly kvBack = new EventEmitter<void>();

  protected agreed = false;

  private readonly waitingService = inject(WaitingService);

  protected get filledRows(): TicketRow[] {
    return this.rows.filter(({ value }) => value);
  }

  protected get isWaiting(): boolean {
    return !this.agreed && (this.mustTick || !!this.tick?.show);
  }

  protected async send(): Promise<void> {
    if (this.isWaiting) return;
    await this.taps.run(() => this.waitingService.during(this.confirm));
  }
}
