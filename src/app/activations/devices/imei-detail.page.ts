import { Component, OnDestroy, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { PreloadedCustomer } from '@core/documents/preloaded-customer';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { inTime } from '@core/http/no-answer';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { parametersOf, withParameters } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { ConfiguredAlertsService, partOf } from '@journey/configured-alerts.service';
import { WarrantyOption } from '@journey/journey-record';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { TypedAnswers } from '@journey/typed-answers';
import { FormSubmitEvent, emptiedKeys } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { ToastComponent } from '@kit/toast/toast.component';
import { ToastService } from '@kit/toast/toast.service';
import { OtpService } from '../identity/otp/otp.service';
import { CouponsService } from '../resources/coupons/coupons.service';
import { mapperListSelect } from '../technical-support/technical-support-order';
import { TechnicalSupportService } from '../technical-support/technical-support.service';
import { deviceInfo, isForUnknownDevice } from './device-info';
import { ImeiDetailConfig, ImeiListCheck, ImeiService } from './imei.service';

/** The form serves without what the backend knows of the device. */
const LOOK_UP_MS = 8000;
const REFUSAL_MS = 6000;
const REFUSED = 'Este equipo no se puede usar';
/** The choice "another device" of the step before. */
const NEW_DEVICE = 'imei_nuevo';

/** The device in full, as far as the backend knows it already. One that is on a list goes no further. */
@Component({
  selector: 'kv-imei-detail',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form
          [config]="config.value"
          [isLoading]="taps.running"
          [dataPreloadedCustomer]="dataPreloadedCustomer"
          (fieldsFormReadyEvent)="typedAnswers.putBack($event)"
          (submitFormEvent)="submitForm($event)"
        />
      }
    </kv-step-frame>
  `,
})
export class ImeiDetailPage extends StepScreen implements OnDestroy, OnInit {
  protected readonly config = new Loading(() => this.initializadateForm());
  protected dataPreloadedCustomer?: PreloadedCustomer;

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly configuredAlertsService = inject(ConfiguredAlertsService);
  private readonly couponsService = inject(CouponsService);
  private readonly imeiService = inject(ImeiService);
  private readonly otpService = inject(OtpService);
  private readonly sharedService = inject(SharedService);
  private readonly technicalSupportService = inject(TechnicalSupportService);
  private readonly toastService = inject(ToastService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);

  /** Of this device: those of one that was typed or chosen before don't come back. */
  protected readonly typedAnswers = new TypedAnswers(this.deviceKey);

  private retakeCount = 0;
  private refusal?: ToastComponent;

  ngOnInit(): void {
    void this.config.load();
  }

  ngOnDestroy(): void {
    this.typedAnswers.keep();
    // Its button would end the next journey.
    void this.refusal?.dismiss();
  }

  protected async submitForm(event: FormSubmitEvent): Promise<void> {
    await this.taps.run(async () => {
      const { validateWhiteBlackList, searchListTechnicalSupport } = this.config.value!.forms;
      this.retakeCount++;
      this.report('IMEI information Submitted', event);
      this.startOver(event.dataForm['imei']);
      if (validateWhiteBlackList?.show) {
        if (!(await this.validateWhiteBlackList(event)) || this.left) return;
        this.saveData(event);
        this.couponsService.keepOnlyFor(event.dataForm['imei']);
      }
      if (searchListTechnicalSupport?.show) this.technicalSupportService.writeAnswers(event);
      if (validateWhiteBlackList?.show || searchListTechnicalSupport?.show) await this.next();
    });
  }

  private async initializadateForm(): Promise<ImeiDetailConfig> {
    return this.preload(await this.withBrands(await this.imeiService.getDetailConfig()));
  }

  private async withBrands(config: ImeiDetailConfig): Promise<ImeiDetailConfig> {
    if (!config.forms.searchListTechnicalSupport?.show) return config;
    const configured = config.dataObjects?.['brand'];
    const isAsked = config.formObjects.some(({ name }) => name === 'brand');
    let brand: WarrantyOption[];
    try {
      const { brands } = await inTime(this.technicalSupportService.getListSelect(true, false, false), LOOK_UP_MS);
      brand = mapperListSelect(brands);
      if (!brand.length) throw new Error('There are no brands');
    } catch (failure) {
      // Without any brand to choose nobody gets on: the retry asks again.
      if (isAsked && !configured?.length) throw failure;
      return config;
    }
    this.technicalSupportService.listBrands = brand;
    return { ...config, dataObjects: { ...config.dataObjects, brand } };
  }

  private async preload(config: ImeiDetailConfig): Promise<ImeiDetailConfig> {
    const rule = config.forms.validateDataPreload;
    const characteristic = (key: string) => this.utilsService.findCharacteristics(rule, key);
    const [{ device }] = this.technicalSupportService.dataConfirmOrder.warranty;
    const isByImei = characteristic('param_form_object') === 'imei';
    const sought = String((isByImei ? device['imei'] : this.otpService.phoneOtp) ?? '');
    if (!rule?.show || !sought || sought === NEW_DEVICE) return config;
    const type = characteristic('param_type') || 'phone';
    const call = this.imeiService.getActivationsImeiPhoneValidation(
      type,
      sought,
      characteristic('show_toast') || false,
    );
    const answer = await inTime(call, LOOK_UP_MS).catch(() => undefined);
    const known = answer?.response?.data;
    if (!known) return config;
    const { data } = deviceInfo(known, characteristic('map_with_data_object'), config.dataObjects);
    const news = this.typedAnswers.without(data);
    this.dataPreloadedCustomer = { data: news, validate: news.length > 0 };
    return { ...config, formObjects: config.formObjects.filter((object) => !isForUnknownDevice(object)) };
  }

  /** Whether the device may be used. If not, or if nobody can tell, the retailer has been told. */
  private async validateWhiteBlackList(event: FormSubmitEvent): Promise<boolean> {
    let check: ImeiListCheck;
    try {
      const imei = String(event.dataForm['imei'] ?? '');
      const answer = await this.waitingService.during(() =>
        inTime(this.imeiService.getActivationsImeiValidation(imei)),
      );
      check = answer.response.data;
    } catch (failure) {
      this.report('IMEI information Failed', event);
      if (this.left) return false;
      const message = resultOf(failure)?.result_message?.formattedValue || UNEXPECTED_ERROR;
      const look = { type: 'error', showIcon: true, showCancel: true, duration: REFUSAL_MS } as const;
      await this.sharedService.presentToast({ message, ...look });
      return false;
    }
    const isBlack = check.blackList?.value === true;
    const isWhite = check.whiteList?.value === true;
    if (!isBlack && !isWhite) return true;
    this.report('IMEI information Failed', event);
    if (this.left) return false;
    const { errorMessageBlackList, errorMessageWhiteList } = this.config.value!.formatting;
    if (isBlack) await this.shoAlertError(check.blackListMessage?.value || errorMessageBlackList?.value);
    if (isWhite) await this.showRefusal(errorMessageWhiteList?.value || REFUSED);
    return false;
  }

  private shoAlertError(message: string | undefined): Promise<void> {
    const run = () => this.modalsService.closeAll();
    const texts = this.config.value!.forms.showFullscreenError;
    return this.configuredAlertsService.present(
      texts,
      [{ name: 'button_modal', fill: 'solid', run, ownLabel: 'VOLVER A INICIO' }],
      {
        description: message,
        ownWords: REFUSED,
      },
    );
  }

  /** Beside the step, which takes another IMEI once it has gone. Its button ends the journey. */
  private async showRefusal(message: string): Promise<void> {
    const button = partOf(this.config.value!.forms.showFullscreenError, 'button_modal');
    const handler = async () => {
      void toast.dismiss();
      await this.modalsService.closeAll();
    };
    const buttons = [{ text: button?.label || 'VOLVER A INICIO', handler }];
    const toast = await this.toastService.create({ message, buttons, type: 'error', duration: REFUSAL_MS });
    this.refusal = toast;
    await toast.present();
    await new Promise((read) => setTimeout(read, REFUSAL_MS));
  }

  /** A handset that was chosen before stays in the order. */
  private saveData(event: FormSubmitEvent): void {
    const order = this.activationsService.dataConfirmActivation;
    const { offer, offer_device } = order.activation[0];
    const emptied = emptiedKeys(event);
    const parameters = withParameters(
      parametersOf(order).filter(({ name }) => !emptied.has(name)),
      Object.entries(event.dataForm).map(([name, value]) => ({ name, value: value as string })),
    );
    const isChosen = Object.values(offer_device ?? {}).some((value) => value);
    order.activation = [{ offer: { ...offer }, ...(isChosen && { offer_device }), resources: [{ parameters }] }];
  }

  private get deviceKey(): string {
    const { imei } = this.technicalSupportService.dataConfirmOrder.warranty[0].device;
    const chosen = this.activationsService.dataConfirmActivation.activation[0].offer_device?.id;
    return JSON.stringify(['imei_detail', imei, chosen, this.otpService.phoneOtp]);
  }

  private report(event: string, { dataForm, manualInputOCR }: FormSubmitEvent): void {
    void this.analyticsService.track(event, {
      ...this.analyticsService.currentPropertiesActivation(),
      imei: dataForm['imei'],
      capture_element: 'invoice',
      retake_count: this.retakeCount,
      manual_input: manualInputOCR,
    });
  }
}
