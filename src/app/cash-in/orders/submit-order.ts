import { HttpErrorResponse } from '@angular/common/http';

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

const PATIENCE_MS = 60000;
/** Answers of a gateway that gave up waiting. */
const timedOut = [408, 504];

function isRefusal(error: unknown): boolean {
  if (!(error instanceof HttpErrorResponse) || timedOut.includes(error.status)) return false;
  return !!resultOf(error) || (error.status >= 400 && error.status < 500);
}

/** Submits an order once and says how that ended. Never rejects. */
export async function submitOrder(service: CashinService, paymentData: CashinPaymentData): Promise<Submission> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const impatience = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('No answer')), PATIENCE_MS);
  });
  try {
    return { outcome: 'done', success: await Promise.race([service.setPaymentOrder(paymentData), impatience]) };
  } catch (error) {
    return { outcome: isRefusal(error) ? 'failed' : 'unknown', error };
  } finally {
    clearTimeout(timer);
  }
}
