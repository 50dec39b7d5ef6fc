import { Injectable, inject } from '@angular/core';

import { DocumentsService } from '@core/config/documents.service';
import { MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { PaymentMethodType } from '@core/constants/constants';
import { BrowserService } from '@core/device/browser.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { HttpService } from '@core/http/http.service';
import { refusalIn } from '@core/http/response-envelope';
import { ModalsService } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { AuthService } from '@session/auth/auth.service';
import { BiometricService } from '@session/lock/biometric.service';
import { CashinPackage, OrderValue } from './cashin-records';
import { CashinService } from './cashin.service';
import { PaymentEventsService } from './payment-events.service';

const OTP_ID = 'Cash-In-Otp-Page';

/** What the wallet's login page sends back. */
export interface WalletReturn {
  requestId: string | null;
  /** Shown as the wallet's number. */
  username: string | null;
  /** The account that pays. */
  walletId: string | null;
}

/** A payment by the mobile wallet, kept in the store because the login page may take the app's place. */
export interface KuvoMoneyPaymentData extends Partial<CashinPackage>, Partial<WalletReturn> {
  orderId?: string | number;
  extraBalance?: OrderValue;
  totalDeposited?: OrderValue;
  paymentMethod?: string;
  /** The order is paid, or may be: its return address opens nothing any more. */
  settled?: boolean;
}

export interface CashinPrepareOrderRequest {
  deviceId: string;
  purchaseOrderId?: string | number;
  accountNumber?: string | null;
  paymentMethod?: string;
}

/** Pays with the mobile wallet: its login page, the way back, and the screen for its one-time code. */
@Injectable({ providedIn: 'root' })
export class CashinKuvoMoneyService {
  readonly keyPaymentData = StorageKeys.kuvoMoneyPaymentData;
  readonly kuvoMoneyPaymentMethod = PaymentMethodType.KuvoMoney;
  /** After the way back into a new start of the app it has no more than what came back; the store has it all. */
  paymentData: KuvoMoneyPaymentData = {};
  configKuvoMoneyLogin?: MappedModule;

  private readonly authService = inject(AuthService);
  private readonly biometricService = inject(BiometricService);
  private readonly browserService = inject(BrowserService);
  private readonly cashInService = inject(CashinService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly mapperConfigService = inject(MapperConfigService);
  private readonly modalsService = inject(ModalsService);
  private readonly paymentEventsService = inject(PaymentEventsService);
  private readonly sharedService = inject(SharedService);
  private readonly storageService = inject(StorageService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);
  private readonly starting = new OneAtATime();
  private readonly returning = new OneAtATime();

  constructor() {
    this.storageService.cleared$.subscribe(() => (this.paymentData = {}));
  }

  /** Creates the order and leaves for the wallet's login page. */
  async handleKuvoMoney(packageCashin: CashinPackage): Promise<void> {
    await this.starting.run(async () => {
      let address: string;
      try {
        address = await this.waitingService.during(() => this.startPayment(packageCashin));
      } catch (error) {
        // The failed call has said so.
        console.warn(error);
        return;
      }
      if (address) await this.browserService.open({ url: address, windowName: '_self' });
      else await this.sharedService.presentFailure();
    });
  }

  async getKuvoMoneyLoginConfig(): Promise<MappedModule> {
    const document = await this.documentsService.read(environment.endpoints.cashin.kuvoMoneyLoginConfig);
    return this.mapperConfigService.getModule(document);
  }

  getUrlLogin(): string | undefined {
    const name = environment.native ? 'url_mobile' : 'url_pwa';
    return this.utilsService.findParameters(this.configKuvoMoneyLogin?.forms.login_url, name);
  }

  async persistKuvoMoneyOrderAndTransaction(data: KuvoMoneyPaymentData): Promise<void> {
    await this.storageService.set({ key: this.keyPaymentData, value: JSON.stringify(data) });
  }

  /** The way back on devices, where every address that the app is opened with passes by. */
  async handleCallback(url: string): Promise<void> {
    if (!url.startsWith(`${environment.config.appId}://cash-in/callback-mfs`)) return;
    await this.handleRedirectOtpModal(url);
  }

  /**
   * Gives the order the wallet that pays and asks for its one-time code. Anybody can open a return address: without
   * an order that waits for one it does nothing.
   */
  async handleRedirectOtpModal(url: string): Promise<void> {
    await this.returning.run(async () => {
      // The wallet's page may send the retailer back twice.
      if (document.getElementById(OTP_ID)) return;
      const stored = await this.getPaymentData();
      if (!stored?.orderId || stored.settled) return;
      const { walletId, requestId, username } = this.extractUrlProperties(url);
      this.paymentData = { ...this.paymentData, walletId, requestId, username };
      try {
        await this.waitingService.during(async () => {
          await this.reSetPaymentData(walletId, requestId, username);
          await this.cashInService.answered(this.prepareOrder());
        });
      } catch (error) {
        console.warn(error);
        await this.deletePaymentData();
        return;
      }
      await this.modalsService.open({
        id: OTP_ID,
        load: () => import('../methods/cash-in-otp.page').then((m) => m.CashInOtpPage),
        componentProps: { packageCashin: this.paymentData },
      });
    });
  }

  extractUrlProperties(url: string): WalletReturn {
    const { searchParams } = new URL(url);
    return {
      requestId: searchParams.get('requestId'),
      username: searchParams.get('username'),
      walletId: searchParams.get('wallet_id'),
    };
  }

  async reSetPaymentData(walletId: string | null, requestId: string | null, username: string | null): Promise<void> {
    const stored = await this.getPaymentData();
    await this.persistKuvoMoneyOrderAndTransaction({ ...stored, walletId, requestId, username });
  }

  async prepareOrder(): Promise<unknown> {
    const stored = await this.getPaymentData();
    const request: CashinPrepareOrderRequest = {
      deviceId: await this.biometricService.getDeviceId(),
      purchaseOrderId: stored?.orderId,
      accountNumber: stored?.walletId,
      paymentMethod: stored?.paymentMethod,
    };
    // Nothing is paid yet, so that only a refusal ends it here.
    return this.httpService.post(environment.endpoints.cashin.postPrepareOrder, request, {
      proof: (answer) => !refusalIn(answer),
    });
  }

  async getPaymentData(): Promise<KuvoMoneyPaymentData | undefined> {
    const { value } = await this.storageService.get({ key: this.keyPaymentData });
    return value ? (JSON.parse(value) as KuvoMoneyPaymentData) : undefined;
  }

  /** The receipt still reads it, and may be left without a word. */
  async settle(): Promise<void> {
    const stored = await this.getPaymentData();
    if (stored) await this.persistKuvoMoneyOrderAndTransaction({ ...stored, settled: true });
  }

  deletePaymentData(): Promise<void> {
    return this.storageService.remove({ key: this.keyPaymentData });
  }

  /**
   * Whether a wallet payment has begun. One that was left halfway still counts, so ask also whether the order at hand
   * is paid by the wallet.
   */
  async validateKuvoMoneyFlow(): Promise<boolean> {
    const { paymentMethod } = (await this.getPaymentData()) ?? this.paymentData;
    return paymentMethod === this.kuvoMoneyPaymentMethod;
  }

  /** The address of the login page for the new order; empty when none is configured. */
  private async startPayment(packageCashin: CashinPackage): Promise<string> {
    const { amount } = packageCashin.package;
    const price = Number(amount.value);
    const [order, config, profile] = await this.cashInService.answered(
      Promise.all([
        this.cashInService.getCreateOrder(price, this.kuvoMoneyPaymentMethod),
        this.getKuvoMoneyLoginConfig(),
        this.authService.getProfile(),
      ]),
    );
    this.configKuvoMoneyLogin = config;
    this.paymentData = {
      ...packageCashin,
      orderId: order.purchase_order_id.value,
      extraBalance: order.discount,
      totalDeposited: order.amount_with_discount,
      paymentMethod: this.kuvoMoneyPaymentMethod,
    };
    const address = this.getUrlLogin()?.replace('{{order_id}}', () => String(order.purchase_order_id.value));
    if (!address) return '';
    await this.persistKuvoMoneyOrderAndTransaction(this.paymentData);
    const credited = Number(order.amount_with_discount.value);
    const checkout = {
      discount: Number(order.discount?.value ?? 0),
      revenue: credited,
      product_name: amount.value,
      product_id: amount.value,
      product_label: 'others',
      product_variant: 'kuvo_money',
      destination_msisdn: profile.phone_number,
      product_price: price,
      core_balance: credited,
    };
    const withCurrency = async () => {
      const { formatting } = await this.cashInService.getCatalogCashinConfig();
      return { currency: formatting.display_currency?.value, ...checkout };
    };
    void this.paymentEventsService.report('Checkout Started', withCurrency());
    return address;
  }
}
