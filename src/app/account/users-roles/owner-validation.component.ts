/*
 * Presents the form with which the owner proves who they are and sends the values to
 * OwnerValidationService. On success it stores the request id and the passed flag in that service,
 * then closes the modal with the role 'success'; the back button closes it with 'cancel'. The
 * service's displayAlert waits for that role and opens its route only on 'success'. After a
 * refused check the form stays open for another attempt.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '@ionic/angular/modal-controller';

import { WaitingService } from '@core/feedback/waiting.service';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { FormCenterComponent } from '@kit/form/form-center.component';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';

import { OwnerValidationService } from './owner-validation.service';

/** Asks for what only the store's owner knows. */
@Component({
  selector: 'kv-owner-validation',
  imports: [
    FormCenterComponent,
    IconComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    LoadFailedComponent,
    SkeletonComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar color="primary">
        <ion-buttons slot="start">
          <ion-button id="btn-back" aria-label="Volver" (click)="close('cancel')">
            <kv-icon slot="icon-only" src="assets/icons/short-arrow-back.svg" />
          </ion-button>
        </ion-buttons>
        @if (config.value?.forms?.title?.show) {
          <ion-title>{{ config.value?.forms?.title?.label }}</ion-title>
        }
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <main class="kv-page">
        @if (config.value; as config) {
          <kv-form-center
            updateOn="blur"
            [title]="config.forms.titleCard"
            [inputs]="config.inputs"
            [button]="config.actions.confirm"
            [isLoading]="isLoading"
            (kvSubmit)="submit($event)"
          />
        } @else if (config.failed) {
          <kv-load-failed class="kv-card" (kvRetry)="config.load()" />
        } @else {
          <kv-skeleton height="344px" />
        }
      </main>
    </ion-content>
  `,
})
export class OwnerValidationComponent {
  protected readonly config = new Loading(() => this.ownerValidationService.getConfig());
  /**
   * Drives the form's busy display and also bars a second submission while the first is pending.
   */
  protected isLoading = false;

  private readonly modalController = inject(ModalController);
  private readonly ownerValidationService = inject(OwnerValidationService);
  private readonly waitingService = inject(WaitingService);

  constructor() {
    // Recorded when the component is created, whether or not the configuration loads afterwards.
    this.ownerValidationService.track('Owner Verification Loaded');
    void this.config.load();
  }

  protected async submit(values: Record<string, unknown>): Promise<void> {
    // Checked and set without an await in between, so two quick submits can't both get through.
    if (this.isLoading) return;
    this.isLoading = true;
    // The identity number stays between the owner and the backend.
    const report = { birth_date: values['birth_date'] };
    this.ownerValidationService.track('Owner Verification Submitted', report);
    try {
      const { response } = await this.waitingService.forAnswer(() =>
        this.ownerValidationService.ownerValidate(values as Record<string, string>),
      );
      // May be undefined, which replaces an earlier id. That is why success is kept separately in
      // hasPassed.
      this.ownerValidationService.setRequestId(response.data?.request_id?.formattedValue);
      this.ownerValidationService.hasPassed = true;
      // Comes last: closing resolves the promise displayAlert waits for, and its navigation may
      // depend on the id and the flag already being set.
      await this.close('success');
    } catch (error) {
      // hasPassed is left untouched here, so a failed attempt neither grants nor withdraws an
      // earlier pass.
      const result = resultOf(error);
      this.ownerValidationService.track('Owner Verification Failed', {
        ...report,
        error_message: result?.result_message?.formattedValue || UNEXPECTED_ERROR,
        error_id: result?.code || '001',
      });
    } finally {
      // Reset after failure too; otherwise the guard at the top would ignore further attempts.
      this.isLoading = false;
    }
  }

  /**
   * The id must equal the one openForm gives the modal, so that this modal is dismissed and not
   * another one on top.
   */
  protected close(role: 'success' | 'cancel'): Promise<boolean> {
    return this.modalController.dismiss(undefined, role, 'owner-validation');
  }
}
