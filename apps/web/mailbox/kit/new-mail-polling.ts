import { useInterval } from '#core/async/use-interval.ts';

export const LOOK_FOR_MAIL_MS = { threads: 60_000, mailboxes: 30_000 };

/** A page that becomes visible again waits for the next tick. */
export function usePollWhileVisible(callback: () => void, everyMs: number, enabled = true): void {
  useInterval(() => document.hidden || callback(), enabled ? everyMs : null);
}
