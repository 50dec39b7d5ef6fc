/*
 * Passes user, device, screen and transaction details to the Medallia survey service. There are
 * two routes: in the native app values go to `SurveyClient` as custom parameters, elsewhere they
 * are merged into a global object that the onsite script reads. `initialize` must come first on
 * the web, because it creates that object and `set`, through which all context passes, writes
 * nothing without it. Failures of the survey client are swallowed, so they don't disturb the app.
 */
import { Injectable, inject } from '@angular/core';
import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';

import { SurveyClient } from '../device/survey-client';
import { environment } from '../environment/environment';
import { injectLate } from '../late';
import { Identity } from '../ports/ports';
import { PointOfSaleAccount, UserProfile } from '../ports/user-profile';
import { DynamicScriptLoaderService } from './dynamic-script-loader.service';

type SurveyContext = Record<string, string | undefined>;

interface SurveyPage {
  /** Where the onsite script reads the context. */
  orvane?: { nps: SurveyContext };
  KAMPYLE_ONSITE_SDK?: { updatePageView?: () => void };
}

const page = globalThis as SurveyPage;
/**
 * Replaces the first space: 'Venta exitosa' becomes 'Venta_exitosa'. Undefined stays undefined.
 */
const withUnderscore = (text?: string) => text?.replace(' ', '_');

/** Keeps the survey service informed of who is where. The surveys themselves are set up there. */
@Injectable({ providedIn: 'root' })
export class MedalliaService {
  readonly screenNames = {
    sales: 'Ventas',
    products: 'Productos',
    confirmTransaction: 'Confirmar transacción',
    successfulSale: 'Venta exitosa',
    failedSale: 'Venta fallida',
    reports: 'Reportes',
    account: 'Cuenta',
  } as const;

  private readonly scriptLoader = inject(DynamicScriptLoaderService);
  private readonly identity = injectLate(Identity);

  async initialize(profile: UserProfile): Promise<void> {
    if (environment.native) {
      // Not awaited either, and the `catch` is needed because `medalliaNativeInit` rejects on
      // failure.
      void this.medalliaNativeInit().catch(() => undefined);
    } else {
      // Without waiting: a slow survey service must not hold the start.
      void this.scriptLoader.load('medallia');
      // Must exist before `setGeneralData` runs, or its values would be dropped. A context that is
      // already there is kept.
      page.orvane ??= { nps: {} };
    }
    await this.setGeneralData(profile);
  }

  /**
   * Resolves to true or rejects with the value false; it does not resolve to false.
   */
  async medalliaNativeInit(): Promise<boolean> {
    try {
      await SurveyClient.initialize({ apiKey: environment.medallia.apiKey });
      console.log('medallia SDK native initialized!!!');
      return true;
    } catch (error) {
      console.log('Error code & message: ', error);
      throw false;
    }
  }

  async setGeneralData(profile: UserProfile): Promise<void> {
    const { pdv, pda } = environment.auth.connections;
    const pointOfSale = await this.identity().getConnectionFromBackendInfo(pdv);
    const pointOfAttention = await this.identity().getConnectionFromBackendInfo(pda);
    // Capacitor doesn't implement this call on the web and it rejects there, so the fixed name and
    // version are reported instead.
    const app = await App.getInfo().catch(() => ({ name: 'Kalvora', version: '0.0.0' }));
    // The first group is prefixed on a device and used as it is on the web. The second keeps its
    // names and goes to the device client alone.
    this.set(
      {
        ...this.setTypeConnectionProperties(pointOfSale, pointOfAttention),
        channel_type: Capacitor.getPlatform(),
        uuid: profile.user_id,
        app_name: app.name,
        app_version: app.version,
        country: environment.country,
      },
      { AppName: withUnderscore(app.name), orvane_nps_user_email: profile.email },
    );
  }

  setTypeConnectionProperties(
    pointOfSale: Partial<PointOfSaleAccount>,
    pointOfAttention: Partial<PointOfSaleAccount>,
  ): { client_type?: string; account_number?: string } {
    // The order fixes the text: an account of both kinds gives 'PDA&PDV', never the reverse. With
    // neither connection the result is empty and both members are left out.
    const types = [pointOfAttention.connection && 'PDA', pointOfSale.connection && 'PDV'].filter(Boolean);
    if (types.length === 0) return {};
    // With both connections the number of the point of attention is taken.
    const account = pointOfAttention.connection ? pointOfAttention : pointOfSale;
    return {
      client_type: types.join('&'),
      account_number: `${environment.indicative.replace('+', '')}${account.kal_vora?.phone_number ?? ''}`,
    };
  }

  setScreenName(name: string): void {
    this.set({ screen_name: environment.native ? withUnderscore(name) : name });
    // Comes after the name is set, so that the script finds the new screen when it looks again.
    this.updatePageView();
  }

  setTransactionData(type?: string, result?: string, id?: string): void {
    this.setTransaction(type, result, id, 'BALANCE');
  }

  clearTransactionData(): void {
    // Writes undefined over all four members; leaving them out would keep the last sale's values
    // in the context.
    this.setTransaction();
  }

  /** Has the onsite script look at the page again. */
  updatePageView(): void {
    if (!environment.native) page.KAMPYLE_ONSITE_SDK?.updatePageView?.();
  }

  clear(): void {
    if (environment.native) void SurveyClient.stop({ clearData: true }).catch(() => undefined);
    else delete page.orvane;
  }

  private setTransaction(type?: string, result?: string, id?: string, method?: string): void {
    this.set({ transaction_type: type, transaction_result: result, transaction_id: id, payment_method: method });
  }

  /** Before the start and after `clear` a page has no context, and nothing is set. */
  private set(context: SurveyContext, deviceOnly: SurveyContext = {}): void {
    if (!environment.native) {
      // Merges: members not named in this call keep their values, so a change of screen leaves
      // user and transaction alone.
      if (page.orvane) Object.assign(page.orvane.nps, context);
      return;
    }
    // `screen_name` goes out as `orvane_nps_screen_name`. An undefined value becomes null, so that
    // the name still reaches the client and can replace an earlier value.
    const named = Object.entries(context).map(([name, value]) => [`orvane_nps_${name}`, value ?? null]);
    const parameters = { ...Object.fromEntries(named), ...deviceOnly } as Record<string, string | null>;
    void SurveyClient.setCustomParameters({ parameters }).catch(() => undefined);
  }
}
