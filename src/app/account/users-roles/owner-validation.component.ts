import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '@ionic/angular/modal-controller';

import { SharedService } from '@core/feedback/shared.service';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { FormCenterComponent } from '@kit/form/form-center.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';

import { OwnerValidationService } from './owner-validation.service';

/** Asks for what only the store's owner knows. */
@Component({
  selector: 'kv-owner-validation',
  imports: [FormCenterComponent, IonButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar, SkeletonComponent],
  template: `
    <ion-header>
      <ion-toolbar color="primary">
        <ion-buttons slot="start">
          <ion-button id="btn-back" aria-label="Volver" (click)="close('cancel')">
            <img slot="icon-only" src="assets/icons/short-arrow-back.svg" alt="" />
          </ion-button>
        </ion-buttons>
        @if (config?.forms?.title?.show) {
          <ion-title>{{ config?.forms?.title?.label }}</ion-title>
        }
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <main class="kv-page">
        @if (config) {
          <kv-form-center
            updateOn="blur"
            [title]="config.forms.titleCard"
            [inputs]="config.inputs"
            [button]="config.actions.confirm"
            [isLoading]="isLoading"
            (kvSubmit)="submit($event)"
          />
        } @else {
          <kv-skeleton height="344px" />
        }
      </main>
    </ion-content>
  `,
})
export class OwnerValidationComponent {
  protected config?: Awaited<ReturnType<OwnerValidationService['getConfig']>>;
  protected isLoading = false;

  private readonly modalController = inject(ModalController);
  private readonly ownerValidationService = inject(OwnerValidationService);
  private readonly sharedService = inject(SharedService);

  constructor() {
    this.ownerValidationService.track('Owner Verification Loaded');
    this.ownerValidationService.getConfig().then(
      (config) => (this.config = config),
      () => undefined,
    );
  }

  protected async submit(values: Record<string, unknown>): Promise<void> {
    if (this.isLoading) return;
    this.isLoading = true;
    // The identity number stays between the owner and the backend.
    const report = { birth_date: values['birth_date'] };
    this.ownerValidationService.track('Owner Verification Submitted', report);
    const validate = () => this.ownerValidationService.ownerValidate(values as Record<string, string>);
    try {
      const answer = await this.sharedService.whileLoading(validate);
      this.ownerValidationService.setRequestId(answer.response.data?.request_id?.formattedValue);
      this.ownerValidationService.hasPassed = true;
      await this.close('success');
    } catch (error) {
      const result = resultOf(error);
      this.ownerValidationService.track('Owner Verification Failed', {
        ...report,
        error_message: result?.result_message?.formattedValue || UNEXPECTED_ERROR,
        error_id: result?.code || '001',
      });
    } finally {
      this.isLoading = false;
    }
  }

  protected close(role: 'success' | 'cancel'): Promise<boolean> {
    return this.modalController.dismiss(undefined, role, 'owner-validation');
  }
}
