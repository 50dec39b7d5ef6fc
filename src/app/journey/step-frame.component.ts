import { NgTemplateOutlet } from '@angular/common';
import { Component, EventEmitter, Input, Output, booleanAttribute, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { FormObject } from '@core/config/configuration-document';
import { Loading } from '@core/loading';
import { ActionBar } from '@kit/form/action-bar';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { BalanceHeaderComponent } from './balance-header.component';

/**
 * The frame of a journey's step. The way back is there from the start, whatever becomes of the step's document.
 *
 *     <kv-step-frame [document]="config" (kvBack)="back()">
 *       @if (config.value) {
 *         <kv-form [config]="config.value" [isLoading]="sending.running" (submitFormEvent)="submitForm($event)" />
 *       }
 *     </kv-step-frame>
 *
 * `config` is a `Loading` that the screen starts. The frame shows the document's title (`forms.title`), the skeleton
 * while it loads and the retry when it failed. All that the step needs before it can show itself belongs into that one
 * `Loading`, so that the retry brings all of it.
 *
 * A `kv-form` in the frame puts its own button into the action bar; others stand there as
 * `<ion-button actions expand="block">`.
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
      <kv-balance-header [heading]="title" (kvBack)="kvBack.emit()" />
    } @else {
      <kv-title-header [titleHeader]="title" [showBackButton]="true" (backOnPress)="kvBack.emit()" />
    }
    <ion-content>
      <main class="kv-page">
        @switch (document.state) {
          @case ('loading') {
            <kv-skeleton height="24px" width="60%" />
            <kv-skeleton height="56px" />
            <kv-skeleton height="56px" />
            <kv-skeleton height="56px" />
          }
          @case ('failed') {
            <kv-load-failed (kvRetry)="retry()" />
          }
        }
        <div class="content" [hidden]="document.state !== 'ready'"><ng-content /></div>
      </main>
    </ion-content>
    <ion-footer class="kv-action-bar" [hidden]="document.state !== 'ready'">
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
  @Input({ required: true }) document!: Loading<unknown>;
  /** In place of the document's title. */
  @Input() heading?: string;
  /** Where the customer pays out of the store's balance. */
  @Input({ transform: booleanAttribute }) withBalance = false;
  @Output() readonly kvBack = new EventEmitter<void>();
  /** For a step whose retry is more than to load the document again; who listens does all of it. */
  @Output() readonly kvRetry = new EventEmitter<void>();

  protected readonly bar = inject(ActionBar);

  protected get title(): string | undefined {
    if (this.heading !== undefined) return this.heading;
    const { forms } = (this.document.value ?? {}) as { forms?: { title?: FormObject } };
    return forms?.title?.show ? forms.title.label : undefined;
  }

  protected retry(): void {
    if (this.kvRetry.observed) this.kvRetry.emit();
    else void this.document.load();
  }
}
