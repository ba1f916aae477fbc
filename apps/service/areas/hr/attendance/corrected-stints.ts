import { MINUTE_MS } from '#service/frame/clock.ts';
import type { Span } from './lateness-and-hours.ts';

/** Corrections are chosen in quarter hours: what they overlap by less was not meant to go. */
const STEP_MS = 15 * MINUTE_MS;

/** What a day holds once a correction of it is approved: it replaces what it covers, and no more. */
export function correctedStints(
  recorded: readonly Span[],
  asked: Span & { askedAt: number },
): Span[] {
  const lastOut = recorded.at(-1)?.to ?? 0;
  // An end that was still ahead was a guess, and what was recorded since is not.
  const end = asked.to > asked.askedAt && lastOut > asked.askedAt ? lastOut : asked.to;
  const beside = recorded.filter(
    ({ from, to }) =>
      (from < asked.from || to > end) && Math.min(to, end) - Math.max(from, asked.from) < STEP_MS,
  );
  const before = beside.filter(({ from }) => from < asked.from);
  const after = beside.filter(({ from }) => from >= asked.from);
  const corrected = {
    from: Math.max(asked.from, ...before.map(({ to }) => to)),
    to: Math.min(end, ...after.map(({ from }) => from)),
  };
  return [...before, corrected, ...after];
}
