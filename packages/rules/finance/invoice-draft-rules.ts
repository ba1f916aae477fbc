/*
 * Holds an invoice draft as typed text and works out from it what can be shown and saved.
 * startDraft makes the draft, previewOf prices its lines and totals them, and newInvoiceOf turns
 * both into the call's data once lackOf finds nothing missing. The preview must come from the same
 * draft, since the saved discount, tax rate and items are taken from it. Amounts are bigint in
 * minor units, so they stay exact at any size.
 */
import { isDay, todayIso } from '#contracts/calendar-days.ts';
import { DAY_MS } from '#contracts/durations.ts';
import { FULL_RATE_BP, type MinorAmount } from '#contracts/finance/finance.ts';
import type { NewInvoice } from '#contracts/finance/finance-calls.ts';
import { MAX_LINE_DESCRIPTION, MAX_QUANTITY } from '#contracts/finance/finance-limits.ts';
import { isWholeIn } from '#contracts/whole-range.ts';
import { readDecimal, typedNumber } from '#rules/reading/numbers.ts';
import { invoiceTotals } from './invoice-totals.ts';
import { type ExponentMap, isCurrencyCode } from './money.ts';
import { amountIn, NO_AMOUNT, type TypedAmount, writtenAmount } from './typed-amount.ts';

const USUAL_TERM_MS = 30 * DAY_MS;

export interface InvoicePrefill {
  customerId?: string;
  currency?: string;
  lines?: { description: string; quantity: number; unitMinor: string }[];
  /** The name of the customer or deal that the invoice is made from. */
  sourceName?: string;
  dealId?: string;
}

export interface DraftLine {
  /**
   * Ties the line to its pre-filled price: key 1 belongs to the first prefill line. Renumbering
   * lines that are still untouched would give them another line's price.
   */
  key: number;
  description: string;
  quantity: string;
  /** Null until a pre-filled price is touched: the newest one then holds. */
  price: TypedAmount | null;
}

/** As typed. */
export interface InvoiceDraft {
  customerId: string;
  dealId?: string;
  number: string;
  currency: string;
  dueOn: string;
  lines: DraftLine[];
  discount: TypedAmount;
  taxPercent: string;
  notes: string;
}

/**
 * Prices are not copied from the prefill but left null, so previewOf can read them from a newer
 * one. Without prefilled lines the draft starts with one blank line.
 */
export function startDraft(prefill: InvoicePrefill = {}, nowMs = Date.now()): InvoiceDraft {
  const { customerId = '', currency = '', dealId } = prefill;
  const lines = (prefill.lines ?? []).map(({ description, quantity }, index) => ({
    key: index + 1,
    description: description.slice(0, MAX_LINE_DESCRIPTION),
    quantity: String(quantity),
    price: null,
  }));
  return {
    customerId,
    dealId,
    currency,
    dueOn: todayIso(new Date(nowMs + USUAL_TERM_MS)),
    lines: lines.length > 0 ? lines : withNewLine([]),
    number: '',
    discount: NO_AMOUNT,
    taxPercent: '',
    notes: '',
  };
}

export function withNewLine(lines: readonly DraftLine[]): DraftLine[] {
  // One above the highest key, not the number of lines: keys 1 and 3 give 4, where a count would
  // repeat 3. The empty price is not null, so a new line does not pick up a pre-filled one.
  const key = 1 + Math.max(0, ...lines.map((line) => line.key));
  return [...lines, { key, description: '', quantity: '1', price: NO_AMOUNT }];
}

export type PricedLine = ReturnType<typeof priceLine>;

/** `amount` is null while the line is not complete. */
function priceLine(line: DraftLine & { price: TypedAmount }, unitMinor: MinorAmount | null) {
  const quantity = typedNumber(line.quantity);
  const hasCount = isWholeIn(quantity, { min: 1, max: MAX_QUANTITY });
  const count = hasCount ? quantity : 0;
  const unit = BigInt(unitMinor ?? 0);
  const isComplete = line.description.trim() !== '' && hasCount && unit > 0n;
  return {
    ...line,
    count,
    unit,
    isQuantityWrong: line.quantity !== '' && !hasCount,
    amount: isComplete ? unit * BigInt(count) : null,
  };
}

/** Undefined for a blank field, null for a wrong one. */
function taxRateOf(typed: string): number | undefined | null {
  const percent = readDecimal(typed, 'decimals');
  if (percent === null) return undefined;
  // Hundredths of a percent: "7.5" gives 750. Text that is not a number becomes NaN, which fails
  // both comparisons below and so ends as null.
  const rate = Math.round(Number(percent) * 100);
  return rate >= 0 && rate <= FULL_RATE_BP ? rate : null;
}

export type InvoicePreview = ReturnType<typeof previewOf>;

/** A discount or tax rate that is wrong is null, and counts as none in the total. */
export function previewOf(
  draft: InvoiceDraft,
  exponents?: ExponentMap,
  prefill: InvoicePrefill = {},
) {
  // Amounts are read against the draft's present currency each time, so a change of currency
  // reprices the lines and the discount without touching their text.
  const minorOf = (typed: TypedAmount) => amountIn(draft.currency, typed, exponents).minor;
  const prefilledPrice = ({ key }: DraftLine) => {
    const { unitMinor = '' } = prefill.lines?.[key - 1] ?? {};
    // A missing, zero or malformed price becomes an empty field, which leaves its line incomplete.
    if (!draft.currency || !/^[1-9]\d*$/.test(unitMinor)) return NO_AMOUNT;
    // The price is written in the prefill's own currency, and minorOf then carries the number
    // over: 1250500 in KWD becomes "1250.500", and 125050 in USD.
    const currency = prefill.currency ?? draft.currency;
    return writtenAmount({ amount: unitMinor, currency }, exponents);
  };
  const lines = draft.lines.map((line) => {
    const price = line.price ?? prefilledPrice(line);
    return priceLine({ ...line, price }, minorOf(price));
  });
  const subtotal = lines.reduce((sum, { amount }) => sum + (amount ?? 0n), 0n);
  const typed = draft.discount.text.trim() ? minorOf(draft.discount) : '0';
  // A discount above the subtotal is refused, which keeps the taxed amount from going below zero:
  // 1001 off 1000 gives null, and the total is then worked out without a discount.
  const discount = typed !== null && BigInt(typed) <= subtotal ? BigInt(typed) : null;
  const taxRateBp = taxRateOf(draft.taxPercent);
  const totals = invoiceTotals(subtotal, discount ?? 0n, taxRateBp ?? 0);
  return { lines, subtotal, discount, taxRateBp, ...totals };
}

/** The first thing that keeps the draft from being saved. */
export function lackOf(draft: InvoiceDraft, { lines, discount, taxRateBp }: InvoicePreview) {
  if (!draft.customerId) return 'customer';
  // Checked before the lines, because no line has an amount until the currency is a valid code.
  if (!isCurrencyCode(draft.currency)) return 'currency';
  if (!isDay(draft.dueOn)) return 'dueDate';
  if (lines.some(({ amount }) => !amount)) return 'lines';
  // Only null is an error here. An undefined tax rate means a blank field, and the invoice can be
  // saved without one.
  return discount === null || taxRateBp === null ? 'correction' : null;
}

/** Null while the draft cannot be saved. */
export function newInvoiceOf(draft: InvoiceDraft, preview: InvoicePreview): NewInvoice | null {
  const { customerId, dealId, currency, dueOn } = draft;
  const { lines, discount, taxRateBp } = preview;
  // lackOf already covers both nulls; testing them again narrows the types for the object below.
  if (lackOf(draft, preview) || discount === null || taxRateBp === null) return null;
  return {
    customerId,
    dealId,
    currency,
    dueOn,
    taxRateBp,
    number: draft.number.trim() || undefined,
    notes: draft.notes.trim() || undefined,
    discount: discount > 0n ? String(discount) : undefined,
    items: lines.map(({ description, count, unit }) => ({
      description: description.trim(),
      quantity: count,
      unitAmount: String(unit),
    })),
  };
}
