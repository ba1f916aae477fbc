import type { CompanyRecord } from '#contracts/records/records.ts';
import type { INSTRUCTION_LENGTHS } from './finance-limits.ts';

/** A whole count of a currency's smallest unit, as text: it has no upper bound. */
export type MinorAmount = string;

/** A tax rate counts hundredths of a percent. */
export const FULL_RATE_BP = 10_000;

export const INVOICE_STATUSES = [
  'draft',
  'issued',
  'sent',
  'viewed',
  'partially_paid',
  'paid',
  'overdue',
  'void',
  'cancelled',
] as const;
export const PAYMENT_STATUSES = ['recorded', 'failed', 'refunded'] as const;
export const EXPENSE_STATUSES = ['submitted', 'approved', 'rejected', 'reimbursed'] as const;

export type InvoiceStatus = (typeof INVOICE_STATUSES)[number];

export interface Invoice extends CompanyRecord {
  status: InvoiceStatus;
  number: string;
  customer_id: string;
  currency: string;
  total: MinorAmount;
  /** Where open invoices are listed. */
  paid?: MinorAmount;
  due_on: string;
  issued_at?: string;
  /** @ours The day that was the company's then: a later change of its time zone moves no invoice. */
  issued_on?: string;
  sent_at?: string;
  viewed_at?: string;
  overdue_at?: string;
  /** @ours */
  deal_id?: string | null;
  /** @ours */
  discount?: MinorAmount;
  /** @ours */
  tax_amount?: MinorAmount;
}

export interface InvoiceLine {
  description: string;
  quantity: number;
  unit_amount: MinorAmount;
  amount: MinorAmount;
}

export interface Payment extends CompanyRecord {
  status: (typeof PAYMENT_STATUSES)[number];
  reference: string;
  customer_id: string;
  invoice_id: string | null;
  amount: MinorAmount;
  currency: string;
  /** @ours The day that was the company's then. */
  recorded_on?: string;
}

export interface Expense extends CompanyRecord {
  status: (typeof EXPENSE_STATUSES)[number];
  description: string;
  amount: MinorAmount;
  currency: string;
  incurred_on: string;
  /** An account id. */
  submitted_by: string | null;
}

export const IBAN_CHARACTERS = /^[A-Za-z0-9 ]*$/;
export const SWIFT_CHARACTERS = /^[A-Za-z0-9]{0,11}$/;

export type PaymentInstructions = { [Field in keyof typeof INSTRUCTION_LENGTHS]?: string };

export interface InvoiceDetail {
  invoice: Invoice;
  items: InvoiceLine[];
  paid: MinorAmount;
  outstanding: MinorAmount;
  exponent?: number;
  /** Only for those who may read the company's finances. */
  payments?: (Pick<
    Payment,
    'id' | 'reference' | 'created_at' | 'recorded_on' | 'currency' | 'status'
  > & {
    allocated: MinorAmount;
  })[];
  paymentInstructions: PaymentInstructions | null;
  payable: boolean;
  voidable: boolean;
  /** @ours Where it is sent when nobody names an address. Only for those who may send it. */
  billingEmail?: string | null;
}

export interface SentInvoice {
  emailed: boolean;
  to: string | null;
  link: string;
}

export interface CompanyCurrency {
  code: string;
  minor_exponent: number;
}

export interface CurrencySettings {
  currencies: CompanyCurrency[];
  baseCurrency: string | null;
  suggested: string;
  common: string[];
}

export type RecentPayment = Pick<
  Payment,
  | 'id'
  | 'reference'
  | 'customer_id'
  | 'amount'
  | 'currency'
  | 'created_at'
  | 'recorded_on'
  | 'invoice_id'
>;

export interface FinanceOverviewFacts {
  /** The company's day. */
  today: string;
  timezone: string;
  currencies: CompanyCurrency[];
  /** There are more open invoices than are listed. */
  truncated: boolean;
  /** Null for those who may not see sales. */
  openInvoices: Invoice[] | null;
  /** Null for those who may not see finances. */
  receivedThisMonth: { currency: string; value: MinorAmount }[] | null;
  recentPayments: RecentPayment[];
}

export interface AgingItem {
  currency: string;
  bucket: string;
  amount: MinorAmount;
}

export const PERIOD_KINDS = ['month', 'quarter', 'year'] as const;
export type PeriodKind = (typeof PERIOD_KINDS)[number];

/** Each figure of the reports, with the right that it needs beside `analytics.read`. */
export const METRIC_PERMISSIONS = {
  'sales.won': 'sales.read',
  'sales.deals_won': 'sales.read',
  'sales.deals_lost': 'sales.read',
  'sales.invoiced': 'sales.read',
  'sales.invoices': 'sales.read',
  'sales.tax': 'sales.read',
  'finance.received': 'finance.read',
  'finance.expenses': 'finance.read',
} as const;
export type MetricKey = keyof typeof METRIC_PERMISSIONS;

export interface Metric {
  series: { value: string; currency?: string }[];
}

/** All that a customer's private link shows. */
export interface PublicInvoiceView {
  company: { name: string; logoUrl?: string };
  invoice: {
    number: string;
    status: InvoiceStatus;
    issuedAt?: string;
    dueOn: string;
    currency: string;
    exponent: number;
    subtotal: MinorAmount;
    discount: MinorAmount;
    taxAmount: MinorAmount;
    taxRateBp: number;
    total: MinorAmount;
    paid: MinorAmount;
    outstanding: MinorAmount;
    notes?: string;
  };
  customer: { name: string; address?: string; taxNumber?: string };
  items: InvoiceLine[];
  paymentInstructions?: PaymentInstructions;
}
