/*
 * Pins down the calendar rules of finance: where a reporting period starts in a company's zone,
 * when an invoice counts as overdue, and how days late are counted.
 */
import { expect, test } from 'vitest';
import { daysLate, isInvoiceOverdue } from '#rules/finance/open-and-overdue-invoices.ts';
import { periodRange } from './finance-facts.ts';

// Baghdad is three hours ahead of UTC, so in the last row 23:30Z on 31 March is already 02:30 on 1
// April: a new quarter, whose range is a single day.
test.each([
  ['month', '2025-05-17T12:00Z', '2025-05-01', '2025-05-17'],
  ['quarter', '2025-06-17T12:00Z', '2025-04-01', '2025-06-17'],
  ['year', '2025-05-17T12:00Z', '2025-01-01', '2025-05-17'],
  ['quarter', '2025-03-31T23:30Z', '2025-04-01', '2025-04-01'],
] as const)('in Baghdad, the %s at %s runs from %s to %s', (kind, now, from, to) => {
  expect(periodRange(kind, new Date(now), 'Asia/Baghdad')).toEqual({ from, to });
});

// The due day itself is not late yet. A stored 'overdue' status counts even with a later due date,
// but not once the invoice is paid in full.
test.each([
  ['sent', '2025-03-01', '0', true],
  ['sent', '2025-03-02T00:00:00Z', '0', false],
  ['overdue', '2025-04-01', '0', true],
  ['overdue', '2025-03-01', '1200', false],
  ['draft', '2025-03-01', '0', false],
] as const)('on 2 March, %s and due %s with %s paid: overdue is %s', (status, due_on, paid, is) => {
  expect(isInvoiceOverdue({ status, due_on, paid, total: '1000' }, '2025-03-02')).toBe(is);
});

test('days late count whole days, and never backwards', () => {
  // From 31 January to 1 March is 29 calendar days, although fewer than 29 full days pass after
  // 23:00. A future or unreadable due date gives 0.
  const dues = ['2025-01-31T23:00:00Z', '2025-03-05', 'soon'];
  expect(dues.map((due) => daysLate(due, '2025-03-01'))).toEqual([29, 0, 0]);
});
