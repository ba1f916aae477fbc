import { invoices, type StoredInvoice } from '#service/areas/finance/finance-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { newestFirst } from '#service/records/listing.ts';

/** "RE-2027-0418" and "418/2027" alike. */
const COUNTED = /^(.*?)(\d+)(\/20\d\d)?$/;

/** The wanted number, or the next one. Letter case does not tell numbers apart: banks change it in a transfer's reference. */
export function freeNumber(company: CompanyContext, wanted: string | undefined): string {
  const all = newestFirst(invoices.all(company), ({ created_at }) => created_at);
  const taken = new Set(all.map(({ number }) => number.toUpperCase()));
  if (!wanted) return nextNumber(all, taken);
  if (taken.has(wanted.toUpperCase())) {
    throw conflict('ALREADY_EXISTS', 'An invoice with this number exists.');
  }
  return wanted;
}

/**
 * Goes on from the highest in the series of the newest, whoever began that one. A cancelled draft
 * leads none: so a mistyped number can be taken back.
 */
function nextNumber(newestFirst: readonly StoredInvoice[], taken: ReadonlySet<string>): string {
  const counted = newestFirst.flatMap(({ number, status }) => {
    const [, before = '', count = '', year = ''] = COUNTED.exec(number) ?? [];
    const leads = count !== '' && status !== 'cancelled';
    return leads ? [{ before, count, year, series: (before + year).toUpperCase() }] : [];
  });
  const [newest = { before: 'INV-', count: '0000', year: '', series: '' }] = counted;
  let highest = 0n;
  for (const { series, count } of counted) {
    if (series === newest.series && BigInt(count) > highest) highest = BigInt(count);
  }
  let next: string;
  do {
    highest += 1n;
    next = newest.before + String(highest).padStart(newest.count.length, '0') + newest.year;
  } while (taken.has(next.toUpperCase()));
  return next;
}
