/*
 * Passes changed drafts through previewOf and newInvoiceOf, and checks the total together with
 * what would be saved. A second table bills a pre-filled price in another currency.
 */
import { expect, test } from 'vitest';
import {
  type InvoiceDraft,
  type InvoicePrefill,
  newInvoiceOf,
  previewOf,
  startDraft,
} from './invoice-draft-rules.ts';

const worth = (unitMinor: string, currency = 'USD'): InvoicePrefill => ({
  customerId: 'c',
  currency,
  lines: [{ description: 'Work', quantity: 1, unitMinor }],
});
/**
 * Its only line has key 1 and a null price, so the price comes from the prefill given to
 * previewOf. The line that `typed` adds has key 2 and a price of its own.
 */
const PREFILLED = startDraft(worth('1000'));
const amount = (text: string) => ({ text, currency: 'USD' });
const typed = (quantity: string, price: string) => ({
  lines: [...PREFILLED.lines, { key: 2, description: 'More', quantity, price: amount(price) }],
});

// In the first row, 1000 less 100 leaves 900, and 7.5% of that is 67.5, rounded up to 68: 968. A
// wrong discount or rate leaves the total at 1000 but saves nothing.
test.each<[Partial<InvoiceDraft>, exponent: number, total: bigint, saved: object | null]>([
  [{ discount: amount('١'), taxPercent: '7.5' }, 2, 968n, { discount: '100', taxRateBp: 750 }],
  [{ discount: amount('10'), taxPercent: '100' }, 2, 0n, { discount: '1000', taxRateBp: 10_000 }],
  [{ discount: amount('10.01') }, 2, 1000n, null],
  [{ taxPercent: '1.005' }, 2, 1010n, { taxRateBp: 100 }],
  [{ taxPercent: '0' }, 3, 1000n, { taxRateBp: 0, items: [{ unitAmount: '1000' }] }],
  [{ taxPercent: '100.01' }, 2, 1000n, null],
  [{ taxPercent: '0x10' }, 2, 1000n, null],
  [typed('0005', '٢٫٥'), 3, 13_500n, { items: [{}, { quantity: 5, unitAmount: '2500' }] }],
  [typed('3', '9007199254740993'), 0, 27_021_597_764_223_979n, { taxRateBp: undefined }],
  [typed('1', '2.5'), 0, 1000n, null],
  [typed('0', '1'), 2, 1000n, null],
  [typed('1000001', '1'), 2, 1000n, null],
  [typed('1.5', '1'), 2, 1000n, null],
  [{ currency: 'US' }, 2, 0n, null],
])('%j with %s digits comes to %s', (changes, exponent, total, saved) => {
  const draft = { ...PREFILLED, ...changes };
  const preview = previewOf(draft, { USD: exponent }, worth('1000'));
  expect({ total: preview.total, saved: newInvoiceOf(draft, preview) }).toMatchObject({
    total,
    saved,
  });
});

// 1250500 in KWD is 1250.500: that fits USD as 1250.50, but not JPY, which has no decimals, so the
// line counts as nothing.
test.each([
  ['KWD', '1250500', 'USD', 125_050n],
  ['KWD', '1250500', 'JPY', 0n],
  ['USD', '500000', 'JPY', 5000n],
])('a deal in %s worth %s is billed in %s as %s', (currency, minor, billedIn, total) => {
  const draft = { ...startDraft(worth('1', currency)), currency: billedIn };
  expect(previewOf(draft, {}, worth(minor, currency)).total).toBe(total);
});
