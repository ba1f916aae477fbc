import { createHash } from 'node:crypto';
import type { VariantKey } from './launches.ts';

interface VariantResult {
  key: VariantKey;
  /** Mails that the provider accepted. */
  sent: number;
  /** How many of their readers did what the test counts. */
  successes: number;
}

/**
 * Who gets which variant first: by chance, anew for each campaign, but always the same for the same
 * ids. Whoever is in neither waits for the winner.
 */
export function drawSample(
  campaignId: string,
  ids: readonly string[],
  percent: number,
): Map<string, VariantKey> {
  const lot = (id: string) => createHash('sha256').update(`${campaignId} ${id}`).digest('hex');
  const mixed = ids
    .map((id) => ({ id, lot: lot(id) }))
    .sort((one, other) => (one.lot < other.lot ? -1 : 1));
  // Of the smallest audience too, each variant needs a reader.
  const size = Math.max(2, Math.round((ids.length * percent) / 100));
  return new Map(mixed.slice(0, size).map(({ id }, place) => [id, place % 2 ? 'b' : 'a']));
}

/** A wins whatever cannot be decided. */
export function chooseWinner(
  [a, b]: readonly [VariantResult, VariantResult],
  minSample: number,
): { winner: VariantKey; reason: 'metric' | 'insufficient_sample' | 'tie' } {
  if (Math.min(a.sent, b.sent) < minSample) return { winner: 'a', reason: 'insufficient_sample' };
  // Compared as shares without dividing: one variant may have reached a reader more.
  const lead = b.successes * a.sent - a.successes * b.sent;
  if (lead === 0) return { winner: 'a', reason: 'tie' };
  return { winner: lead > 0 ? 'b' : 'a', reason: 'metric' };
}
