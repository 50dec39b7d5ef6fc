import { Component, OnDestroy, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ActivationModalId } from '@core/constants/constants';
import { inTime } from '@core/http/no-answer';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { writeParameters } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { ConfiguredAlertsService } from '@journey/configured-alerts.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { TypedAnswers } from '@journey/typed-answers';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { IconComponent } from '@kit/icon/icon.component';
import { BarcodeScannerService } from '@kit/scanner/barcode-scanner.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { RegisterCommissionsDetailService } from '../commissions/register-commissions-detail.service';
import { OtpService } from '../identity/otp/otp.service';
import { PrevalidationCustomerIdentityService } from '../identity/prevalidation/prevalidation-customer-identity.service';
import { CouponsService } from '../resources/coupons/coupons.service';
import { TechnicalSupportService } from '../technical-support/technical-support.service';
import { ImeiCouponsService } from './imei-coupons.service';
import { ImeiScanConfig, ImeiService } from './imei.service';
import { withKnownImeis } from './known-imeis';

const REFUSAL_AFTER_MS = 500;
/** The IMEI can be scanned or typed without them. */
const LISTS_MS = 8000;

/** The device by its IMEI: scanned, chosen or typed. */
@Component({
  selector: 'kv-imei',
  imports: [FormComponent, IconComponent, IonButton, StepFrameComponent],
  templateUrl: './imei.page.html',
  styleUrl: './imei.page.scss',
})
export class ImeiPage extends StepScreen implements OnDestroy, OnInit {
  protected readonly config = new Loading(() => this.load());
  protected updateValuesInForm?: { key: string; value: unknown };

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly barcodeScannerService = inject(BarcodeScannerService);
  private readonly configuredAlertsService = inject(ConfiguredAlertsService);
  private readonly couponsService = inject(CouponsService);
  private readonly imeiCouponsService = inject(ImeiCouponsService);
  private readonly imeiService = inject(ImeiService);
  private readonly prevalidationCustomerIdentityService = inject(PrevalidationCustomerIdentityService);
  private readonly registerCommissionsDetailService = inject(RegisterCommissionsDetailService);
  private readonly technicalSupportService = inject(TechnicalSupportService);
  private readonly utilsService = inject(UtilsService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);

  private readonly scanning = new OneAtATime();
  /** Scans since the last one that gave a text. */
  private retakeCount = 0;

  /** Of this line. */
  protected readonly typedAnswers = new TypedAnswers(JSON.stringify(['imei', inject(OtpService).phoneOtp]));

  ngOnInit(): void {
    void this.validatePinStatusService.getStatus().catch(() => undefined);
    void this.config.load();
  }

  ngOnDestroy(): void {
    this.typedAnswers.keep();
  }

  protected get heading(): string | undefined {
    const { titlePage, title } = this.config.value?.forms ?? {};
    return titlePage?.show || title?.show ? titlePage?.label || title?.label : '';
  }

  protected get image(): string | undefined {
    const image = this.config.value?.forms.imeiImage;
    return image?.show ? this.utilsService.findParameters(image, 'image_url') : undefined;
  }

  protected onClickScan(): Promise<void> {
    return this.scanning.run(async () => {
      const { forms, formObjects, actions } = this.config.value!;
      const { descriptionImeiScan: caption } = forms;
      const { scanCancel: cancel } = actions;
      this.retakeCount++;
      this.reportCapture('Photo Capture Attempted', { journey: 'activation' });
      const text = await this.barcodeScannerService.open(
        caption?.label,
        caption?.show,
        cancel?.label,
        cancel?.show,
        this.retakeCount,
        'imei',
      );
      if (!text) {
        this.reportCapture('Photo Capture Failed', { failure_reason: 'No se pudieron obtener los datos' });
        return;
      }
      this.reportCapture('Photo Capture Completed');
      const key = formObjects
        .map((object) => this.utilsService.findCharacteristics(object, 'link_scan_to_input'))
        .find((name) => name);
      if (key) this.updateValuesInForm = { key, value: text };
      this.retakeCount = 0;
    });
  }

  protected submitForm(event: FormSubmitEvent): Promise<void> {
    return this.run(async () => {
      const config = this.config.value!;
      this.startOver(JSON.stringify(event.dataForm));
      this.saveDataResourceEligibility(event);
      this.saveDataTechnicalSupport(event);
      if (await this.mayGoOn(config, event.dataForm)) await this.next();
    });
  }

  protected onClickSkip(): Promise<void> {
    return this.run(() => this.next(() => this.couponsService.clearCurrentCouponsResponse()));
  }

  private async load(): Promise<ImeiScanConfig> {
    const config = await this.imeiService.getConfig();
    const phone = this.prevalidationCustomerIdentityService.dataPrevalidationCustomerIdentity.dataForm.phone_number;
    if (!config.forms.sendRequestImeiListsApi || !phone) return config;
    const answer = await inTime(this.imeiService.getActivationsImeiLists(phone), LISTS_MS).catch(() => undefined);
    const dataObjects = withKnownImeis(config.dataObjects, config.formObjects, answer?.response?.data ?? {});
    return { ...config, dataObjects };
  }

  /** A call that failed has shown its message, and the step stays. */
  private async run(work: () => Promise<void>): Promise<void> {
    await this.taps.run(work).catch(console.warn);
  }

  private async mayGoOn(config: ImeiScanConfig, dataForm: FormSubmitEvent['dataForm']): Promise<boolean> {
    const { sendRequestCouponsApi, validateKuvoRewardAndCoupons } = config.forms;
    if (sendRequestCouponsApi?.show) return (await this.imeiCouponsService.offer(config, dataForm)) === 'decided';
    return !validateKuvoRewardAndCoupons?.show || this.validateKuvoRewardAndCoupons(config, dataForm);
  }

  /** Whether there is anything to register: a reward, a coupon or both. */
  private async validateKuvoRewardAndCoupons(
    config: ImeiScanConfig,
    dataForm: FormSubmitEvent['dataForm'],
  ): Promise<boolean> {
    const hasReward = await this.registerCommissionsDetailService.validateKuvoRewardWithPermission();
    const mayUseCoupons = await this.registerCommissionsDetailService.validateCouponsWithPermission();
    const hasCoupon = mayUseCoupons && (await this.imeiCouponsService.take(config, dataForm));
    if (hasReward && !mayUseCoupons) this.couponsService.clearCurrentCouponsResponse();
    if (hasReward || hasCoupon) return true;
    await this.showFullscreenErrorCommissions(config);
    return false;
  }

  private async showFullscreenErrorCommissions({ forms }: ImeiScanConfig): Promise<void> {
    const texts = forms.showFullscreenErrorCommissions;
    if (!texts?.show) return;
    await new Promise((resolve) => setTimeout(resolve, REFUSAL_AFTER_MS));
    if (this.left) return;
    const run = () => this.modalsService.closeModal(ActivationModalId.imeiScan);
    await this.configuredAlertsService.present(
      texts,
      [
        { name: 'button_modal', fill: 'solid', run, ownLabel: 'SALIR DEL REGISTRO' },
        { name: 'button_home', fill: 'clear' },
      ],
      { ownWords: 'Esta venta no se puede registrar' },
    );
  }

  /** Into a new item: other screens may hold the old one. */
  private saveDataResourceEligibility({ dataForm }: FormSubmitEvent): void {
    const order = this.activationsService.dataConfirmActivation;
    const { offer, offer_device, resources = [] } = order.activation[0] ?? {};
    order.activation = [{ offer: { ...offer }, offer_device: { ...offer_device }, resources }];
    const entries = Object.entries(dataForm) as [string, string][];
    writeParameters(
      order,
      entries.map(([name, value]) => ({ name, value })),
    );
  }

  private saveDataTechnicalSupport({ dataForm }: FormSubmitEvent): void {
    const [item] = this.technicalSupportService.dataConfirmOrder.warranty ?? [];
    if (item) item.device = { ...item.device, ...dataForm };
  }

  private reportCapture(event: string, properties: Record<string, unknown> = {}): void {
    void this.analyticsService.track(event, {
      capture_element: 'imei',
      retake_count: this.retakeCount,
      verification_method: '',
      ...this.analyticsService.currentPropertiesActivation(),
      ...properties,
    });
  }
}
