import { ActivationOrder, CustomerRecord, writeParameters } from '@journey/activation-order';
import { FormSubmitEvent } from '@kit/form/form-submission';

/** What the backend takes for a part of the address that nobody gave. */
const BLANK = ' ';

/**
 * Writes what the wallet's form asked into the order of the line's activation. The form corrects what the customer's
 * record has and adds nothing to it but the address.
 */
export function writeWalletCustomer(
  order: ActivationOrder,
  dataForm: FormSubmitEvent['dataForm'],
  country: string,
  msisdn: string | undefined,
): void {
  const { customer } = order;
  const { zipcode, neighborhood } = customer.address ?? {};
  const { state, city, street } = dataForm as Record<string, string | undefined>;
  const corrected = Object.keys(customer).map((key) => [
    key,
    Object.hasOwn(dataForm, key) ? dataForm[key] : customer[key],
  ]);
  order.customer = {
    ...(Object.fromEntries(corrected) as CustomerRecord),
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
  if (order.activation[0]?.resources.length) writeParameters(order, [{ name: 'msisdn', value: msisdn }]);
}
