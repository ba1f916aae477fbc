import { todayIso } from '#contracts/calendar-days.ts';
import { MINUTE_MS } from '#contracts/durations.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { expectAnotherTry } from '#core/kit/second-presses.ts';
import { mayBeDone } from '#core/service/retry-keys.ts';
import { useSessionStore } from '#core/session/session-store.ts';

const LONG_MS = 30 * MINUTE_MS;

const followers = new Set<() => void>();
let stopLooking = () => {};

/**
 * Calls back when a day has begun, here or for one of the person's companies, and when they come
 * back to the window after long. Never while the page is hidden: it is told when it is shown again.
 * Also when a change of theirs got no answer.
 */
export function onLookAgain(follow: () => void): () => void {
  if (followers.size === 0) stopLooking = startLooking();
  followers.add(follow);
  return () => {
    followers.delete(follow);
    if (followers.size === 0) stopLooking();
  };
}

/** Only the service knows what became of a change without an answer, so all that is shown asks. */
export function lookAgainAfter(failure: unknown): void {
  if (!mayBeDone(failure)) return;
  expectAnotherTry();
  tellFollowers();
}

function tellFollowers(): void {
  for (const follow of [...followers]) follow();
}

function startLooking(): () => void {
  let days = today();
  let lastThere = Date.now();

  function look() {
    if (document.hidden) return;
    const isBack = document.hasFocus() && Date.now() - lastThere > LONG_MS;
    if (document.hasFocus()) lastThere = Date.now();
    if (!isBack && days === today()) return;
    days = today();
    tellFollowers();
  }

  const stop = new AbortController();
  window.addEventListener('focus', look, stop);
  document.addEventListener('visibilitychange', look, stop);
  const timer = setInterval(look, MINUTE_MS);
  stop.signal.addEventListener('abort', () => clearInterval(timer));
  return () => stop.abort();
}

/** A colleague's Monday may begin while it is Sunday here. */
function today(): string {
  const { memberships = [] } = useSessionStore.getState().me ?? {};
  const now = Date.now();
  return [
    todayIso(),
    ...memberships.map(({ timezone = 'UTC' }) => dayInZone(now, timezone)),
  ].join();
}
