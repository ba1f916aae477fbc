import { invoices } from '#service/areas/finance/finance-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';

/** The wanted number, or the next one. Letter case does not tell numbers apart: banks change it in a transfer's reference. */
export function freeNumber(company: CompanyContext, wanted: string | undefined): string {
  const taken = invoices.all(company).map(({ number }) => number.toUpperCase());
  if (wanted && taken.includes(wanted.toUpperCase())) {
    throw conflict('ALREADY_EXISTS', 'An invoice with this number exists.');
  }
  let highest = 0n;
  for (const number of taken) {
    const count = BigInt(number.match(/^INV-(\d+)$/)?.[1] ?? 0);
    if (count > highest) highest = count;
  }
  return wanted ?? `INV-${String(highest + 1n).padStart(4, '0')}`;
}
