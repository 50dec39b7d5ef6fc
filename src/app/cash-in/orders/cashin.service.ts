import { Injectable, inject } from '@angular/core';
import { AbstractControl, ValidationErrors } from '@angular/forms';

import { ConfigurationDocument, FormObject } from '@core/config/configuration-document';
import { dataObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { PaymentMethodType } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { HttpService } from '@core/http/http.service';
import { inTime, isTooLate } from '@core/http/no-answer';
import { DataAnswer, hasValue, refusalIn } from '@core/http/response-envelope';
import { script } from '@core/scripts';
import { CashinBalanceLimits, CashinOrder, CashinPaymentData, CashinSubmitOrderResult } from './cashin-records';

type Method = (typeof PaymentMethodType)[keyof typeof PaymentMethodType];

export interface CardFormConfig {
  config: MappedModule;
  /** The accepted brands. */
  cards: FormObject[];
  script?: { app_prefix?: string };
}

const { cashin } = environment.endpoints;

/** Buying balance for the store: its documents, its orders and the checks of a card. Keeps nothing between calls. */
@Injectable({ providedIn: 'root' })
export class CashinService {
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly mapperConfigService = inject(MapperConfigService);
  private readonly sharedService = inject(SharedService);
  private readonly utilsService = inject(UtilsService);

  readonly getMainMenuConfig = () => this.getModule(cashin.mainMenuConfig);
  readonly getCatalogCashinConfig = () => this.getModule(cashin.catalogConfig);
  readonly getButtonCashinConfig = () => this.getModule(cashin.buttonConfig);
  readonly getCatalogLoanConfig = () => this.getModule(cashin.catalogLoanConfig);
  readonly getTransactionDetailCashinConfig = () => this.getModule(cashin.transactionDetailConfig);
  readonly getTransactionSuccessCashinConfig = () => this.getModule(cashin.transactionSuccessConfig, false);
  readonly getTransactionFailedCashinConfig = () => this.getModule(cashin.transactionFailedConfig, false);
  readonly getBankDepositCashinConfig = () => this.getModule(cashin.bankDepositConfig);
  readonly getAttachFileConfig = () => this.getModule(cashin.attachFileConfig);
  readonly getSplitDepositConfig = () => this.getModule(cashin.splitDepositConfig);
  readonly getModalContactConfig = () => this.getModule(cashin.modalContactConfig);
  readonly getOtpKuvoMoneyConfig = () => this.getModule(cashin.kuvoMoneyOtpConfig);
  readonly getPaymentQrMethodConfig = () => this.getModule(cashin.paymentQrMethodConfig);

  async getFormCashinConfig(): Promise<CardFormConfig> {
    const document = await this.documentsService.read(cashin.formCreditConfig);
    return {
      config: await this.mapperConfigService.getModule(document),
      cards: (document.form_objects ?? []).filter(({ type }) => type === 'card'),
      script: dataObject<CardFormConfig['script']>('frontend')(document),
    };
  }

  async getValidateBalance(operationType?: string): Promise<CashinBalanceLimits> {
    const params = { ...(operationType && { operationType }) };
    const answer = await this.httpService.get<{ data: CashinBalanceLimits }>(cashin.validateBalance, {
      options: { params },
    });
    return answer.response.data;
  }

  async getCreateOrder(amount: number | string, paymentMethod: Method): Promise<CashinOrder> {
    const answer = await this.answered(
      this.httpService.get<{ data?: CashinOrder }>(cashin.purchaseOrderId, {
        options: { params: { amount, paymentMethod } },
      }),
    );
    const order = answer?.response?.data;
    if (order && hasValue(order.purchase_order_id) && hasValue(order.amount_with_discount)) return order;
    await this.sharedService.presentFailure(refusalIn(answer)?.result_message?.formattedValue);
    throw new Error('The answer has no order');
  }

  /**
   * What a payment can't go on without. A call that fails has said so; one that nobody answers says so here, and the
   * retailer can try again.
   */
  async answered<T>(calls: Promise<T>): Promise<T> {
    try {
      return await inTime(calls);
    } catch (error) {
      if (isTooLate(error)) {
        await this.sharedService.presentFailure();
      }
      throw error;
    }
  }

  /** Submits the order too: a code belongs to one payment. */
  getQrPaymentMethod(paymentMethod: Method, amount: number): Promise<DataAnswer<{ qr_image?: string } | undefined>> {
    const request = { paymentMethod, amount, request_id: crypto.randomUUID() };
    return this.httpService.post(cashin.generateQrPaymentMethod, request, { proof: (answer) => !refusalIn(answer) });
  }

  /** The result screens say how it went, so that no toast does. */
  setPaymentOrder(paymentData: CashinPaymentData): Promise<DataAnswer<CashinSubmitOrderResult | undefined>> {
    return this.httpService.post(cashin.submitOrder, paymentData, { showToast: false });
  }

  /** The first brand whose pattern is found in the number. */
  validateCard(cards: FormObject[], cardNumber: string): FormObject | undefined {
    return cards.find((card) => {
      try {
        return new RegExp(this.utilsService.findCharacteristics(card, 'prefix_pattern') ?? '').test(cardNumber);
      } catch {
        return false;
      }
    });
  }

  /** Whether the check digit of a card number is right. */
  luhnCheck(cardNumber: string): boolean {
    if (/[^0-9-\s]/.test(cardNumber)) return false;
    const digits = cardNumber.replace(/\D/g, '').split('').reverse().map(Number);
    const sum = digits.reduce((total, digit, place) => {
      const weighted = place % 2 ? digit * 2 : digit;
      return total + (weighted > 9 ? weighted - 9 : weighted);
    }, 0);
    return sum % 10 === 0;
  }

  /** A card is good through the month that it names, written "MM/YY". */
  expirationDateValidator(control: AbstractControl<string | null>): ValidationErrors | null {
    if (!control.value) return null;
    const [month, fullYear] = control.value.split('/').map((part) => parseInt(part, 10));
    const year = fullYear % 100;
    const today = new Date();
    const thisYear = today.getFullYear() % 100;
    const isGood = year > thisYear || (year === thisYear && month >= today.getMonth() + 1);
    return isGood && !Number.isNaN(month) ? null : { min_date: true };
  }

  /** False when the key can't be used, or the record is too long for it. The library is loaded with the first card. */
  async encryptData(publicKey: string | undefined, record: object): Promise<string | false> {
    if (!publicKey) return false;
    const { JSEncrypt } = await script(import('jsencrypt'));
    const encryption = new JSEncrypt();
    encryption.setPublicKey(publicKey);
    return encryption.encrypt(JSON.stringify(record));
  }

  /** A result says how it went before its texts come: an error over it would be taken for the payment's. */
  private async getModule(address: string, showToast = true): Promise<MappedModule> {
    const document = await this.documentsService.read<ConfigurationDocument>(address, { showToast });
    return this.mapperConfigService.getModule(document);
  }
}
