import { Injectable, inject } from '@angular/core';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { ActivationOrderResult, CustomerRecord, activatedNumber, parameterOf } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { CouponResponse, PostpaidOffer } from '@journey/journey-record';
import { dateText } from '@journey/summary-texts';
import { OtpService } from '../identity/otp/otp.service';
import { PrevalidationCustomerIdentityService } from '../identity/prevalidation/prevalidation-customer-identity.service';
import { ConfirmRequestPinService } from '../portability/confirm-request-pin.service';
import { CouponsService } from '../resources/coupons/coupons.service';
import { PostpaidOfferService } from '../resources/postpaid-offer/postpaid-offer.service';

/** What the steps of the running journey have found out, for its confirmation, its results and their reports. */
@Injectable({ providedIn: 'root' })
export class JourneyFactsService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly confirmRequestPinService = inject(ConfirmRequestPinService);
  private readonly couponsService = inject(CouponsService);
  private readonly otpService = inject(OtpService);
  private readonly postpaidOfferService = inject(PostpaidOfferService);
  private readonly prevalidationCustomerIdentityService = inject(PrevalidationCustomerIdentityService);

  get order() {
    return this.activationsService.dataConfirmActivation;
  }

  /** Who stands at the counter: as identified or, in journeys that don't ask again, as named before they went on. */
  get customer(): CustomerRecord {
    const { customer } = this.order;
    if (customer.identification) return customer;
    const { dataForm } = this.prevalidationCustomerIdentityService.dataPrevalidationCustomerIdentity;
    const { identification, identification_type, nationality } = dataForm as CustomerRecord;
    if (!identification) return customer;
    return {
      ...customer,
      identification,
      ...(identification_type && { identification_type }),
      ...(nationality && { nationality }),
    };
  }

  get dateFormats() {
    return this.activationsService.dateFormats;
  }

  get sim(): string | undefined {
    return this.activationsService.sim;
  }

  get welcomePack() {
    return this.activationsService.welcomePack;
  }

  get transactionType(): string | undefined {
    return this.activationPortabilityService.transactionType;
  }

  get plan(): PostpaidOffer | undefined {
    return this.postpaidOfferService.offerSelect;
  }

  get planPromotion() {
    return this.postpaidOfferService.promotionSelect;
  }

  get activationFee(): string | undefined {
    return this.postpaidOfferService.activationFeeAmount;
  }

  get coupon(): CouponResponse | undefined {
    return this.couponsService.getCurrentCouponsResponse()?.response.data;
  }

  /** The number that the customer brings from another operator. */
  get portedNumber(): string | undefined {
    return this.confirmRequestPinService.dataPostConfirmRequestPin?.customer_msisdn;
  }

  /** The number that the customer named before the journey went on. */
  get prevalidatedNumber(): string | undefined {
    return this.prevalidationCustomerIdentityService.dataPrevalidationCustomerIdentity.dataForm.phone_number;
  }

  /** Where the customer can be called: the number that was typed last, or else the one proved by a code. */
  get customerPhone(): string | undefined {
    return this.prevalidatedNumber || this.otpService.phoneOtp;
  }

  get newLine(): string {
    const { order } = this;
    const hasPin = order.activation[0].resources[0]?.parameters.some(({ name }) => name === 'pin');
    return String((hasPin ? parameterOf(order, 'pin') : this.prevalidatedNumber) ?? '');
  }

  get icc(): string {
    return String(parameterOf(this.order, 'icc') ?? '');
  }

  get imei(): string {
    return String(parameterOf(this.order, 'imei') ?? '');
  }

  /** A date of the customer, such as "dob", for a summary's row: read in the format in which it was written. */
  customerDate(object: FormObject | undefined, member: string): string {
    return dateText(object, this.customer[member] as string | undefined, this.dateFormats[member]);
  }

  /** Reports "Activation Succeeded", "SIM Change Failed" and the like, by the running flow's title. */
  report(outcome: string, properties: EventProperties): void {
    // Also works out the title.
    const journey = this.analyticsService.currentPropertiesActivation();
    void this.analyticsService.track(`${this.analyticsService.tittleTransaction} ${outcome}`, {
      ...journey,
      ...properties,
    });
  }

  /** The pack, or else the handset. */
  productProperties(): EventProperties {
    const { offer_device } = this.order.activation[0];
    return {
      product_id: this.welcomePack?.id || offer_device?.id,
      product_name: this.welcomePack?.name || offer_device?.name,
      product_variant: '',
      product_price: this.welcomePack?.price,
    };
  }

  resultProperties(result: ActivationOrderResult | undefined, currency: string | undefined): EventProperties {
    return {
      ...this.productProperties(),
      currency,
      ekyc_check: '',
      national_id: result?.customer?.attributes?.['identification']?.formattedValue,
      msisdn: activatedNumber(result)?.formattedValue,
      iccid: this.sim,
      order_id: result?.order?.attributes?.reference_number?.formattedValue,
      verification_method: '',
      manual_input: this.activationsService.manualInputOCR,
    };
  }
}
