/*
 * Holds the backend side of a reversal: the three documents with its texts, the request itself and
 * the analytics event for each stage. The view objects map document keys to the names the pages
 * use, and each getter pairs one of them with its endpoint. The request takes the raw values of a
 * sale, while the event takes the formatted ones. Nothing is kept between calls, so the order in
 * which the methods are called doesn't matter here.
 */
import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { WrappedValue } from '@core/config/configuration-document';
import { action, characteristic, formObject, formatting } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { ReportTransaction } from '../../report-transaction';

/** What came back of a sale, and what didn't. */
export interface ReverseTransactionResult {
  /**
   * Each field may be absent, so the pages read them with optional access. Those typed as numbers
   * still need a currency put to them before they are shown.
   */
  id?: WrappedValue;
  phone?: WrappedValue;
  product?: WrappedValue;
  date?: WrappedValue;
  initial_amount?: WrappedValue<number>;
  reversed_amount?: WrappedValue<number>;
  not_recovery_amount?: WrappedValue<number>;
}

/**
 * The name on the left is what the page uses, the string on the right is the key in the document.
 * A renamed key in the document needs a change here alone. The mask is read from a characteristic
 * of the same customer_msisdn object that is also listed under forms.
 */
const detailView = {
  forms: {
    cardTitle: formObject('card_title'),
    productLabel: formObject('product_label'),
    productName: formObject('product_name'),
    productDescription: formObject('product_description'),
    customerMsisdn: formObject('customer_msisdn'),
    amount: formObject('amount'),
    warningMessage: formObject('warning_message'),
  },
  actions: { reverse: action('reverse'), cancel: action('cancel') },
  mask: characteristic(formObject('customer_msisdn'), 'mask'),
};

/**
 * Besides its texts this one brings displayCurrency, which the success page needs both for its
 * amounts and for its event.
 */
const successView = {
  forms: {
    confirm: formObject('confirm'),
    confirmMessage: formObject('confirm_message'),
    confirmMessageDescription: formObject('confirm_message_description'),
    phone: formObject('phone'),
    product: formObject('product'),
    date: formObject('date'),
    reversionId: formObject('reversion_id'),
    initialAmount: formObject('initial_amount'),
    amountNotRecovered: formObject('amount_not_recovered'),
    /** The document's own spelling. */
    amountReversed: formObject('amoun_reversed'),
  },
  actions: { back: action('back') },
  displayCurrency: formatting('display_currency'),
};

/**
 * Has no currency, unlike the success view: the failed page shows the amount as the sale already
 * has it formatted.
 */
const failedView = {
  forms: {
    error: formObject('error'),
    errorMessage: formObject('error_message'),
    errorMessageDescription: formObject('error_message_description'),
    phone: formObject('phone'),
    product: formObject('product'),
    date: formObject('date'),
    amount: formObject('amount'),
  },
  actions: { back: action('back') },
};

const { reports: endpoints } = environment.endpoints;

/** Takes a sale back. */
@Injectable({ providedIn: 'root' })
export class ReverseTransactionService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);

  /**
   * Passes no options, unlike the two below, so errors of this document get the default treatment
   * of view.
   */
  readonly getConfigDetail = () => this.documentsService.view(endpoints.getReverseTransactionDetailConfig, detailView);
  // The results can do without their texts: an error over them would be taken for the reversal's.
  readonly getConfigSuccess = () =>
    this.documentsService.view(endpoints.getReverseTransactionSuccessConfig, successView, { showToast: false });
  readonly getConfigFailed = () =>
    this.documentsService.view(endpoints.getReverseTransactionFailedConfig, failedView, { showToast: false });

  /** The backend routes it by the kind of product. */
  postReverse({ id, type, additional_data }: ReportTransaction, productType: string | undefined) {
    // The value side holds the raw data for the backend; texts such as a formatted amount belong
    // to formattedValue and must not end up in the request.
    const { amount, customer_msisdn } = additional_data?.value ?? {};
    // Each call makes a new request_id, so calling this twice for one sale sends two requests with
    // different ids, not a repetition of the first.
    const request = {
      amount: amount?.value,
      customer_msisdn: customer_msisdn?.value,
      transaction_id: id?.value,
      transaction_type: type?.value,
      request_id: crypto.randomUUID(),
    };
    // Without a product type, or with an empty one, the x-function header is left out altogether.
    // The toast is off because the result pages tell how it ended.
    return this.httpService.post<{ data?: ReverseTransactionResult }>(endpoints.postTransactionReverse, request, {
      options: { headers: productType ? { 'x-function': productType } : {} },
      showToast: false,
    });
  }

  /** What the event doesn't say otherwise is told of the sale. */
  track(event: string, { id, type, subtype, additional_data }: ReportTransaction, more: Record<string, unknown> = {}) {
    const { amount, currency, customer_msisdn, product_id } = additional_data?.formattedValue ?? {};
    // The spread comes last so that more overrides the sale: an amount passed by the success page
    // replaces the one read above. Not awaited, so the caller goes on at once.
    void this.analyticsService.track(event, {
      journey: 'refund',
      amount: amount?.formattedValue,
      product_name: subtype?.formattedValue,
      product_id: product_id?.formattedValue,
      product_variant: subtype?.formattedValue,
      product_category: subtype?.formattedValue,
      currency: currency?.formattedValue,
      product_price: amount?.formattedValue,
      order_id: id?.formattedValue,
      msisdn: customer_msisdn?.formattedValue,
      order_type: type?.formattedValue,
      ...more,
    });
  }
}
