import { ActivationOrder, writeParameters } from '@journey/activation-order';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { buildCustomer } from '../identity/customer/customer-record';

/** What the backend takes for a part of the address that nobody gave. */
const BLANK = ' ';

export interface WalletForm extends Pick<FormSubmitEvent, 'dataForm' | 'fields'> {
  country: string;
  /** The names whose field holds the second one too. */
  joined?: readonly string[];
}

/**
 * The order of the line's activation with what the wallet's form asked. The form corrects what the customer's record
 * has, and adds nothing to it but an e-mail and the address.
 */
export function withWalletCustomer(
  order: ActivationOrder,
  { country, joined, ...form }: WalletForm,
  msisdn: string | undefined,
): ActivationOrder {
  const known = { email: '', ...order.customer };
  const { address, email, ...customer } = buildCustomer(known, form, country, joined);
  const { zipcode, state, city, street, neighborhood } = address as Record<string, string | undefined>;
  const result = structuredClone(order);
  result.customer = {
    ...customer,
    ...((email || Object.hasOwn(order.customer, 'email')) && { email }),
    address: {
      zipcode: zipcode || '',
      state,
      city,
      street: street || BLANK,
      neighborhood: neighborhood || BLANK,
      country,
      address_remarks: BLANK,
    },
  };
  if (result.activation[0]?.resources.length) writeParameters(result, [{ name: 'msisdn', value: msisdn }]);
  return result;
}
