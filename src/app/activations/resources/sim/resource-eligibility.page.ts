/*
 * Collects the code of a SIM card, and a second code where the configuration asks for one, has the
 * card validated and writes it into the order. Loading builds the form from the configuration in
 * force, so either field may be absent and every later method allows for that. A scan or photo
 * fills the same controls as typing does. Submitting sends the codes with their prefix restored,
 * and the order changes only if the card isn't refused. The count of scan presses runs through the
 * capture events and falls back to zero once a code fits.
 */
import { Component, ElementRef, OnDestroy, OnInit, inject, viewChild } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { PopoverController } from '@ionic/angular/popover-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { MaskOptions } from '@core/format/masks';
import { nationalNumber } from '@core/format/phone';
import { isFailedCall } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { ResourceParameter, parametersOf, withParameters } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { TypedAnswers } from '@journey/typed-answers';
import { AutomationInputComponent } from '@kit/automation-input/automation-input.component';
import { DisplayState } from '@kit/form/dynamic-form-config';
import { FieldErrorsComponent } from '@kit/form/field-errors.component';
import { MaskDirective } from '@kit/form/mask.directive';
import { IconComponent } from '@kit/icon/icon.component';
import { BarcodeScannerService } from '@kit/scanner/barcode-scanner.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { PrevalidationCustomerIdentityService } from '../../identity/prevalidation/prevalidation-customer-identity.service';
import { PopoverInformationComponent } from './popover-information.component';
import { ResourceEligibilityService, SimResourceRequest } from './resource-eligibility.service';
import { SimField } from './sim-field';
import { SimAttribute, actionOf, attributeOf, characteristicOf, clearedCode, prefixOf } from './sim-resource-config';

/** The SIM card that the new line gets: scanned, photographed or typed. */
@Component({
  selector: 'kv-resource-eligibility',
  imports: [
    AutomationInputComponent,
    FieldErrorsComponent,
    IconComponent,
    IonButton,
    IonInput,
    MaskDirective,
    ReactiveFormsModule,
    StepFrameComponent,
  ],
  templateUrl: './resource-eligibility.page.html',
  styleUrl: './resource-eligibility.page.scss',
  // The only screen with a popover: the start goes without.
  providers: [PopoverController],
})
export class ResourceEligibilityPage extends StepScreen implements OnInit, OnDestroy {
  protected readonly step = new Loading(() => this.load());
  protected readonly sending = new OneAtATime();
  /**
   * Chooses between the active and the disabled form of the hint and the start icon.
   */
  protected pinActive = false;

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly barcodeScanner = inject(BarcodeScannerService);
  private readonly popoverController = inject(PopoverController);
  private readonly prevalidationService = inject(PrevalidationCustomerIdentityService);
  private readonly resourceEligibilityService = inject(ResourceEligibilityService);
  private readonly sharedService = inject(SharedService);
  private readonly statusService = inject(ValidatePinStatusService);
  /**
   * Keeps what was typed under the name sim when the screen goes, so that the next load can put it
   * back.
   */
  private readonly typedAnswers = new TypedAnswers('sim');
  private readonly waitingService = inject(WaitingService);
  private readonly explaining = new OneAtATime();
  private readonly scanning = new OneAtATime();
  private readonly codeInput = viewChild('code', { read: ElementRef<HTMLIonInputElement> });
  /** Presses of the scan button since the last code that fitted. */
  private retakeCount = 0;

  ngOnDestroy(): void {
    this.typedAnswers.keep();
  }

  ngOnInit(): void {
    // Not awaited, and a failure is swallowed: the step loads whether or not the status can be
    // had.
    void this.statusService.getStatus().catch(() => undefined);
    void this.step.load();
  }

  /**
   * A hidden attribute looks the same as a missing one, so the template needs a single check.
   */
  protected attribute(name: string): SimAttribute | undefined {
    const attribute = attributeOf(this.step.value?.resources, name);
    return attribute?.show ? attribute : undefined;
  }

  protected action(name: string) {
    const action = actionOf(this.step.value?.resources, name);
    return action?.show ? action : undefined;
  }

  protected parameter(attribute: SimAttribute, key: string): string | undefined {
    return attribute.parameters?.find((entry) => entry.key === key)?.value;
  }

  /**
   * A field without a mask text gets undefined instead of an empty mask.
   */
  protected maskOf(field: SimField, key: string): MaskOptions | undefined {
    const mask = field.text(key);
    return mask ? { mask, jitMasking: true } : undefined;
  }

  protected typedText(event: Event): string {
    return String((event.target as HTMLIonInputElement).value ?? '');
  }

  /**
   * Gives way to the field's errors: once the control is touched and invalid, no hint is returned.
   */
  protected hint({ attribute, control }: SimField): DisplayState | undefined {
    const helper = characteristicOf(attribute, 'helper_config');
    if (!helper?.value || (control.touched && control.invalid)) return undefined;
    return this.pinActive ? helper.active : helper.disabled;
  }

  protected startIcon({ attribute, control }: SimField): string | undefined {
    const start = characteristicOf(attribute, 'icon_start');
    if (!start?.value) return undefined;
    // The error form comes first, so an invalid field that was touched shows it even while the
    // active form would apply.
    const state = control.touched && control.invalid ? start.error : this.pinActive ? start.active : start.disabled;
    return state?.icon?.show ? state.icon.url : undefined;
  }

  protected async presentPopover(event: Event, field: SimField): Promise<void> {
    await this.explaining.run(async () => {
      this.track('Link Clicked', { flag: 'SIM Help Button', link_url: '' });
      const popover = await this.popoverController.create({
        component: PopoverInformationComponent,
        componentProps: { image: field.text('helper_image'), text: field.text('helper') },
        event,
        showBackdrop: false,
        mode: 'ios',
        cssClass: 'popover-information',
      });
      await popover.present();
    });
  }

  protected openBarcode(): Promise<void> {
    return this.scanning.run(async () => {
      const { value } = this.step;
      // Counted before the report, so the first press goes out as 1. A press that ends without a
      // fitting code leaves the count standing, and the next one goes out as 2.
      this.retakeCount++;
      this.reportCapture('Photo Capture Attempted');
      if (value?.config.enabled) await this.simOCR();
      else await this.scanBarcode();
    });
  }

  protected submitForm(): Promise<void> {
    return this.sending.run(async () => {
      const { value } = this.step;
      // Touching all controls brings out the errors of fields that were never visited; without it
      // an invalid form would refuse with nothing to see.
      value?.form.markAllAsTouched();
      if (!value || value.form.invalid) return;
      this.sharedService.clearErrors();
      try {
        // The request is built inside the callback, so an error while building it ends in the same
        // catch as one from the call.
        await this.waitingService.during(() => this.validate(this.buildDataSIMToValidate()));
      } catch (failure) {
        // A failed call has its own message. All that was typed stays.
        if (!isFailedCall(failure)) await this.sharedService.presentFailure();
      }
    });
  }

  /**
   * Builds the value that the other methods read from the step. The configuration has to come
   * first, since it decides which controls the form gets.
   */
  private async load() {
    const config = await this.resourceEligibilityService.getConfig();
    void this.analyticsService.pageOrScreen('Tarjeta SIM Kuvo');
    this.track('SIM Card Information Loaded');
    const resources = await this.resourceEligibilityService.getValidationSIMConfig();
    // Ends the load here, because fields, labels and prefix all come from this entry. Whatever has
    // a step value can therefore count on its resources.
    if (!resources) throw new Error('No kind of SIM card is in force');
    const field = (name: string) => {
      const attribute = attributeOf(resources, name);
      return attribute?.show ? new SimField(attribute) : undefined;
    };
    const [code, pin] = [field('resource_code'), field('resource_pin_code')];
    // Spreading undefined adds nothing, so a field that isn't shown leaves no control behind that
    // could make the form invalid.
    const form = new FormGroup({
      ...(code && { resource_code: code.control }),
      ...(pin && { resource_pin_code: pin.control }),
    });
    // Runs after the controls exist and before the form is handed out. Answers go back by
    // attribute name, and only to the fields in force.
    this.typedAnswers.putBack(
      [code, pin].flatMap((one) => (one ? [{ name: one.attribute.name, control: one.control, visible: true }] : [])),
    );
    // With the label Card on the first field and none on the second, the second is called Card and
    // the first ICC. If the second has PIN, they are Card and PIN.
    const label = attributeOf(resources, 'resource_code')?.label;
    const ownLabel = pin?.attribute.label;
    // Without one of its own the second field takes the first one's.
    const labels = { code: (pin && !ownLabel ? '' : label) || 'ICC', pin: ownLabel || label };
    return { config, resources, code, pin, labels, form };
  }

  private async scanBarcode(): Promise<void> {
    const { resources, code } = this.step.value ?? {};
    const description = attributeOf(resources, 'description_camera_scan');
    const cancel = actionOf(resources, 'take_picture_cancel');
    const read = await this.barcodeScanner.open(
      description?.label,
      description?.show,
      cancel?.label,
      cancel?.show,
      this.retakeCount,
      'sim',
    );
    // A scan that was left gives an empty text here and ends the method: the field keeps its
    // content and the press still counts.
    const text = clearedCode(resources, read ?? '');
    if (!text || !text.startsWith(prefixOf(resources))) return;
    // Must come before the code is taken, which sets the count to zero; the event would otherwise
    // lose the number of tries.
    this.reportCapture('Photo Capture Completed');
    this.takeCode(code, text);
  }

  /**
   * Takes the two readings separately, so a photo that yields only one of them still fills that
   * field. The code must carry the configured prefix, while the number is judged by the second
   * field.
   */
  private async simOCR(): Promise<void> {
    const { config, resources, code, pin } = this.step.value ?? {};
    const read = await this.resourceEligibilityService.openOCR(this.retakeCount, config?.forms.loadingText?.label);
    this.reportCapture('Photo Capture Completed');
    const icc = clearedCode(resources, read?.icc ?? '');
    if (icc && icc.startsWith(prefixOf(resources))) this.takeCode(code, icc);
    // Leaves only digits: 300 123-4567 becomes 3001234567.
    const digits = (read?.msisdn ?? '').replace(/\D/g, '');
    // A number that doesn't fit loses its prefix and no more: cut, it would be another line's.
    const number = pin?.holds(digits) ? digits : nationalNumber(digits);
    if (number) {
      this.retakeCount = 0;
      pin?.control.setValue(number);
    }
    // Done whatever the photo gave, even if it was abandoned or nothing could be read.
    code?.touch();
    pin?.touch();
  }

  /**
   * Expects a text that starts with the prefix, which both callers check. The field holds only the
   * rest: with a prefix of four characters, a code of twenty leaves sixteen, and the four return
   * when the codes are collected.
   */
  private takeCode(code: SimField | undefined, text: string): void {
    this.retakeCount = 0;
    code?.fill(text.slice(prefixOf(this.step.value?.resources).length));
    void this.codeInput()?.nativeElement.setFocus();
  }

  /**
   * Relies on a loaded step, which the submit has checked before it gets here. The phone number is
   * left out when prevalidation has none, whereas the journey is sent even if empty.
   */
  private buildDataSIMToValidate(): SimResourceRequest {
    const { resources } = this.step.value!;
    const phone_number = this.prevalidationService.dataPrevalidationCustomerIdentity.dataForm?.phone_number;
    const parameters = [
      ...this.codes(),
      ...(phone_number ? [{ name: 'phone_number', value: phone_number }] : []),
      { name: 'journey', value: this.activationPortabilityService.journey ?? '' },
    ];
    return [{ id: resources.resourceId, type: resources.resourceType, parameters }];
  }

  /** The codes that the step asks for, whole. */
  private codes(): ResourceParameter[] {
    const { resources, code, pin } = this.step.value!;
    // Serves both the validation and the order, so what is saved has the same form as what was
    // checked. A field that isn't shown adds no entry.
    return [
      ...(code ? [{ name: 'icc', value: prefixOf(resources) + code.control.value }] : []),
      ...(pin ? [{ name: 'pin', value: pin.control.value }] : []),
    ];
  }

  private async validate(request: SimResourceRequest): Promise<void> {
    // Read from the finished request, so the events carry the code with its prefix.
    const iccid = request[0].parameters.find(({ name }) => name === 'icc')?.value;
    this.track('SIM Card Information Submitted', {
      validation_process: 'activation',
      capture_element: 'sim',
      retake_count: '',
      iccid,
      verification_method: 'otp',
      manual_input: true,
    });
    // Only the first entry counts. An empty list makes this line throw, which the submit handles
    // in its catch.
    const [{ status }] = (await this.resourceEligibilityService.postResourceEligibilityValidate(request)).response.data;
    // If the screen was left during the call, the answer is dropped: no message appears over
    // another screen and the order stays as it was.
    if (this.left) return;
    // The refusal ends the method before the order is written. Its description goes both to the
    // event and to the customer's message.
    if (status?.name === 'reject') {
      const message = status.description ?? '';
      this.track('SIM Card Validation Failed', {
        manual_input: true,
        iccid,
        error_message: message,
        validation_process: 'activation',
      });
      this.sharedService.journey = 'activation';
      await this.sharedService.presentFailure(message);
      return;
    }
    await this.next(() => this.saveDataResourceEligibility());
  }

  private saveDataResourceEligibility(): void {
    const order = this.activationsService.dataConfirmActivation;
    const [{ offer, offer_device }] = order.activation;
    const codes = this.codes();
    // The parameters already in the order are read before the next line replaces the activation
    // that holds them.
    const parameters = withParameters(parametersOf(order), codes);
    // Leaves a single activation with a single resource that carries parameters only. Offer and
    // device are copied one level deep, so objects nested in them are still shared.
    order.activation = [{ offer: { ...offer }, offer_device: { ...offer_device }, resources: [{ parameters }] }];
    // Becomes an empty text when the step has no code field.
    this.activationsService.sim = String(codes.find(({ name }) => name === 'icc')?.value ?? '');
  }

  private reportCapture(event: string): void {
    this.track(event, { capture_element: 'sim', retake_count: this.retakeCount, verification_method: '' });
  }

  private track(event: string, properties: Record<string, unknown> = {}): void {
    // The given properties are spread last and win over journey properties of the same name.
    // Nothing waits for the event.
    void this.analyticsService.track(event, { ...this.analyticsService.currentPropertiesActivation(), ...properties });
  }
}
