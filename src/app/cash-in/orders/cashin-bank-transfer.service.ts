import { Injectable, inject } from '@angular/core';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { LoanHistoryKind, PaymentMethodType } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { WaitingService } from '@core/feedback/waiting.service';
import { nationalNumber } from '@core/format/phone';
import { ModalsService, appear } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { script } from '@core/scripts';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { AuthService } from '@session/auth/auth.service';
import { LoansHistoryService } from '../methods/loans-history.service';
import { ContactFields, ContactSheetProps } from './alert-form-modal.component';
import {
  BankDepositAccount,
  BankDepositContact,
  CashinPackage,
  DepositBank,
  DepositPaymentData,
  DepositSplitAmounts,
  DepositVoucherImage,
  TransferType,
  frontendOf,
} from './cashin-records';
import { CashinService } from './cashin.service';
import { openConfirmation } from './open-confirmation';

const SHEET_ID = 'Alert-Form-Modal-Component';
/** Beneath the contact sheet. */
export const VOUCHER_ID = 'Cash-In-Attach-File-Page';
const noAmounts = (): DepositSplitAmounts => ({ voltEna: null, kuvoMoney: null, payCredit: null });
const firstProperties = () => ({ journey: 'cash-in', product_category: 'cash-in', payment_method: 'bank_transfer' });

/**
 * The road of a bank deposit or transfer. Its screens write here what the retailer chose; each field keeps its last
 * value until the next deposit writes it again.
 */
@Injectable({ providedIn: 'root' })
export class CashinBankTransferService {
  /** By the destination account's screen, as it opens. */
  packageCashin?: CashinPackage;
  /** By the destination account's screen. */
  transactionType: TransferType = 'transfer';
  /** By the destination account's screen, at continue. */
  bank?: BankDepositAccount;
  /** By the voucher's screen; emptied when the photo is deleted. */
  file?: DepositVoucherImage;
  /** By the voucher's screen, or by the split. */
  amounts = noAmounts();
  /** The contact of the running deposit. */
  contactInfoUser?: ContactFields;
  /** Every event carries what the earlier ones of the road gave. */
  mixPanelOptionsCashin: EventProperties = firstProperties();
  configModal?: MappedModule;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly cashinService = inject(CashinService);
  private readonly loansHistoryService = inject(LoansHistoryService);
  private readonly modalsService = inject(ModalsService);
  private readonly storageService = inject(StorageService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);
  private readonly opening = new OneAtATime();

  constructor() {
    this.storageService.cleared$.subscribe(() => this.forget());
  }

  async getContactUserInfo(): Promise<BankDepositContact | undefined> {
    const { value } = await this.storageService.get({ key: StorageKeys.bankTransferUserContact });
    return value ? (JSON.parse(value) as BankDepositContact) : undefined;
  }

  /** The voucher is there and its money is placed: on to the confirmation, by way of the contact the first time. */
  async finishDeposit(): Promise<void> {
    if (await this.getContactUserInfo()) await this.buildConfirmPage();
    else await this.buildModalContact();
  }

  /** Asks how the operator can reach the retailer, then goes on to the confirmation. */
  async buildModalContact(): Promise<void> {
    await this.openOnce(async () => {
      // Without a cover, which would take the focus from the sheet's field as it goes. So the retailer may have left.
      const voucher = document.getElementById(VOUCHER_ID);
      const [configModal, contact, profile, { AlertFormModalComponent }] = await this.cashinService.answered(
        Promise.all([
          this.cashinService.getModalContactConfig(),
          this.getContactUserInfo(),
          // Without it the number is typed.
          this.authService.getProfile().catch(() => undefined),
          script(import('./alert-form-modal.component')),
        ]),
      );
      if (!voucher?.isConnected || !this.file) return;
      this.configModal = configModal;
      const sheet = await this.modalsService.createModalSheet(
        AlertFormModalComponent,
        { id: SHEET_ID, backdropDismiss: true },
        this.contactSheet(this.configModal, contact, profile?.phone_number),
      );
      await appear(sheet);
    });
  }

  /** For the saved contact; without one it opens nothing. */
  async buildConfirmPage(): Promise<void> {
    await this.openOnce(async () => {
      // Beneath a cover: no other deposit can begin before this one has its confirmation.
      const [{ phone_number = '' }, contact, config] = await this.waitingService.during(() =>
        this.cashinService.answered(
          Promise.all([
            this.authService.getProfile(),
            this.getContactUserInfo(),
            this.cashinService.getTransactionDetailCashinConfig(),
          ]),
        ),
      );
      if (!contact) return;
      const { titlePage, transferType, ...labels } = this.buildCharacteristicsPaymentConfirm(config, contact.type);
      const { phone, email } = contact.fields;
      this.contactInfoUser = { ...this.contactInfoUser, email, phone };
      const { packageCashin, amounts } = this;
      await openConfirmation(this.modalsService, {
        titlePage,
        formObjects: { ...labels, textBtn: config.actions.btn_deposit_flow?.label },
        packageCashin,
        confirmData: {
          phoneNumber: this.removeIndicative(phone_number, environment.indicative),
          date: new Date(),
          amount: packageCashin?.package.amount.formattedValue,
          emailContact: email,
          phoneContact: phone,
          transferType,
          voltEnoCredit: amounts.voltEna,
          kuvoMoneyWallet: amounts.kuvoMoney,
          payCredit: amounts.payCredit,
          infoBank: this.infoBank,
        },
        paymentData: this.createPaymentDataInfo(contact),
      });
    });
  }

  /** What the contact sheet's button does. */
  async onSubmit(type: string, fields: ContactFields): Promise<void> {
    this.bankDepositCashInSegment('Client Additional Information', {
      contact_method: type,
      contact_email: fields.email,
      contact_phone: fields.phone,
    });
    await this.setRegisterContact(type, fields);
    const opened = this.buildConfirmPage();
    void this.modalsService.closeModal(SHEET_ID);
    await opened;
  }

  async setRegisterContact(type: string, { phone, email }: ContactFields): Promise<void> {
    this.contactInfoUser = { ...this.contactInfoUser, email, phone };
    const contact: BankDepositContact = { type, fields: { phone, email } };
    await this.storageService.set({ key: StorageKeys.bankTransferUserContact, value: JSON.stringify(contact) });
  }

  bankDepositCashInSegment(event: string, properties: EventProperties = {}): void {
    // Why a try was refused belongs to that try.
    const known = Object.entries(this.mixPanelOptionsCashin).filter(([name]) => !/^(error|failure)_/.test(name));
    this.mixPanelOptionsCashin = {
      ...Object.fromEntries(known),
      ...properties,
      product_price: Number(this.packageCashin?.package.amount.value),
    };
    void this.analyticsService.track(event, this.mixPanelOptionsCashin);
  }

  createPaymentDataInfo({ type, fields }: BankDepositContact): DepositPaymentData {
    const { amounts, file, packageCashin } = this;
    return {
      paymentMethod: PaymentMethodType.bankDeposit,
      transactionType: this.transactionType,
      amountTransferred: packageCashin?.package.amount.formattedValue,
      infoClient: {
        contactMethod: type,
        ...(type === 'phone' && { contactNumber: fields.phone }),
        ...(type === 'email' && { contactEmail: fields.email }),
      },
      infoBank: this.infoBank,
      paymentDetails: { kuvoMoney: amounts.kuvoMoney, voltAnza: amounts.voltEna, credit: amounts.payCredit },
      resources: [{ image_type: file?.imageType, image: file?.image }],
      ...(packageCashin?.package.origin === LoanHistoryKind.CREDIT_HISTORY && {
        creditsToPayment: this.loansHistoryService.getCreditToPayment,
      }),
    };
  }

  buildCharacteristicsPaymentConfirm({ forms }: MappedModule, contactType: string) {
    const text = (key: string) => this.utilsService.findCharacteristics(forms.deposit_transfer_props_flow, key);
    return {
      titlePage: text('title_page'),
      detailResume: text('detail_resume'),
      amountField: text('amount_field'),
      titleCard: text('title_card'),
      transferType: text(contactType === 'email' ? 'email' : 'phone'),
    };
  }

  removeIndicative(phone: string, indicative: string): string {
    return phone.replace(indicative, '');
  }

  private get infoBank(): DepositBank {
    const { name, value } = this.bank ?? {};
    return {
      bankName: name,
      accountNumber: value?.number_account,
      businessName: value?.business_name,
      taxIdentificationNumber: value?.ruc,
    };
  }

  private contactSheet(config: MappedModule, contact?: BankDepositContact, storePhone = ''): ContactSheetProps {
    const { forms, actions, formatting } = config;
    const options = frontendOf<Pick<ContactSheetProps, 'options'>>(config)?.options ?? [];
    return {
      options,
      selected: contact?.type ?? options[0]?.value,
      regex: formatting.regex_email_modal?.value,
      title: forms.title_modal,
      description: forms.description_modal,
      btnText: actions.btn_modal,
      mask: formatting.msisdn_mask?.value,
      lengthPhone: formatting.length?.value,
      placeholderEmail: formatting.placeholder_email?.value,
      defaultFormFields: {
        phone: contact?.fields.phone || nationalNumber(storePhone),
        email: contact?.fields.email ?? '',
      },
      onSubmit: (type, fields) => this.onSubmit(type, fields),
    };
  }

  /** A second tap meanwhile opens nothing more. A call that fails has said so, and the screen that asked stays. */
  private async openOnce(open: () => Promise<void>): Promise<void> {
    await this.opening.run(() => open().catch((error) => console.warn(error)));
  }

  /** The next user of this phone starts without what this one chose. */
  private forget(): void {
    this.packageCashin = undefined;
    this.transactionType = 'transfer';
    this.bank = undefined;
    this.file = undefined;
    this.amounts = noAmounts();
    this.contactInfoUser = undefined;
    this.mixPanelOptionsCashin = firstProperties();
  }
}
