/*
 * Pairs each entry of the confirmation's document with the matching fact of the journey, in the
 * order in which the rows are to appear. Helpers turn raw values into names, masked numbers,
 * shortened names and prices before shownRows decides which pairs become rows. Nothing is stored,
 * so the function can be called again whenever a fact has changed.
 */
import { TicketRow } from '@kit/result/result.component';
import { priceText } from '@kit/result/amounts';
import { shownRows } from '@kit/result/summary-rows';
import { documentTypeName, hiddenName, identificationText, maskedText, nationalityName } from '@journey/summary-texts';
import { JourneyFactsService } from '../journey-facts.service';
import { ActivationDetailConfig } from './activation-detail.service';

/** What the retailer checks with the customer. Rows without a value are left out. */
export function confirmationRows(
  { forms, dataObjects, displayCurrency, couponCurrency }: ActivationDetailConfig,
  facts: JourneyFactsService,
  email: string | undefined,
): TicketRow[] {
  const { customer } = facts;
  // The nationality is used twice, because the names of the document types are listed under each
  // nationality: 'national_id' becomes 'Cédula' only within 'NI'.
  const { nationality, identification_type, address } = customer;
  // The order matters beyond the display: the page takes the last money row as the total, so the
  // promotion has to follow the plan's price. Coupon and activation fee are prices as well, but
  // without isMoney they can never become the total.
  return shownRows([
    { object: forms.transactionType, value: facts.transactionType },
    { object: forms.phoneNumberPortability, value: maskedText(forms.phoneNumberPortability, facts.portedNumber) },
    { object: forms.customerNationality, value: nationalityName(dataObjects, nationality) },
    {
      object: forms.customerIdentificationType,
      value: documentTypeName(dataObjects, nationality, identification_type),
    },
    {
      object: forms.customerIdentification,
      value: identificationText(forms.customerIdentification, customer.identification),
    },
    { object: forms.customerName, value: hiddenName(forms.customerName, customer.first_name, customer.second_name) },
    {
      object: forms.customerSurname,
      value: hiddenName(forms.customerSurname, customer.surname, customer.second_surname),
    },
    {
      object: forms.customerIssueDate,
      value: facts.customerDate(forms.customerIssueDate, 'identification_issue_date'),
    },
    { object: forms.newLine, value: maskedText(forms.newLine, facts.newLine) },
    { object: forms.customerDob, value: facts.customerDate(forms.customerDob, 'dob') },
    { object: forms.sim, value: facts.sim || facts.icc },
    { object: forms.imei, value: maskedText(forms.imei, facts.imei) },
    { object: forms.couponId, value: facts.coupon?.id?.formattedValue },
    { object: forms.couponAmount, value: priceText(couponCurrency, facts.coupon?.amount?.formattedValue) },
    { object: forms.email, value: email },
    { object: forms.address, value: addressText(address) },
    { object: forms.activationFeeAmount, value: facts.activationFee },
    { object: forms.planPospaid, value: facts.plan?.name?.value },
    { object: forms.pricePospaid, value: priceText(displayCurrency, facts.plan?.price?.formattedValue), isMoney: true },
    {
      object: facts.planPromotion?.object,
      value: priceText(displayCurrency, facts.planPromotion?.price),
      isMoney: true,
    },
  ]);
}

/**
 * The default covers a customer without an address, who then gets empty text instead of an error.
 */
function addressText({ street, state, city }: { street?: string; state?: string; city?: string } = {}): string {
  // The street decides: without one the text is empty and the row disappears, even when a city is
  // known. Other missing parts are skipped, so street 'S' and city 'C' without a state give 'S
  // ,C'.
  return street ? [street, state, city].filter(Boolean).join(' ,') : '';
}
