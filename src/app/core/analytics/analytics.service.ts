/*
 * Sends events, screen views and user data to Mixpanel and Firebase. An event first loses any
 * document number, then the global properties are gathered from session, device and network and
 * registered with Mixpanel, and at last both services get it without being waited for. The mutable
 * public fields are context that callers set beforehand: `currentPropertiesActivation` turns them
 * into event properties, and `getGlobalProperties` reads the page and variant among them. Work
 * runs inside `quietly`, which swallows what it awaits, while `send` swallows the failures of
 * calls nobody awaits.
 */
import { Injectable, inject } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Network } from '@capacitor/network';

import { UtilsService } from '../config/utils.service';
import { ActivationFlowType, NetworkConnectionType, PlatformName } from '../constants/constants';
import { DeviceUtilsService } from '../device/device-utils.service';
import { FirebaseAnalytics, Mixpanel, Telephony } from '../device/plugins';
import { environment } from '../environment/environment';
import { injectLate } from '../late';
import { Identity, RunningJourney } from '../ports/ports';
import { PointOfSaleAccount, UserProfile } from '../ports/user-profile';
import { TransactionTitle, flowReports } from './running-flow';

export type EventProperties = Record<string, unknown>;
type SuperProperties = Record<string, unknown>;

/**
 * Zero and false are kept; undefined, null and empty text go. `{ a: 0, b: '' }` becomes `{ a: 0
 * }`.
 */
const withoutAbsent = (record: EventProperties): EventProperties =>
  Object.fromEntries(
    Object.entries(record).filter(([, value]) => value !== undefined && value !== null && value !== ''),
  );

/** Customers' document numbers are nobody's business outside. Some events name the country here, which may go. */
const withoutDocument = (properties: EventProperties): EventProperties =>
  /\d/.test(String(properties['national_id'] ?? '')) ? { ...properties, national_id: '' } : properties;

/** Feeds product and app analytics. No failure here ever reaches a caller. */
@Injectable({ providedIn: 'root' })
export class AnalyticsService {
  currentPoaSalesType = '';
  variantAoB = '';
  /** The journey of the last event. */
  currentjourney = '';
  promotionsList: unknown[] = [];
  /**
   * A side effect of `currentPropertiesActivation`: read it after that call, or it still holds the
   * title of the flow before.
   */
  tittleTransaction: TransactionTitle = TransactionTitle.newActivation;
  portabilityInfo: { operator_name?: string; customer_msisdn?: string } = {};
  /**
   * While set, the `changeRecoverySim` flow reports no validation process of its own; one passed
   * as an argument is still reported.
   */
  saveValidationProcess = false;
  initialized = false;
  /**
   * Goes out as `page_name` with every set of global properties until the next screen replaces it.
   */
  namePage = '';
  planType?: string;
  productCategory?: string;
  nationalitySelect?: string;
  defaultNationality?: string;
  typeDocumentSelect?: string;
  msisdnClient?: string;
  currentProductLabel?: string;

  private readonly utilsService = inject(UtilsService);
  private readonly deviceUtilsService = inject(DeviceUtilsService);
  private readonly identity = injectLate(Identity);
  private readonly runningJourney = injectLate(RunningJourney);

  async initialize(): Promise<void> {
    if (environment.native || this.initialized) return;
    await this.quietly(async () => {
      const { key, server } = environment.mixpanel;
      await Mixpanel.initialize({ token: key, serverURL: server });
      // Set after the start has succeeded, so a failed start leaves it false and a later call
      // tries again.
      this.initialized = true;
    });
  }

  async identify(userId: string): Promise<void> {
    await this.quietly(async () => {
      // The id goes first because Mixpanel attaches profile properties to the user identified at
      // that time.
      this.send(Mixpanel.identify({ distinctId: userId }));
      await Mixpanel.setProfile({ properties: await this.getGlobalProperties() });
      await FirebaseAnalytics.setUserId({ userId });
    });
  }

  /** Of a user whose session is over only `user` can still tell. It goes with this event alone. */
  async track(event: string, given: EventProperties = {}, user?: SuperProperties): Promise<void> {
    const properties = withoutDocument(given);
    const { journey } = properties;
    // Set outside `quietly`, so it changes even when the sending fails. An event without a text
    // journey empties it.
    this.currentjourney = typeof journey === 'string' ? journey : '';
    await this.quietly(async () => {
      // Gathering comes before both sends: if it fails, neither service gets the event. With
      // `user` given nothing is gathered or registered, so the super properties held by Mixpanel
      // stay as they were.
      const superProperties = user ?? (await this.registerSuperProperties());
      // Registered super properties are added by Mixpanel itself, so here only those of `user` are
      // spread in. On a shared name the event's own value wins here, while in the Firebase call
      // below the global one wins.
      this.send(Mixpanel.track({ event, properties: { ...user, ...properties } }));
      this.send(
        FirebaseAnalytics.logEvent({
          name: this.getTrackNameSnakeCase(event),
          params: { ...properties, ...superProperties },
        }),
      );
    });
  }

  async pageOrScreen(screenName: string): Promise<void> {
    // Must be set before the global properties are gathered, or the view would be reported with
    // the `page_name` of the previous screen.
    this.namePage = screenName;
    await this.quietly(async () => {
      await this.registerSuperProperties();
      // Needs no properties, as the super properties registered on the line before already carry
      // the page, user and device.
      this.send(Mixpanel.track({ event: `Viewed ${screenName}`, properties: {} }));
      this.send(FirebaseAnalytics.setCurrentScreen({ screenName, screenClassOverride: screenName }));
    });
  }

  async reset(): Promise<void> {
    // Two separate `quietly` calls, so that a failure in Mixpanel does not keep Firebase from
    // being reset.
    await this.quietly(() => Mixpanel.reset());
    await this.quietly(() => FirebaseAnalytics.resetAnalyticsData());
  }

  /** The activation part of activation events; also sets the title of the running transaction. */
  currentPropertiesActivation(withPromotions = true, validationProcess?: string): EventProperties {
    // Read anew on each call, so the result belongs to the flow running now. An empty flow counts
    // as a new activation.
    const running = this.runningJourney();
    const flow = running.currentFlow || ActivationFlowType.newActivation;
    const report = flowReports[flow];
    // A flow without a report leaves the earlier title in place, and its journey is reported as
    // empty text.
    if (report) this.tittleTransaction = report.title;
    // The default gives way to a non-empty argument. For the flow 'device registration' the result
    // is 'device registration' without an argument, and 'x' when 'x' is passed.
    const defaultProcess =
      flow === ActivationFlowType.changeRecoverySim && this.saveValidationProcess ? '' : report?.validationProcess;
    return {
      journey: report?.journey ?? '',
      plan_type: this.planType ?? '',
      product_category: this.productCategory,
      nationality: running.nationality ? this.nationalitySelect : this.defaultNationality,
      nationality_id_type: this.typeDocumentSelect,
      ...(withPromotions && { promotions: this.promotionsList }),
      donor_telco: this.portabilityInfo.operator_name,
      donor_msisdn: this.portabilityInfo.customer_msisdn,
      validation_process: validationProcess || defaultProcess || '',
      msisdn: this.utilsService.formatPhoneNumberWithIndicative(this.msisdnClient),
    };
  }

  /** Forgets the customer of the last activation. */
  clearActivationInfo(): void {
    this.typeDocumentSelect = undefined;
    this.msisdnClient = undefined;
    // Replaced rather than emptied: property sets built earlier hold this same array and would
    // lose their promotions if it were cleared in place.
    this.promotionsList = [];
    this.portabilityInfo = {};
    this.saveValidationProcess = false;
  }

  async getGlobalProperties(): Promise<SuperProperties> {
    // The profile is asked for only with a session. Without one the profile is empty: `role`
    // becomes 'NOT SET', and entries such as `email` and `poa_code` drop out at the end.
    const signedIn = await this.identity().isAuthenticated();
    const profile: Partial<UserProfile> = signedIn ? await this.identity().getProfile() : {};
    const metadata = profile.user_metadata;
    // Takes the first account of that connection. The result is undefined when there is no
    // profile, no account list or no match.
    const accountOf = (connection: string) =>
      metadata?.backend_info?.find((account) => account.connection === connection)?.kal_vora;
    const pointOfSale = accountOf(environment.auth.connections.pdv);
    const pointOfAttention = accountOf(environment.auth.connections.pda);
    const format = (phone?: string) => this.utilsService.formatPhoneNumberWithIndicative(phone);
    return withoutAbsent({
      authentication_method: 'otp',
      authentication_provider: 'vevezu',
      authentication_type: 'newSession',
      business_category: 'Mobile',
      role: metadata?.user_type?.toUpperCase() || 'NOT SET',
      seller_name: format(profile.name),
      poa_code: pointOfAttention?.id_seller,
      pos_code: pointOfSale?.id_seller,
      poa_msisdn: this.accountNumber(pointOfAttention),
      pos_msisdn: this.accountNumber(pointOfSale),
      poa_sales_type: pointOfAttention?.type,
      poa_category: pointOfAttention?.channel,
      page_name: this.namePage,
      variation_id: this.variantAoB,
      phone: format(profile.phone_number),
      email: profile.email,
      version: environment.version,
      segment_source_name: this.getSourceName(),
      ...(await this.getNetworkProperties()),
    });
  }

  async getNetworkProperties(): Promise<SuperProperties> {
    // Neither answer depends on the other, so both are asked for at once; if either fails, the
    // whole call fails.
    const [connection_type, device] = await Promise.all([
      this.getNetworkStatus(),
      this.deviceUtilsService.getDeviceInfo(),
    ]);
    const common = { connection_type, device_brand: device.manufacturer, device_model: device.model };
    // Carrier and signal details come from the `Telephony` plugin, which is called in the native
    // app alone.
    if (!environment.native) return common;
    const info = await Telephony.getInfo();
    const network = await Telephony.getNetworkType({ withBasicPermission: true });
    return {
      ...common,
      network_carrier: info.simOperatorName,
      network_state: info.dataState,
      network_type: network.type,
      network_strength: info.signalStrengthLevel,
    };
  }

  async getNetworkStatus(): Promise<string | undefined> {
    const { connected, connectionType } = await Network.getStatus();
    // Without a connection the reported type is not looked at.
    return connected ? NetworkConnectionType[connectionType] : NetworkConnectionType.none;
  }

  getSourceName(): string {
    const { sourceNameWeb, sourceNameAndroid } = environment.mixpanel;
    // Every platform other than web counts as Android here.
    return Capacitor.getPlatform() === PlatformName.web ? sourceNameWeb : sourceNameAndroid;
  }

  getTrackNameSnakeCase(event: string): string {
    // Firebase admits letters, digits and underscores in event names, hence no spaces. A run of
    // spaces gives one underscore: 'SIM Change  Done' becomes 'sim_change_done'. Other characters
    // stay as they are.
    return event.replace(/\s+/g, '_').toLowerCase();
  }

  private async registerSuperProperties(): Promise<SuperProperties> {
    const properties = await this.getGlobalProperties();
    await Mixpanel.registerSuperProperties({ properties });
    // Handed back because Firebase has nothing registered here, so `track` adds them to each of
    // its events.
    return properties;
  }

  private accountNumber(block: PointOfSaleAccount['kal_vora']): string | undefined {
    // The segment number is preferred to the general one. With neither, the empty text is returned
    // as it is and `withoutAbsent` later removes it.
    const number = String(block?.phone_number_segment || block?.phone_number || '');
    const { indicative } = environment;
    // Gives the prefix without its plus, whether or not the number had it: with '+57', both
    // '+57300' and '300' become '57300'.
    return number && indicative.replace('+', '') + number.replace(indicative, '');
  }

  private send(sending: Promise<void>): void {
    // Since the promise is not awaited, the `try` of `quietly` can't see it fail; without this
    // handler it would be an unhandled rejection.
    sending.catch(() => undefined);
  }

  private async quietly(work: () => Promise<void>): Promise<void> {
    try {
      // The `await` is needed: returning the promise directly would let its rejection pass the
      // `catch` and reach the caller.
      await work();
    } catch {
      // Analytics never stand in the retailer's way.
    }
  }
}
