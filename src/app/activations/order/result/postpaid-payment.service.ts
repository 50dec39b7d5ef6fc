/*
 * Takes a line from the reports and the backend's answer about its payment, and opens the success,
 * processing or failed screen. A configured list translates the answer's code into one of these
 * outcomes. Before a screen opens, the flow's characteristics are written into shared services,
 * because the line was not ordered in the current flow. Success and processing get a result
 * rebuilt in the shape of an order's answer, whereas a failure leaves its facts in the shared
 * order.
 */
import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { KeyValue, WrappedValue } from '@core/config/configuration-document';
import { dataObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { ActivationOrderResult } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { FlowStarterService } from '@journey/flow-starter.service';
import { BalanceService } from '@session/balance/balance.service';
import { ActivationResultsService } from './activation-results.service';

/** The backend's answer to whether a reported postpaid line has been paid. */
export interface PostpaidPaymentStatus {
  /**
   * Every level may be missing. Without a message_code the answer is refused, while the other
   * members may be absent.
   */
  data?: {
    orderPaymentStatusResponse?: {
      order_detail?: { message_code?: string | number; transaction_id?: string; phone_number?: string };
    };
  };
}

/** The transaction as the reports list it. */
export interface ReportedLine {
  additional_data?: {
    formattedValue?: { order_date?: WrappedValue; dui?: WrappedValue; billing_account?: WrappedValue };
  };
}

interface PaymentOutcomes {
  /**
   * The key may be a number or a text and is compared as text. The message is used only for an
   * error.
   */
  response_status?: { key: string | number; value: 'success' | 'processing' | 'error'; message?: string }[];
  characteristics?: KeyValue[];
}

/**
 * Names the one data object that is read from the daily transactions document.
 */
const config = dataObject<PaymentOutcomes>('config_validate_postpaid_payment');

/** Ends a reported activation on the same screens as one that has just been ordered. */
@Injectable({ providedIn: 'root' })
export class PostpaidPaymentService {
  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationResultsService = inject(ActivationResultsService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly balanceService = inject(BalanceService);
  private readonly documentsService = inject(DocumentsService);
  private readonly flowStarterService = inject(FlowStarterService);
  private readonly utilsService = inject(UtilsService);

  /**
   * Rejects when the answer holds no code or when a step it waits for fails, so the caller has to
   * handle that.
   */
  async handleValidatePostpaidPayment(item: ReportedLine, answer: PostpaidPaymentStatus): Promise<void> {
    const detail = answer.data?.orderPaymentStatusResponse?.order_detail;
    // Stands before anything is written, so an answer without a code leaves the flow and the order
    // as they were.
    if (detail?.message_code === undefined) throw new Error('The answer says nothing of the payment');
    const { getDailyTransactionsConfig } = environment.endpoints.reports;
    // The result may be missing; the steps below then find no outcome and open no screen.
    const outcomes = await this.documentsService.view(getDailyTransactionsConfig, config, { showToast: false });
    const line = item.additional_data?.formattedValue;
    // Has to come before any screen opens, as these values reach the screens through shared
    // services and not as arguments.
    this.beginJourney(outcomes?.characteristics);

    // Both sides are turned into text, so a configured 200 matches an answered "200". If a code is
    // listed twice, the first entry counts.
    const outcome = outcomes?.response_status?.find(({ key }) => String(key) === String(detail.message_code));
    if (outcome?.value === 'error') {
      // showFailed gets only the message and the raw answer, so the customer's document and the
      // date are put into the shared order first. A missing date becomes an empty text; a missing
      // document overwrites the old one with undefined, so no earlier customer's number is left.
      const { customer, order } = this.activationsService.dataConfirmActivation;
      customer.identification = line?.dui?.formattedValue;
      order.date = line?.order_date?.formattedValue ?? '';
      return this.activationResultsService.showFailed({ errorMessage: outcome.message, errorJSON: answer });
    }
    const { transaction_id, phone_number } = detail;
    // Built by hand in the nesting that the result pages read. The processing page, for instance,
    // looks for the account under order.attributes.billing_account.formattedValue. The phone
    // number is the one entry that carries a plain value beside the formatted one.
    const result: ActivationOrderResult = {
      transaction_date: { formattedValue: line?.order_date?.formattedValue },
      customer: { attributes: { identification: { formattedValue: line?.dui?.formattedValue } } },
      order: {
        attributes: {
          reference_number: { formattedValue: transaction_id },
          billing_account: { formattedValue: line?.billing_account?.formattedValue },
        },
      },
      activation: {
        attributes: {
          resources: {
            attributes: {
              parameters: { attributes: { msisdn: { value: phone_number, formattedValue: phone_number } } },
            },
          },
        },
      },
    };
    // Not awaited, so a slow balance doesn't delay the screen. An error has returned by now, so
    // the balance is renewed for the other codes only, unlisted ones included.
    void this.balanceService.renewBalance();
    // At most one of these two conditions holds. A code that isn't listed meets neither, and the
    // method ends without a screen.
    if (outcome?.value === 'success') await this.activationResultsService.showSuccess(result);
    if (outcome?.value === 'processing') await this.activationResultsService.showProcessing(result);
  }

  /**
   * Clears first and sets afterwards, so that the clearing can't take away the new values. Each
   * member is assigned whatever the lookup gives, instead of only when a key is present, so a
   * value from an earlier flow isn't kept.
   */
  private beginJourney(characteristics?: KeyValue[]): void {
    const characteristic = (key: string) => this.utilsService.findParam(characteristics, key);
    this.flowStarterService.clear();
    this.activationPortabilityService.currentFlowAllFlow = characteristic('currentFlowAllFlow');
    this.activationPortabilityService.transactionType = characteristic('typeTransaction');
    this.activationPortabilityService.journey = characteristic('journey');
    this.activationPortabilityService.offerType = characteristic('offerType');
    this.analyticsService.planType = characteristic('planType');
    this.analyticsService.productCategory = characteristic('product_category');
  }
}
