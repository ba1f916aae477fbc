import { MINUTE_MS } from '#contracts/durations.ts';
import type { Stint } from '#contracts/people/attendance.ts';

/** Corrections are chosen in quarter hours: what they overlap by less was not meant to go. */
const STEP_MS = 15 * MINUTE_MS;

interface AskedStint extends Stint {
  askedAt: number;
  /** Nothing else was worked that day. */
  wholeDay?: boolean | undefined;
}

/** What a day holds once a correction of it is approved: it replaces what it covers, and no more. */
export function correctedStints(recorded: readonly Stint[], asked: AskedStint): Stint[] {
  // Whoever worked nothing else may have come back since.
  const held = asked.wholeDay ? recorded.filter(({ from }) => from >= asked.askedAt) : recorded;
  const lastOut = recorded.at(-1)?.to ?? 0;
  // An end that was still ahead was a guess, and what was recorded since is not.
  const isKnown = lastOut > Math.max(asked.askedAt, asked.from);
  const end = asked.to > asked.askedAt && isKnown ? lastOut : asked.to;
  const beside = held.filter(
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
