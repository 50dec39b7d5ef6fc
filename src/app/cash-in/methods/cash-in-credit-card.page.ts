/*
 * Takes a card's details, encrypts the sensitive ones and opens the confirmation of the payment.
 * Loading runs in a fixed order: configuration, order, fingerprint script, form. The order comes
 * before the script and before paying because it brings both the script's address and the
 * encryption key. While the number is typed, the matching card is looked up; on confirmation the
 * encrypted data, the device id and the profile are gathered together. The actual charge isn't
 * made here: everything it needs is handed to the confirmation screen.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, ElementRef, Input, OnDestroy, OnInit, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { PaymentMethodType } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { WaitingService } from '@core/feedback/waiting.service';
import { Loading } from '@core/loading';
import { StepFrameComponent } from '@journey/step-frame.component';
import { AutomationInputComponent } from '@kit/automation-input/automation-input.component';
import { FieldErrorsComponent } from '@kit/form/field-errors.component';
import { TextField, takeTyped } from '@kit/form/form-only.component';
import { MaskDirective } from '@kit/form/mask.directive';
import { takeTypedText } from '@kit/form/typing';
import { IconComponent } from '@kit/icon/icon.component';
import { AuthService } from '@session/auth/auth.service';
import { BiometricService } from '@session/lock/biometric.service';
import { CardPaymentData, CashinConfirmData, CashinOrder, CashinPackage } from '../orders/cashin-records';
import { CardFormConfig, CashinService } from '../orders/cashin.service';
import { openConfirmation } from '../orders/open-confirmation';
import { CardForm, createCardForm } from './card-form';
import { DinamicScript } from './dinamic-script';
import { MethodScreen } from './method-screen';

/**
 * Loading and unloading have to use the same id, otherwise the script would outlive the screen.
 */
const SCRIPT_ID = 'fingerPrintCashin';
/** Which of the phone's stored card goes where. */
const autofill: Record<string, string> = {
  number_card: 'cc-number',
  name: 'cc-name',
  due_date: 'cc-exp',
  cvv: 'cc-csc',
  email: 'email',
};
/**
 * Spread into both analytics events, so they can't differ in journey or category.
 */
const cashIn = { journey: 'cash-in', product_category: 'cash-in' };

/** Pays with a card. What is typed here leaves encrypted, under the key of its order. */
@Component({
  selector: 'kv-cash-in-credit-card',
  imports: [
    AutomationInputComponent,
    FieldErrorsComponent,
    IconComponent,
    IonButton,
    IonInput,
    MaskDirective,
    NgTemplateOutlet,
    ReactiveFormsModule,
    StepFrameComponent,
  ],
  templateUrl: './cash-in-credit-card.page.html',
  styleUrl: './cash-in-credit-card.page.scss',
})
export class CashInCreditCardPage extends MethodScreen implements OnInit, OnDestroy {
  @Input() packageCashin?: CashinPackage;

  protected readonly id = 'Cash-In-Credit-Card-Page';
  protected readonly config = new Loading(() => this.load());
  protected readonly autofill = autofill;
  protected readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly takeTypedText = takeTypedText;
  protected cardsData: CardFormConfig['cards'] = [];
  protected createOrder?: CashinOrder;
  /**
   * Undefined until loading has got to its last step; confirmPay does nothing before that.
   */
  protected card?: CardForm;
  protected cardSelected?: FormObject;

  private scriptData: CardFormConfig['script'];
  /**
   * Loading waits for the server several times, and the screen may be left meanwhile. Without this
   * flag the script could be added after ngOnDestroy has already removed it.
   */
  private closed = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly biometricService = inject(BiometricService);
  private readonly cashinService = inject(CashinService);
  private readonly dinamicScript = inject(DinamicScript);
  private readonly waitingService = inject(WaitingService);

  ngOnInit(): void {
    void this.config.load();
  }

  ngOnDestroy(): void {
    this.closed = true;
    this.dinamicScript.unloadScript(SCRIPT_ID);
  }

  /** By it the phone's own filling in knows whether the year has two digits or four. */
  protected lengthOf({ isDate, maskOptions }: TextField): number | undefined {
    // The length of the pattern counts, not that of the text: 'MM/YY' gives 5 and 'MM/YYYY' gives
    // 7. A field without a pattern gives undefined, which means no limit.
    return (isDate ? maskOptions?.inputFormat : maskOptions?.mask)?.length;
  }

  protected onInput(field: TextField, typed: unknown): void {
    takeTyped(field, typed);
    if (field.name === 'number_card') {
      // Looked up at each input, because further digits may point to another card or to none. An
      // absent text counts as empty.
      this.cardSelected = this.cashinService.validateCard(this.cardsData, String(typed ?? ''));
    }
  }

  protected async confirmPay(): Promise<void> {
    // Held in constants, so that the steps after each await work with the same form, order and
    // package as the check below.
    const { card, createOrder, packageCashin } = this;
    if (!card?.form.valid || !createOrder || !packageCashin) return;
    await this.taps.run(async () => {
      // A field that isn't configured reads as the empty text instead of failing.
      const value = (name: string) => String(card.fields[name]?.control.value ?? '');
      // An empty address is passed on as undefined, not as an empty text.
      const email = value('email') || undefined;
      // Not awaited: paying doesn't depend on the analytics. The event carries the card's issuer,
      // not its number.
      void this.analyticsService.track('Credit Card Number Entered', {
        ...cashIn,
        card_issuer: this.cardSelected?.label,
        email,
        discount: Number(createOrder.discount?.value),
        core_balance: this.currency + createOrder.amount_with_discount.formattedValue,
        product_price: Number(packageCashin.package.amount.value),
      });
      const purchaseOrderId = createOrder.purchase_order_id.formattedValue;
      try {
        // The three run at the same time, and the results come in the order of the list. If one
        // fails, the others' results are dropped and the confirmation isn't opened.
        const [paymentInstrument, deviceId, { phone_number }] = await this.waitingService.during(() =>
          this.cashinService.answered(
            Promise.all([
              this.cashinService.encryptData(createOrder.public_key?.value, {
                cardNumber: value('number_card'),
                expirationDate: value('due_date'),
                cardType: this.cardSelected?.label,
                cvv: value('cvv'),
              }),
              this.biometricService.getDeviceId(),
              this.authService.getProfile(),
            ]),
          ),
        );
        // Number, expiry date and cvv travel inside paymentInstrument. The fingerprint joins
        // prefix and order: 'app_' and order '123' give 'app_123'; without a prefix it is the
        // order's id alone.
        const paymentData: CardPaymentData = {
          fingerPrint: `${this.scriptData?.app_prefix ?? ''}${purchaseOrderId}`,
          purchaseOrderId,
          cardName: value('name'),
          paymentInstrument,
          paymentMethod: PaymentMethodType.CreditCard,
          email,
          deviceId,
        };
        // What the confirmation shows. Of the number only the last four characters are passed on:
        // one ending in 3456 becomes '**** 3456'. A profile without a phone number leaves
        // phoneNumber undefined.
        const confirmData: CashinConfirmData = {
          phoneNumber: phone_number?.replace(environment.indicative, ''),
          discount: createOrder.discount,
          balanceCredited: createOrder.amount_with_discount.value,
          amount: packageCashin.package.amount.value,
          cardType: this.cardSelected?.label,
          formattedCardNumber: `**** ${value('number_card').slice(-4)}`,
          email,
          tax: createOrder.tax,
        };
        // Awaited within the run and the try, so a confirmation that fails to open is logged too
        // and the form stays as it is.
        await openConfirmation(this.modalsService, { paymentData, confirmData, packageCashin });
      } catch (error) {
        // The failed call has said so, and what was typed stays.
        console.warn(error);
      }
    });
  }

  private async load(): Promise<MappedModule> {
    const { config, cards, script } = await this.cashinService.getFormCashinConfig();
    this.cardsData = cards;
    this.scriptData = script;
    const amount = this.packageCashin?.package.amount;
    // Asked for again after a failure, the screen keeps the order that it has.
    this.createOrder ??= await this.cashinService.getCreateOrder(amount?.value ?? 0, PaymentMethodType.CreditCard);
    // Needs the order, which brings the address. It is awaited, so a script that fails to load
    // fails the whole load and no form is built.
    await this.loadFingerprint(this.createOrder.fingerprint_url?.value);
    // Made last, and anew at each load, so the form appears only when order and script have been
    // dealt with.
    this.card = createCardForm(config.forms, this.cashinService);
    // Not awaited, so the form doesn't wait for the profile that the event needs.
    void this.reportStart(config, this.createOrder);
    return config;
  }

  /** Only from the origins that the deployment lists: whatever runs here could read the card. */
  private async loadFingerprint(address: string | undefined): Promise<void> {
    // canParse goes first because new URL throws on a missing or malformed address. Origins are
    // compared whole: the same host under another scheme or port isn't listed.
    const isListed =
      URL.canParse(address ?? '') && environment.fingerprintScriptOrigins.includes(new URL(address!).origin);
    // An address that isn't listed is passed over without an error, and the form still appears.
    if (isListed && !this.closed) await this.dinamicScript.loadScript('scriptFingerPrintCashin', address!, SCRIPT_ID);
  }

  private async reportStart({ formatting }: MappedModule, order: CashinOrder): Promise<void> {
    // A profile that can't be read costs the event only its phone number.
    const profile = await this.authService.getProfile().catch(() => undefined);
    const currency = formatting.display_currency?.value ?? '';
    const amount = this.packageCashin?.package.amount;
    const name = currency + (amount?.formattedValue ?? '');
    void this.analyticsService.track('Checkout Started', {
      ...cashIn,
      product_label: '',
      product_id: '',
      product_variant: 'cash-in',
      product_name: name,
      promotion_name: name,
      core_balance: currency + order.amount_with_discount.formattedValue,
      destination_msisdn: profile?.phone_number,
      currency,
      product_price: Number(amount?.value),
      discount: Number(order.discount?.value),
    });
  }
}
