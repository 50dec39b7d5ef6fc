import { PaymentMethodType } from '@core/constants/constants';
import { inTime } from '@core/http/no-answer';
import { resultOf } from '@core/http/response-envelope';
import { CashinPaymentData, CashinSubmitOrderResult } from './cashin-records';
import { CashinService } from './cashin.service';

export type Submission =
  | { outcome: 'done'; success: CashinSubmitOrderResult | undefined }
  /** `unknown`: nobody can tell whether the money moved, so this order is never submitted again. */
  | { outcome: 'failed' | 'unknown'; error: unknown };

/** What the retailer reads then. */
export const unansweredTexts = {
  heading: 'Tu pago está por confirmarse',
  message: 'No recibimos respuesta a tiempo. Revisa tu saldo y tus transacciones antes de pagar otra vez.',
};

/** Submits an order once and says how that ended. Never rejects. */
export async function submitOrder(service: CashinService, paymentData: CashinPaymentData): Promise<Submission> {
  try {
    const success = await inTime(service.setPaymentOrder(paymentData));
    // A receipt without figures proves nothing. That of a deposit shows what the retailer declared.
    const isProof = paymentData.paymentMethod === PaymentMethodType.bankDeposit || Object.keys(success ?? {}).length;
    return isProof ? { outcome: 'done', success } : { outcome: 'unknown', error: undefined };
  } catch (error) {
    // Whatever isn't the backend's own refusal may have been booked.
    return { outcome: resultOf(error) ? 'failed' : 'unknown', error };
  }
}
