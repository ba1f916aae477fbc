import { FULL_RATE_BP } from '#contracts/finance/finance.ts';

/** For the editor's preview and the service alike: the discount first, then tax, halves up. */
export function invoiceTotals(subtotal: bigint, discount: bigint, taxRateBp: number) {
  const net = subtotal - discount;
  const fullRate = BigInt(FULL_RATE_BP);
  const tax = (net * BigInt(taxRateBp) + fullRate / 2n) / fullRate;
  return { tax, total: net + tax };
}
