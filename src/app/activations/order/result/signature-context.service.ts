/*
 * Carries a running activation across the signing page in a browser, where the app starts anew on
 * return and its services have lost their state. Before leaving, values are gathered from the
 * journey, offer, PIN and analytics services and written to storage as texts. Afterwards they are
 * read back into the same services, and the order's answer is returned once these are filled.
 * Saving has to finish before the page is left. Forgetting is a separate call, since restoring
 * leaves the stored values where they are.
 */
import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationFlowType } from '@core/constants/constants';
import { StorageKeys } from '@core/storage/storage-keys';
import { forgetSignature } from '@core/storage/signature-store';
import { StorageService } from '@core/storage/storage.service';
import { ActivationOrderResult } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { ConfirmRequestPinService } from '../../portability/confirm-request-pin.service';
import { PostpaidOfferService } from '../../resources/postpaid-offer/postpaid-offer.service';

/** What a browser forgets while it shows the signing page, and the success screen and its reports need afterwards. */
const names = [
  'viafirmaData',
  'viafirmaSim',
  'viafirmaWelcomePack',
  'viafirmaPostPaid',
  'viafirmaPromotion',
  'viafirmaTransactionType',
  'viafirmaCustomerMsisdn',
  'viafirmaNationality',
  'viafirmaCurrentFlowAllFlow',
  'viafirmaCurrentUserType',
  'viafirmaCurrentFlow',
  'viafirmaPlanType',
  'viafirmaProductCategory',
] as const;

/**
 * Requires a value for each name, so a name added to the list without one in saveDataInStorage
 * fails to compile. Reading works on a Partial of it and gets no such check.
 */
type SignatureContext = Record<(typeof names)[number], string>;

/**
 * Gives undefined for a missing or empty text without calling JSON.parse, which would throw on it.
 * A falsy parsed value becomes undefined too, so an object that was absent when saved comes back
 * as undefined.
 */
const parse = <T>(text?: string): T | undefined => (text && (JSON.parse(text) as T)) || undefined;

@Injectable({ providedIn: 'root' })
export class SignatureContextService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly confirmRequestPinService = inject(ConfirmRequestPinService);
  private readonly postpaidOfferService = inject(PostpaidOfferService);
  private readonly storageService = inject(StorageService);

  async saveDataInStorage(result?: ActivationOrderResult): Promise<void> {
    const { transactionType, nationality, currentFlow, currentFlowAllFlow, currentUserType } =
      this.activationPortabilityService;
    const context: SignatureContext = {
      viafirmaData: JSON.stringify(result ?? ''),
      viafirmaSim: this.activationsService.sim ?? '',
      viafirmaWelcomePack: JSON.stringify(this.activationsService.welcomePack ?? ''),
      viafirmaPostPaid: JSON.stringify(this.postpaidOfferService.offerSelect ?? ''),
      viafirmaPromotion: JSON.stringify(this.postpaidOfferService.promotionSelect ?? ''),
      viafirmaTransactionType: transactionType ?? '',
      viafirmaCustomerMsisdn: this.confirmRequestPinService.dataPostConfirmRequestPin?.customer_msisdn ?? '',
      viafirmaNationality: nationality ?? '',
      viafirmaCurrentFlowAllFlow: currentFlowAllFlow ?? '',
      viafirmaCurrentUserType: currentUserType,
      viafirmaCurrentFlow: currentFlow ?? '',
      viafirmaPlanType: this.analyticsService.planType ?? '',
      viafirmaProductCategory: this.analyticsService.productCategory ?? '',
    };
    // One write follows another, and the promise settles only after the last. A write that fails
    // ends the loop and leaves the later names unwritten.
    for (const name of names) await this.storageService.set({ key: StorageKeys[name], value: context[name] });
  }

  /** Puts everything back and gives the order's answer. */
  async getDataFromStorage(): Promise<ActivationOrderResult | undefined> {
    const context: Partial<SignatureContext> = {};
    for (const name of names) {
      context[name] = (await this.storageService.get({ key: StorageKeys[name] })).value ?? undefined;
    }
    const engine = this.activationPortabilityService;
    this.activationsService.sim = context.viafirmaSim;
    this.activationsService.welcomePack = parse(context.viafirmaWelcomePack);
    this.postpaidOfferService.offerSelect = parse(context.viafirmaPostPaid);
    this.postpaidOfferService.promotionSelect = parse(context.viafirmaPromotion);
    // Replaces the whole record: of the PIN step's data only this number was stored.
    this.confirmRequestPinService.dataPostConfirmRequestPin = { customer_msisdn: context.viafirmaCustomerMsisdn };
    engine.transactionType = context.viafirmaTransactionType;
    engine.nationality = context.viafirmaNationality;
    engine.currentFlowAllFlow = context.viafirmaCurrentFlowAllFlow;
    // With nothing stored, the service keeps the user type it already has.
    engine.currentUserType = context.viafirmaCurrentUserType ?? engine.currentUserType;
    // An absent flow was stored as an empty text, so it is turned back into undefined before the
    // cast.
    engine.currentFlow = (context.viafirmaCurrentFlow || undefined) as ActivationFlowType | undefined;
    this.analyticsService.planType = context.viafirmaPlanType;
    this.analyticsService.productCategory = context.viafirmaProductCategory;
    return parse(context.viafirmaData);
  }

  /** The customer's identity stays in the browser no longer than it is needed. */
  async forget(): Promise<void> {
    await forgetSignature(this.storageService);
  }
}
