/*
 * Shows a sheet that asks the owner to verify now or another time, with texts and buttons taken
 * from a configuration document. Loading starts on construction, and the template follows its
 * state through skeleton, retry or content. Choosing to verify closes the sheet and starts the
 * flow whose steps came with the same document; choosing another time merely closes it.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { Loading } from '@core/loading';
import { injectOwnModal } from '@core/modals/own-modal';
import { AllFlows } from '@journey/flow-steps';
import { FlowStarterService } from '@journey/flow-starter.service';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { ValidationOwnerService } from './validation-owner.service';

/** Reminds the owner to have this phone recorded as theirs. */
@Component({
  selector: 'kv-modal-verification-owner',
  imports: [IconComponent, IonButton, LoadFailedComponent, SkeletonComponent],
  template: `
    @switch (config.state) {
      @case ('loading') {
        <kv-skeleton height="140px" />
        <kv-skeleton height="80px" />
      }
      @case ('failed') {
        <kv-load-failed (kvRetry)="config.load()" />
      }
      @default {
        @let forms = config.value!.forms;
        @let actions = config.value!.actions;
        <div class="text">
          @if (forms['owner_icon']?.icon?.show) {
            <kv-icon [src]="forms['owner_icon'].icon?.url" />
          }
          @if (forms['title_card']?.show) {
            <h2 class="title-2" [innerHTML]="forms['title_card'].label"></h2>
          }
          @if (forms['description_card']?.show) {
            <p class="body">{{ forms['description_card'].label }}</p>
          }
        </div>
        @if (actions['autenticate_now']?.show) {
          <ion-button expand="block" (click)="authenticate()">{{ actions['autenticate_now'].label }}</ion-button>
        }
        @if (actions['another_time']?.show) {
          <ion-button expand="block" fill="clear" (click)="ownSheet.close()">{{
            actions['another_time'].label
          }}</ion-button>
        }
      }
    }
  `,
  styles: `
    /* Half of a small phone's screen is all there is. */
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--kv-space-1);
      max-height: 50dvh;
      padding: var(--kv-space-5) var(--kv-space-4) calc(var(--kv-space-2) + var(--ion-safe-area-bottom, 0px));
    }
    /* With a large font the text scrolls: both answers stay in sight. */
    .text {
      flex: 1;
      justify-content: safe center;
      min-height: 0;
      overflow-y: auto;
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: var(--kv-space-1);
      margin-bottom: var(--kv-space-2);
      text-align: center;
      text-wrap: balance;
    }
    ion-button {
      flex: none;
    }
    kv-icon {
      width: 48px;
      height: 48px;
    }
  `,
})
export class ModalVerificationOwnerComponent {
  /**
   * The handle to the sheet this component is shown in; both buttons close it through this.
   */
  protected readonly ownSheet = injectOwnModal();
  /**
   * The services are declared below, which is fine because the function reads them only when
   * load() is called in the constructor.
   */
  protected readonly config = new Loading(() => this.validationOwnerService.getModalValidationOwnerConfig());

  private readonly flowStarterService = inject(FlowStarterService);
  private readonly validationOwnerService = inject(ValidationOwnerService);

  constructor() {
    void this.config.load();
  }

  /**
   * Runs inside onTap of the flow starter. The order counts: the flows are taken from the
   * configuration, the sheet is closed and awaited, and only then does the flow start, so it
   * doesn't begin underneath an open sheet.
   */
  protected async authenticate(): Promise<void> {
    await this.flowStarterService.onTap(async () => {
      // The cast is not checked at runtime. A document without a data object or without all_flows
      // gives undefined here, and start() then receives an empty object.
      const flows = (this.config.value?.dataObject as { all_flows?: AllFlows } | undefined)?.all_flows;
      await this.ownSheet.close();
      // Has to come before start(), since clearing afterwards would affect the flow just begun.
      this.flowStarterService.clear();
      await this.flowStarterService.start('verification_owner_flow', flows ?? {});
    });
  }
}
