import { invoices } from '#service/areas/finance/finance-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { newestFirst } from '#service/records/listing.ts';

/** "RE-2027-0418" and "418/2027" alike. */
const COUNTED = /^(.*?)(\d+)(\/20\d\d)?$/;

/** The wanted number, or the next one. Letter case does not tell numbers apart: banks change it in a transfer's reference. */
export function freeNumber(company: CompanyContext, wanted: string | undefined): string {
  const numbers = newestFirst(invoices.all(company), ({ created_at }) => created_at).map(
    ({ number }) => number,
  );
  const taken = new Set(numbers.map((number) => number.toUpperCase()));
  if (wanted && taken.has(wanted.toUpperCase())) {
    throw conflict('ALREADY_EXISTS', 'An invoice with this number exists.');
  }
  return wanted ?? nextNumber(numbers);
}

/** Goes on from the highest in the series of the newest, whoever began that one. */
function nextNumber(newestFirst: readonly string[]): string {
  const counted = newestFirst.flatMap((number) => {
    const [, before = '', count = '', year = ''] = COUNTED.exec(number) ?? [];
    return count ? [{ before, count, year, series: (before + year).toUpperCase() }] : [];
  });
  const [newest = { before: 'INV-', count: '0000', year: '', series: '' }] = counted;
  let highest = 0n;
  for (const { series, count } of counted) {
    if (series === newest.series && BigInt(count) > highest) highest = BigInt(count);
  }
  const next = String(highest + 1n).padStart(newest.count.length, '0');
  return newest.before + next + newest.year;
}
