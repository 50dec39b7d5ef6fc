import { NgTemplateOutlet } from '@angular/common';
import { Component, EventEmitter, Input, Output, booleanAttribute, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { ActionBar } from '@kit/form/action-bar';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { BalanceHeaderComponent } from './balance-header.component';

/**
 * The frame of a journey's step. The way back is there from the start, whatever becomes of the step's document.
 *
 *     <kv-step-frame [heading]="…" [state]="config.state" (kvBack)="back()" (kvRetry)="config.load()">
 *       …content…
 *       <ion-button actions expand="block">…</ion-button>
 *     </kv-step-frame>
 *
 * A `kv-form` in it puts its own button into the action bar.
 * The framework places a conditional button only where its `@if` stands directly in the frame and holds nothing else.
 */
@Component({
  selector: 'kv-step-frame',
  imports: [
    BalanceHeaderComponent,
    IonContent,
    IonFooter,
    LoadFailedComponent,
    NgTemplateOutlet,
    SkeletonComponent,
    TitleHeaderComponent,
  ],
  providers: [ActionBar],
  template: `
    @if (withBalance) {
      <kv-balance-header [heading]="heading" (kvBack)="kvBack.emit()" />
    } @else {
      <kv-title-header [titleHeader]="heading" [showBackButton]="true" (backOnPress)="kvBack.emit()" />
    }
    <ion-content>
      <main class="kv-page">
        @switch (state) {
          @case ('loading') {
            <kv-skeleton height="24px" width="60%" />
            <kv-skeleton height="56px" />
            <kv-skeleton height="56px" />
            <kv-skeleton height="56px" />
          }
          @case ('failed') {
            <kv-load-failed (kvRetry)="kvRetry.emit()" />
          }
        }
        <div class="content" [hidden]="state !== 'ready'"><ng-content /></div>
      </main>
    </ion-content>
    <ion-footer class="kv-action-bar" [hidden]="state !== 'ready'">
      <ng-content select="[actions]" />
      @for (button of bar.buttons(); track button) {
        <ng-container [ngTemplateOutlet]="button" />
      }
    </ion-footer>
  `,
  styles: `
    :host {
      display: contents;
    }
    main {
      min-height: 100%;
    }
    .content:not([hidden]) {
      display: contents;
    }
    ion-footer:empty {
      display: none;
    }
  `,
})
export class StepFrameComponent {
  @Input() heading?: string;
  /** Where the customer pays out of the store's balance. */
  @Input({ transform: booleanAttribute }) withBalance = false;
  @Input() state: 'loading' | 'ready' | 'failed' = 'ready';
  @Output() readonly kvBack = new EventEmitter<void>();
  @Output() readonly kvRetry = new EventEmitter<void>();

  protected readonly bar = inject(ActionBar);
}
