/*
 * Turns the answer to an activation order, with the customer options and the nationality, into the
 * texts that a result screen shows. Each part of the answer is read through optional chaining, so
 * a missing answer leads to an empty text or undefined instead of an error. Texts whose look
 * depends on a form object go through the shared masking and identification helpers.
 */
import { FormObject } from '@core/config/configuration-document';
import { ActivationOrderResult, activatedNumber } from '@journey/activation-order';
import { CustomerOptions, documentTypeName, identificationText, maskedText } from '@journey/summary-texts';

/** What an order's answer says, as the result screens write it. */
export class ResultTexts {
  constructor(
    private readonly result: ActivationOrderResult | undefined,
    private readonly options: CustomerOptions | undefined,
    private readonly nationality: string | undefined,
  ) {}

  /**
   * Joins the fields in the order given. A field that the answer lacks counts as empty, and trim
   * takes off the blanks that it leaves at either end.
   */
  customer(...fields: string[]): string {
    const attributes = this.result?.customer?.attributes;
    return fields
      .map((field) => attributes?.[field]?.formattedValue ?? '')
      .join(' ')
      .trim();
  }

  phone(object: FormObject | undefined): string {
    return maskedText(object, activatedNumber(this.result)?.value);
  }

  documentType(): string {
    return documentTypeName(this.options, this.nationality, this.customer('identification_type'));
  }

  identification(object: FormObject | undefined): string {
    return identificationText(object, this.customer('identification'));
  }

  billingAccount(object: FormObject | undefined): string {
    return maskedText(object, this.result?.order?.attributes?.billing_account?.formattedValue);
  }

  get orderId(): string | undefined {
    return this.result?.order?.attributes?.reference_number?.formattedValue;
  }

  get transactionId(): string | undefined {
    return this.result?.transaction_id?.formattedValue;
  }

  get date(): string | undefined {
    return this.result?.transaction_date?.formattedValue;
  }
}
