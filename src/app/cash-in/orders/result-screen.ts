import { FormObject, WrappedValue } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';
import { formatMoney } from '@core/format/money';
import { resultOf } from '@core/http/response-envelope';
import { UserProfile } from '@core/ports/user-profile';
import { TicketRow } from '@kit/result/result.component';
import { CashinConfirmData, CashinPaymentData, CashinSubmitOrderResult } from './cashin-records';

const SETTLE_MS = 400;

/** What the confirmation hands to the screen that says how the payment ended. */
export interface CashinResponse {
  paymentData?: CashinPaymentData;
  confirmData?: CashinConfirmData;
  success?: CashinSubmitOrderResult;
  error?: unknown;
}

/** What a refused payment says, as JSON in the message of its result. */
export interface CashinFailureMessage {
  message?: string;
  description?: string;
}

/** No rows unless the value is there. */
export const given = (value: unknown, row: TicketRow): TicketRow[] => (value ? [row] : []);

export const shown = (form: FormObject | undefined, value: unknown, row: TicketRow = {}): TicketRow[] =>
  form?.show && value ? [{ label: form.label, value: String(value), ...row }] : [];

/** For reports: the currency stands directly before the amount, as it came. */
export const inCurrency =
  (currency = '') =>
  (amount: unknown): string =>
    currency + String(amount ?? '');

/** The same for display. The backend writes some amounts plainly, and money has two decimals everywhere. */
export const priceIn =
  ({ display_currency, decimals_separator, thousand_separator }: MappedModule['formatting']) =>
  (amount: unknown): string => {
    // In a number the point is the decimal point. In a text, whatever separators it has, one or two last digits are
    // the decimals.
    const text = typeof amount === 'number' ? amount.toFixed(2) : String(amount ?? '');
    const [, whole, fraction = ''] = /^(\d+|\d{1,3}(?:[.,]\d{3})+)(?:[.,](\d{1,2}))?$/.exec(text) ?? [];
    const figure =
      whole &&
      formatMoney(`${whole.replace(/\D/g, '')}.${fraction}`, {
        decimals: 2,
        decimalSeparator: decimals_separator?.value,
        thousandSeparator: thousand_separator?.value,
      });
    return (display_currency?.value ?? '') + (figure || text);
  };

/** The second half of a double tap must not pay what has just come into sight, nor close its receipt. */
export async function settled<T>(content: Promise<T>): Promise<T> {
  const [loaded] = await Promise.all([content, new Promise((resolve) => setTimeout(resolve, SETTLE_MS))]);
  return loaded;
}

export const amountOf = (value: WrappedValue<unknown> | undefined): number => Number(value?.value);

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
export function failureMessage(error: unknown): CashinFailureMessage {
  try {
    const message: unknown = JSON.parse(resultOf(error)?.result_message?.formattedValue ?? '');
    return message && typeof message === 'object' ? message : {};
  } catch {
    return {};
  }
}

/** What a receipt says that was opened by its address: nobody may take it for a payment. */
export const NO_PAYMENT = 'No hay ningún pago que mostrar';
