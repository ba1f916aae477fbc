import { useInterval } from '#core/async/use-interval.ts';

const EVERY_MS = { threads: 60_000, mailboxes: 30_000 };

/** A page that becomes visible again waits for the next tick. */
export function useLookingForMail(
  among: keyof typeof EVERY_MS,
  look: () => void,
  enabled: boolean,
): void {
  useInterval(() => document.hidden || look(), enabled ? EVERY_MS[among] : null);
}
