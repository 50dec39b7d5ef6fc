import { PaymentMethodType } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { ResponseResult } from '@core/http/response-envelope';
import { UserProfile } from '@core/ports/user-profile';
import { CashinConfirmData, CashinPaymentData, CashinSubmitOrderResult } from './cashin-records';

/** What the confirmation hands to the screen that says how the payment ended. */
export interface CashinResponse {
  paymentData?: CashinPaymentData;
  confirmData?: CashinConfirmData;
  success?: CashinSubmitOrderResult;
  /** Of a refusal. */
  result?: ResponseResult;
}

/** What a refused payment says, as JSON in the message of its result. */
export interface CashinFailureMessage {
  message?: string;
  description?: string;
}

/** The whole number that a text begins with. The parts of a deposit count from 1 on these screens. */
export function toTransformNumber(value: string | null | undefined): number | undefined {
  const whole = parseInt(value ?? '', 10);
  return Number.isNaN(whole) ? undefined : whole;
}

export function sellerId(profile: UserProfile | undefined): string | undefined {
  const accounts = profile?.user_metadata?.backend_info;
  const id = accounts?.find(({ connection }) => connection === environment.auth.connections.pdv)?.kal_vora?.id_seller;
  return id === undefined ? undefined : String(id);
}

/** Empty when the backend said nothing, or not in this form. */
export function failureMessage(refusal: ResponseResult | undefined): CashinFailureMessage {
  try {
    const message: unknown = JSON.parse(refusal?.result_message?.formattedValue ?? '');
    return message && typeof message === 'object' ? message : {};
  } catch {
    return {};
  }
}

const mayBeDone = (what: string, advice: string) => ({
  heading: `Tu ${what} está por confirmarse`,
  message: `No recibimos respuesta a tiempo. Revisa ${advice}.`,
});
const payment = mayBeDone('pago', 'tu saldo y tus transacciones antes de pagar otra vez');
const ofMethod: Record<string, typeof payment> = {
  [PaymentMethodType.Loan]: mayBeDone('préstamo', 'tu saldo y tus créditos antes de pedir otro'),
  [PaymentMethodType.bankDeposit]: mayBeDone('depósito', 'tus transacciones antes de enviar el comprobante otra vez'),
};

/** What the retailer reads when nobody knows how it ended. */
export const unansweredTexts = (paymentMethod = '') => ofMethod[paymentMethod] ?? payment;

/** What a receipt says that was opened by its address: nobody may take it for a payment. */
export const NO_PAYMENT = 'No hay ningún pago que mostrar';
