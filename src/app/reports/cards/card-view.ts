/*
 * Turns one report transaction and the configured forms into the plain data that a card draws:
 * icon, title, kind, amount, status and rows. The pieces that several layouts share are built
 * first; then the channel picks the layout for activations, technical service and manual
 * registrations. What remains is laid out by whether the accounting calls it credit or debit, so
 * the accounting is not asked about the three channels above. Form entries decide through their
 * show flag what appears, and the additional rows of the transaction close the list in every
 * layout.
 */
import { FormObject } from '@core/config/configuration-document';
import {
  AdditionalDataEntry,
  ReportChannel,
  ReportTransaction,
  accountingOf,
  additionalRows,
  channelOf,
} from '../report-transaction';
import { DailyTransactionsConfig } from '../reports.service';

export interface CardRow {
  label?: string;
  value?: string;
  /** The name of a theme colour. */
  color?: string;
}

/** What a card shows of its transaction. */
export interface CardView {
  icon?: string;
  /** Whose or what it was. */
  title?: string;
  kind?: string;
  amount?: string;
  /** The transaction brought the store money. */
  isCredit?: boolean;
  /** Only of what has not ended well. */
  status?: { text: string; color?: string };
  rows: CardRow[];
}

const COIN = 'assets/icons/coin.svg';

/**
 * An entry missing from the configuration hides its value just as one with show off does. The
 * value is worked out before the check, so callers reach into it with optional chaining.
 */
const shown = <T>(entry: FormObject | undefined, value: T) => (entry?.show ? value : undefined);

/** Nothing for a sale of which nobody can tell whether it brought or took money. */
export function cardView(item: ReportTransaction, config: DailyTransactionsConfig): CardView | undefined {
  const { forms } = config;
  const { amount, billing_account, customer_msisdn } = item.additional_data?.formattedValue ?? {};
  const number = customer_msisdn?.formattedValue;
  const subtype = item.subtype?.formattedValue;
  const status = unfinished(item, config);

  // Gives a list of one row or none, so that the layouts can spread it without a test. A shown
  // entry whose value is missing still gives a row with its label.
  const row = (entry: FormObject | undefined, value?: string, color?: string): CardRow[] =>
    entry?.show ? [{ label: entry.label, value, color }] : [];
  // Unlike the other rows this one needs a value too, or a bare label would stand there for a
  // transaction without a seller.
  const seller = item.seller?.formattedValue ? row(forms.sellerLabel, item.seller.formattedValue) : [];
  const state = row(forms.transactionStatus, item.status?.formattedValue, item.color?.formattedValue);
  // Label and value hang on separate entries: with the value's entry off, the row keeps its label
  // alone.
  const date = row(forms.transactionDate, shown(forms.transactionDateValue, item.date?.formattedValue));
  const more = additionalRows(item).map(ofEntry);

  switch (channelOf(item)) {
    case ReportChannel.activations: {
      // The title is the phone, else the account, else the subtype, and whatever became the title
      // is not repeated. With phone and account both shown, the phone is the title and the account
      // moves to the rows; with the account alone, it is the title and gets no row.
      const account = shown(forms.billingAccountActivation, billing_account?.formattedValue);
      const phone = shown(forms.phoneNumberActivation, number);
      const kind = shown(forms.transactionType, subtype);
      const own = [item.id, item.date].filter((cell) => cell?.show);
      return {
        icon: shown(forms.simcardIcon, forms.simcardIcon?.icon?.url),
        title: phone || account || kind,
        kind: phone || account ? kind : undefined,
        status: item.status?.show ? status : undefined,
        rows: [
          ...(phone && account && billing_account ? [ofEntry(billing_account)] : []),
          ...seller,
          ...(item.status?.show ? state : []),
          ...own.map((cell) => ({ label: cell?.label, value: cell?.formattedValue })),
          ...more,
        ],
      };
    }
    case ReportChannel.technicalService:
      return {
        icon: 'assets/icons/tech-service.svg',
        title: number || subtype,
        kind: number ? subtype : undefined,
        status,
        rows: [...seller, ...state, ...more],
      };
    // Label and subtype are joined by a space, and an absent one leaves no stray space behind.
    case ReportChannel.manualRegistration:
      return {
        icon: 'assets/icons/contract.svg',
        title: item.type?.formattedValue,
        kind: [forms.registerType?.label, subtype].filter(Boolean).join(' '),
        status,
        rows: more,
      };
  }

  const price = shown(forms.transactionAmount, amount?.formattedValue);
  const accounting = accountingOf(item);
  if (accounting === 'credit') {
    // Cash-in has no case in the switch and arrives here. Among credits it alone carries a status
    // and a state row, and it loses the coin when its subtype is hidden; other credits keep the
    // coin.
    const isCashIn = channelOf(item) === ReportChannel.cashIn;
    return {
      icon: !isCashIn || item.subtype?.show ? COIN : undefined,
      title: item.subtype?.show ? subtype : undefined,
      kind: shown(forms.transactionAmount, forms.transactionAmount?.label),
      amount: price,
      isCredit: true,
      status: isCashIn ? status : undefined,
      rows: [...(isCashIn ? state : []), ...date, ...more],
    };
  }
  if (accounting === 'debit') {
    return {
      icon: shown(forms.telephoneIcon, forms.telephoneIcon?.icon?.url),
      title: shown(forms.phoneNumber, number),
      kind: shown(forms.transactionType, subtype),
      amount: price,
      status,
      rows: [
        ...seller,
        ...row(forms.transactionId, shown(forms.transactionIdValue, item.id?.formattedValue)),
        ...state,
        ...date,
        ...more,
      ],
    };
  }
  return undefined;
}

const ofEntry = ({ label, formattedValue, color }: AdditionalDataEntry): CardRow => ({
  label,
  value: formattedValue,
  color,
});

function unfinished({ status, color }: ReportTransaction, { formatting }: DailyTransactionsConfig): CardView['status'] {
  const name = color?.formattedValue;
  // Without a configured colour name, 'success' means done. A status that has text but no colour
  // counts as unfinished and is shown uncoloured.
  const isDone = name === (formatting.statusSuccessColor ?? 'success');
  return status?.formattedValue && !isDone ? { text: status.formattedValue, color: name } : undefined;
}
