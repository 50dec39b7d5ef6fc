/*
 * Turns the facts of a journey and its configured form objects into titled groups of label and
 * value, in the order in which they are read out. walletSummary takes the customer and the order
 * from the facts, sends the values that need it through a formatter (hidden, masked, looked up or
 * priced) and pairs each with its form object. The local group helper reduces the pairs to the
 * rows worth showing, and the last filter then removes what ended up empty. It only reads, so a
 * later change in the facts needs another call.
 */
import {
  DocumentTypeOption,
  documentTypeName,
  hiddenName,
  identificationText,
  maskedText,
  nationalityName,
} from '@journey/summary-texts';
import { priceText } from '@kit/result/amounts';
import { TicketRow } from '@kit/result/result.component';
import { SummaryRow, shownRows } from '@kit/result/summary-rows';
import { JourneyFactsService } from '../order/journey-facts.service';
import { WalletConfirmationConfig } from './kuvo-money-account-confirmation.service';

/**
 * The title is undefined for the opening group of name, number and document; the other groups
 * carry a fixed heading.
 */
export interface SummaryGroup {
  title?: string;
  rows: TicketRow[];
}

/**
 * Compares strictly, so a stored 1 doesn't find an option '1'. Missing options or an unknown value
 * give undefined, which makes the row drop out instead of showing a raw code.
 */
const nameOf = (options: DocumentTypeOption[] | undefined, sought: unknown) =>
  options?.find(({ value }) => value === sought)?.name;

/**
 * What the retailer reads aloud to the customer, in groups: first who it is and the number. Rows without a value and
 * groups without rows are left out.
 */
export function walletSummary(
  { forms, dataObjects, displayCurrency, couponCurrency }: WalletConfirmationConfig,
  facts: JourneyFactsService,
  email: string | undefined,
): SummaryGroup[] {
  const { customer } = facts;
  // Without an address the empty object keeps the next destructuring from throwing; street, state
  // and city are then undefined.
  const { nationality, identification_type, address = {} } = customer;
  const { street, state, city } = address;
  // Rows are filtered here, before the groups are: the final filter counts what shownRows has
  // left.
  const group = (title: string | undefined, rows: SummaryRow[]) => ({ title, rows: shownRows(rows) });
  // The combined address hangs on the street: with only state and city known it stays empty,
  // though those two still get rows of their own. The contact number is masked by the rules of
  // forms.phoneNumber, as in the first group, so both read the same. An empty sim falls back to
  // the icc.
  return [
    group(undefined, [
      { object: forms.customerName, value: hiddenName(forms.customerName, customer.first_name, customer.second_name) },
      {
        object: forms.customerSurname,
        value: hiddenName(forms.customerSurname, customer.surname, customer.second_surname),
      },
      { object: forms.phoneNumber, value: maskedText(forms.phoneNumber, facts.customerPhone) },
      {
        object: forms.customerIdentificationType,
        value: documentTypeName(dataObjects, nationality, identification_type),
      },
      {
        object: forms.customerIdentification,
        value: identificationText(forms.customerIdentification, customer.identification),
      },
    ]),
    group('Datos personales', [
      { object: forms.customerNationality, value: nationalityName(dataObjects, nationality) },
      { object: forms.customerDob, value: facts.customerDate(forms.customerDob, 'dob') },
      { object: forms.gender, value: nameOf(dataObjects?.radio_gender, customer['gender']) },
      {
        object: forms.customerIssueDate,
        value: facts.customerDate(forms.customerIssueDate, 'identification_issue_date'),
      },
      {
        object: forms.identificationExpDate,
        value: facts.customerDate(forms.identificationExpDate, 'identification_exp_date'),
      },
      { object: forms.pep, value: nameOf(dataObjects?.radio_pep, customer['pep']) },
    ]),
    group('Dirección', [
      { object: forms.street, value: street },
      { object: forms.neighborhood, value: address['neighborhood'] as string | undefined },
      { object: forms.city, value: city },
      { object: forms.state, value: state },
      { object: forms.address, value: street && [street, state, city].filter(Boolean).join(' ,') },
    ]),
    group('Contacto', [
      { object: forms.email, value: email },
      { object: forms.phoneNumberPortability, value: maskedText(forms.phoneNumber, facts.customerPhone) },
    ]),
    group('Cuenta', [
      { object: forms.transactionType, value: facts.transactionType },
      { object: forms.newLine, value: maskedText(forms.newLine, facts.newLine) },
      { object: forms.sim, value: facts.sim || facts.icc },
      { object: forms.imei, value: maskedText(forms.imei, facts.imei) },
      { object: forms.couponId, value: facts.coupon?.id?.formattedValue },
      { object: forms.couponAmount, value: priceText(couponCurrency, facts.coupon?.amount?.formattedValue) },
      { object: forms.planPospaid, value: facts.plan?.name?.value },
      { object: forms.pricePospaid, value: priceText(displayCurrency, facts.plan?.price?.formattedValue) },
    ]),
  ].filter(({ rows }) => rows.length);
}
