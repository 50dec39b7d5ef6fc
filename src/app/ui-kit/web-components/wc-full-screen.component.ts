/*
 * Shows one remote component over the whole screen, under a header with a back button. There are
 * three ways out: the back button, the component's own `wcClose` event and the start of a
 * navigation. They all end in `close`, which dismisses the surrounding modal by its id.
 */
import { Component, Input, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationStart, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { filter, take } from 'rxjs';
import { IconComponent } from '@kit/icon/icon.component';

import { WcModalService } from './wc-modal.service';
import { WcWrapperComponent } from './wc-wrapper.component';

@Component({
  selector: 'kv-wc-full-screen',
  imports: [IconComponent, IonButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar, WcWrapperComponent],
  template: `
    <ion-header>
      <ion-toolbar color="primary">
        <ion-buttons slot="start">
          <ion-button aria-label="Volver" (click)="close()">
            <kv-icon slot="icon-only" src="assets/icons/short-arrow-back.svg" />
          </ion-button>
        </ion-buttons>
        <ion-title>{{ title }}</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <kv-wc-wrapper
        size="full"
        [sectionName]="sectionName"
        [sectionType]="sectionType"
        [componentId]="componentId"
        (wcClose)="close()"
      />
    </ion-content>
  `,
})
export class WcFullScreenComponent {
  @Input({ required: true }) sectionName!: string;
  @Input({ required: true }) sectionType!: string;
  @Input({ required: true }) componentId!: string;
  @Input() title?: string;

  private readonly modalService = inject(WcModalService);

  /**
   * Subscribes here because `takeUntilDestroyed` without an argument needs the injection context.
   * The inputs aren't set yet, which does no harm: `close` reads `componentId` when a navigation
   * starts. One navigation is enough, as the screen is on its way out after it.
   */
  constructor() {
    // Whatever leads the app elsewhere, such as a lost session, must not happen out of sight behind the component.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationStart),
        take(1),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.close());
  }

  protected async close(): Promise<void> {
    // Whoever opens this screen must give the modal the same id: a `componentId` of `loans` needs
    // `wc-modal-loans`. Naming it keeps another modal on top from being closed instead.
    await this.modalService.dismiss(undefined, undefined, `wc-modal-${this.componentId}`);
  }
}
