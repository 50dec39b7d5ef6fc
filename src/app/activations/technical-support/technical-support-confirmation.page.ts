import { Component, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigAction } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { ActivationModalId } from '@core/constants/constants';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { isAccepted } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { StepScreen } from '@journey/step-screen';
import { SummaryStepComponent } from '@journey/summary-step.component';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { OtpService } from '../identity/otp/otp.service';
import { PrevalidationCustomerIdentityService } from '../identity/prevalidation/prevalidation-customer-identity.service';
import { JourneyFactsService } from '../order/journey-facts.service';
import { SummarySection, summarySections } from './summary-sections';
import { TechnicalSupportResultsService } from './technical-support-results.service';
import { TechnicalSupportConfirmationConfig, TechnicalSupportService } from './technical-support.service';

/** The last step of a repair: what the customer leaves, and why. */
@Component({
  selector: 'kv-technical-support-confirmation',
  imports: [SummaryStepComponent],
  template: `
    <kv-summary-step
      [document]="config"
      [cardTitle]="config.value?.forms?.titleCard"
      [button]="config.value?.actions?.confirm"
      [taps]="taps"
      [confirm]="confirmClick"
      (kvBack)="back()"
    >
      @for (section of sections; track $index) {
        <section>
          @if (section.title?.show) {
            <header>
              <h2 class="subtitle-1-bold">{{ section.title?.label }}</h2>
              @if (section.edit?.show) {
                <button type="button" class="kv-plain-button" (click)="editModule(section.edit)">
                  {{ section.edit?.label }}
                </button>
              }
            </header>
          }
          @if (section.rows.length) {
            <dl class="kv-ticket">
              @for (row of section.rows; track $index) {
                <div>
                  <dt>{{ row.label }}</dt>
                  <dd>{{ row.value }}</dd>
                </div>
              }
            </dl>
          }
        </section>
      }
    </kv-summary-step>
  `,
  styles: `
    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      min-height: var(--kv-touch);
    }
    button {
      color: var(--ion-color-secondary);
      font-weight: 600;
    }
  `,
})
export class TechnicalSupportConfirmationPage extends StepScreen implements OnInit {
  protected readonly config = new Loading(() => this.load());
  protected sections: SummarySection[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  private readonly otpService = inject(OtpService);
  private readonly prevalidationService = inject(PrevalidationCustomerIdentityService);
  private readonly storeOrdersService = inject(StoreOrdersService);
  private readonly technicalSupportResultsService = inject(TechnicalSupportResultsService);
  private readonly technicalSupportService = inject(TechnicalSupportService);
  private readonly utilsService = inject(UtilsService);

  ngOnInit(): void {
    void this.analyticsService.pageOrScreen('Confirmar transacción');
    this.completeOrder();
    void this.config.load();
  }

  protected readonly confirmClick = async () => {
    this.track('Service request Attempted');
    const order = this.technicalSupportService.dataConfirmOrder;
    const sent = await this.storeOrdersService.send(() => this.technicalSupportService.postOrder(order), isAccepted);
    await this.technicalSupportResultsService.show(sent);
  };

  /** Leads back to where the section's data were asked. From there the summary comes anew. */
  protected editModule(link: ConfigAction | undefined): Promise<void> {
    const id = link?.characteristics?.find(({ key }) => key === 'module_id')?.value;
    return this.taps.run(async () => {
      if (this.activationPortabilityService.correct(id)) {
        await this.modalsService.closeModal(ActivationModalId.technicalSupportConfirmation);
      }
    });
  }

  private async load(): Promise<TechnicalSupportConfirmationConfig> {
    const config = await this.technicalSupportService.getConfirmationConfig();
    const name = this.utilsService.findCharacteristics(config.forms.msisdn, 'backend_property');
    const { dataForm } = this.prevalidationService.dataPrevalidationCustomerIdentity;
    const value = this.otpService.phoneOtp || dataForm.phone_number;
    // Left meanwhile: the order is the next customer's.
    if (name && !this.left) this.saveDataInParameters(name, value);
    const { transactionType } = this.activationPortabilityService;
    this.sections = summarySections(config, this.technicalSupportService, transactionType);
    this.track('Service request Details Loaded');
    return config;
  }

  /** What only this step knows. After a correction it is written again. */
  private completeOrder(): void {
    const { journey, headerXFunction } = this.activationPortabilityService;
    const order = this.technicalSupportService.dataConfirmOrder;
    order.customer = this.journeyFactsService.customer;
    this.saveDataInParameters('request_id', this.ocrDocumentScanService.requestId ?? '');
    Object.assign(order.order, { journey: journey ?? '', action: headerXFunction ?? '' });
  }

  private saveDataInParameters(name: string, value: string | undefined): void {
    this.technicalSupportService.writeParameters([{ name, value }]);
    this.technicalSupportService.dataConfirmOrder.warranty[0].offer = {};
  }

  private track(event: string): void {
    void this.analyticsService.track(event, this.analyticsService.currentPropertiesActivation());
  }
}
