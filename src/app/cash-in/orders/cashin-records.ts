import { WrappedValue } from '@core/config/configuration-document';
import { dataObject } from '@core/config/document-view';
import { MappedModule } from '@core/config/mapper-config.service';
import { PaymentMethodType } from '@core/constants/constants';
import { LoanCredit } from '../methods/loan-credit-banner.service';

/** A figure of the backend: `value` to compute with, `formattedValue` to show, without its currency. */
export type OrderValue = WrappedValue<string | number>;

/** An amount on offer. */
export interface CashinAmountEntry {
  amount: OrderValue;
  promotion?: { show?: boolean; formattedValue?: string };
  status?: { value?: string };
  /** `LoanHistoryKind`, when the money repays credits. */
  origin?: string;
}

/** The chosen amount, which travels through every screen of the road. */
export interface CashinPackage {
  package: CashinAmountEntry;
}

export interface CashinOrder {
  purchase_order_id: OrderValue;
  /** What the store gets. */
  amount_with_discount: OrderValue;
  discount?: OrderValue;
  tax?: OrderValue;
  fingerprint_url?: WrappedValue;
  public_key?: WrappedValue;
  expiration_date?: WrappedValue;
}

export interface CashinBalanceLimits {
  /** 0 or absent: the configured maximum holds. */
  max_funds_to_add?: WrappedValue<number | string>;
  can_purchase_balance?: WrappedValue<boolean>;
}

export interface CardPaymentData {
  fingerPrint: string;
  purchaseOrderId?: string;
  cardName: string;
  /** The encrypted card; false when it could not be encrypted. */
  paymentInstrument: string | false;
  paymentMethod: typeof PaymentMethodType.CreditCard;
  email?: string;
  deviceId: string;
}

export interface WalletPaymentData {
  paymentMethod: typeof PaymentMethodType.KuvoMoney;
  otpCode: string;
  purchaseOrderId?: string | number;
}

export interface LoanPaymentData {
  purchaseOrderId?: string | number;
  paymentMethod: typeof PaymentMethodType.Loan;
  deviceId: string;
}

export interface DepositBank {
  bankName?: string;
  accountNumber?: string;
  businessName?: string;
  taxIdentificationNumber?: string;
}

export interface DepositPaymentData {
  paymentMethod: typeof PaymentMethodType.bankDeposit;
  transactionType: TransferType;
  amountTransferred?: string;
  infoClient: { contactMethod: string; contactNumber?: string; contactEmail?: string };
  infoBank: DepositBank;
  paymentDetails: { kuvoMoney: string | null; voltAnza: string | null; credit: string | null };
  resources: { image_type?: string; image?: string }[];
  creditsToPayment?: LoanCredit[];
}

/** The body that submits an order. Never logged: it carries the card or the wallet's code. */
export type CashinPaymentData = CardPaymentData | WalletPaymentData | LoanPaymentData | DepositPaymentData;

/** What the confirmation and the result screens show; each road fills only its own fields. */
export interface CashinConfirmData {
  phoneNumber?: string;
  date?: Date;
  amount?: string | number;
  discount?: OrderValue;
  balanceCredited?: string | number;
  tax?: OrderValue;
  cardType?: string;
  formattedCardNumber?: string;
  email?: string;
  paymentMethod?: string;
  expiration_date?: WrappedValue;
  numberWallet?: string | null;
  rechargeValue?: OrderValue;
  extraBalance?: OrderValue;
  totalDeposited?: OrderValue;
  totalToPay?: OrderValue;
  emailContact?: string;
  phoneContact?: string;
  transferType?: string;
  voltEnoCredit?: string | null;
  kuvoMoneyWallet?: string | null;
  payCredit?: string | null;
  infoBank?: DepositBank;
}

export interface CashinSubmitOrderResult {
  date?: OrderValue;
  phone_number?: OrderValue;
  payment_method?: OrderValue;
  card_number?: OrderValue;
  number_order?: OrderValue;
  authorization?: OrderValue;
  amount_collect?: OrderValue;
  amount_to_be_credited?: OrderValue;
  expiration_date?: OrderValue;
  discount?: OrderValue;
  tax?: OrderValue;
  reference_number?: OrderValue;
}

/** Texts with which a road replaces configured labels. One that is given counts, also when it is empty. */
export interface CashinLabelOverrides {
  titleCard?: string;
  detailResume?: string;
  amountField?: string;
  discountField?: string;
  balanceCreditedField?: string;
  textBtn?: string;
  /** Address and sentence of the loan's terms. */
  url?: string;
  tyc?: string;
}

/** What a road hands to the confirmation. */
export interface CashinConfirmation {
  titlePage?: string;
  formObjects?: CashinLabelOverrides;
  packageCashin?: CashinPackage;
  confirmData?: CashinConfirmData;
  paymentData?: CashinPaymentData;
}

export type TransferType = 'transfer' | 'deposit';

/** A destination account of a deposit. */
export interface BankDepositAccount {
  name: string;
  icon?: string;
  value: {
    number_account?: string;
    ruc?: string;
    business_name?: string;
    type?: TransferType | 'both';
  };
}

/** The photo of the bank's voucher. */
export interface DepositVoucherImage {
  /** As data URL. */
  image: string;
  imageType: string;
}

/** Amount texts with separators; "0" for a part that gets nothing. */
export interface DepositSplitAmounts {
  voltEna: string | null;
  kuvoMoney: string | null;
  payCredit: string | null;
}

/** How the operator reaches whoever made a deposit. Kept over all deposits. */
export interface BankDepositContact {
  type: string;
  fields: { phone: string; email: string };
}

/** The document's data object `frontend`. */
export const frontendOf = <T>({ dataObject: dataObjects }: MappedModule): T | undefined =>
  dataObject<T>('frontend')({ dataObjects });
