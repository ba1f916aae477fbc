/*
 * Lists the calls for invoices, payments, currencies, bank details and reports, keyed by method
 * and path. The schemas above the table check what a caller sends, while the answers are plain
 * types from the finance module. Amounts travel as text in the currency's smallest unit, so no
 * digits are lost to floating point. Changes to an existing invoice build on Versioned and so must
 * state the version that their maker has seen.
 */
import { z } from 'zod';
import { isDay } from '#contracts/calendar-days.ts';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { MAX_EMAIL_LENGTH } from '#contracts/email-address.ts';
import { type LooselyVersioned, Versioned, version } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import {
  type AgingItem,
  type CurrencySettings,
  type FinanceOverviewFacts,
  FULL_RATE_BP,
  IBAN_CHARACTERS,
  type Invoice,
  type InvoiceDetail,
  type Metric,
  type PaymentInstructions,
  PERIOD_KINDS,
  type PublicInvoiceView,
  type SentInvoice,
  SWIFT_CHARACTERS,
} from './finance.ts';
import {
  INSTRUCTION_LENGTHS,
  MAX_INVOICE_LINES,
  MAX_INVOICE_NOTES,
  MAX_INVOICE_NUMBER,
  MAX_LINE_DESCRIPTION,
  MAX_PAYMENT_REFERENCE,
  MAX_QUANTITY,
} from './finance-limits.ts';

const Day = z.string().refine(isDay);
const Currency = z.string().regex(/^[A-Z]{3}$/);
/**
 * Digits without a sign, point or leading zero: "1250" passes, while "0", "-5" and "012" are
 * refused.
 */
const PositiveAmount = z.string().regex(/^[1-9]\d*$/);

const NewLine = z.object({
  description: z.string().trim().min(1).max(MAX_LINE_DESCRIPTION),
  quantity: z.number().int().min(1).max(MAX_QUANTITY),
  unitAmount: PositiveAmount,
});

/**
 * Unlike a unit amount, the discount may be "0". The tax rate counts hundredths of a percent, so
 * 15% is sent as 1500 and 10,000 is the whole. At least one line is required.
 */
const NewInvoice = z.object({
  customerId: z.string(),
  dealId: z.string().optional(),
  number: visibleName({ max: MAX_INVOICE_NUMBER }).optional(),
  currency: Currency,
  dueOn: Day,
  items: z.array(NewLine).min(1).max(MAX_INVOICE_LINES),
  discount: z.string().regex(/^\d+$/).optional(),
  taxRateBp: z.number().int().min(0).max(FULL_RATE_BP).optional(),
  notes: z.string().trim().max(MAX_INVOICE_NOTES).optional(),
});
export type NewInvoice = z.input<typeof NewInvoice>;

const NewPayment = z.object({
  invoiceId: z.string(),
  amount: PositiveAmount,
  currency: Currency,
  reference: z.string().trim().min(3).max(MAX_PAYMENT_REFERENCE),
});
export type NewPayment = z.input<typeof NewPayment>;

/**
 * Looks the limit up by field name, so a length is changed in INSTRUCTION_LENGTHS and nowhere
 * else.
 */
const upTo = (field: keyof PaymentInstructions) => z.string().max(INSTRUCTION_LENGTHS[field]);
/**
 * Every field may be left out, and both patterns also match empty text. The IBAN may hold blanks:
 * 34 characters in groups of four have 8 blanks between them and just fit the limit of 42.
 */
const Instructions = z
  .object({
    accountName: upTo('accountName'),
    bankName: upTo('bankName'),
    iban: upTo('iban').regex(IBAN_CHARACTERS),
    accountNumber: upTo('accountNumber'),
    swift: upTo('swift').regex(SWIFT_CHARACTERS),
    note: upTo('note'),
  })
  .partial();

/**
 * The address is optional; the invoice's detail can name the billing address that is used without
 * one.
 */
const Sending = Versioned.extend({ to: z.email().max(MAX_EMAIL_LENGTH).optional() });
/**
 * Trimming comes before the length check, so blanks cannot make up the three characters of a
 * reason.
 */
const Voiding = Versioned.extend({ reason: z.string().trim().min(3).max(500) });

const CurrencyChange = z.object({
  baseCurrency: Currency.optional(),
  add: z.array(Currency).max(20).optional(),
});

const MetricQuery = z.object({
  kind: z.enum(PERIOD_KINDS),
  from: Day,
  to: Day,
  timezone: z.string().refine(isValidTimeZone).optional(),
});

/**
 * The version may be missing here, which is why saving the instructions takes an optional one
 * instead of building on Versioned.
 */
interface StoredInstructions extends LooselyVersioned {
  instructions: PaymentInstructions | null;
}

export const FINANCE_CALLS = {
  'POST company/invoices': takes(NewInvoice).gives<Invoice>(),
  'GET company/invoices/:id/detail': gives<InvoiceDetail>(),
  'POST company/invoices/:id/issue': takes(Versioned).gives<Unread>(),
  'POST company/invoices/:id/send': takes(Sending).gives<SentInvoice>(),
  'POST company/invoices/:id/void': takes(Voiding).gives<Unread>(),
  'POST company/payments': seeing({ outstanding: z.string() }, takes(NewPayment).gives<Unread>()),

  'GET company/finance/currencies': gives<CurrencySettings>(),
  'PUT company/finance/currencies': takes(CurrencyChange).gives<Unread>(),
  'GET company/payment-instructions': gives<StoredInstructions>(),
  'POST company/payment-instructions': seeing({ version }, takes(Instructions).gives<Unread>()),

  'GET company/finance/overview': gives<FinanceOverviewFacts>(),
  'GET company/reports/receivables': takes(z.object({ asOf: Day })).gives<{ items: AgingItem[] }>(),
  'GET company/metrics/:key': takes(MetricQuery).gives<Metric>(),
};

export type FinanceCalls = typeof FINANCE_CALLS;

/** For whoever has the private link. */
export const PUBLIC_INVOICE_CALLS = {
  'GET product/invoices/public/:token': gives<PublicInvoiceView>(),
};
