import { useEffect, useRef, useState } from 'react';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import { logger } from '#core/kit/logger.ts';
import { onOtherSession } from './other-tabs.ts';
import { useSessionStore } from './session-store.ts';

const FIRST_RETRY_MS = 5000;
const LONGEST_RETRY_MS = 60_000;

/**
 * Asks who is signed in, unless that is known or being asked. It asks once only: a failed load
 * leaves the status "unknown", which must not ask again. `isSettled` stays true through later loads,
 * such as the one that follows a sign-in or sign-out in another tab.
 */
export function useSessionOnArrival(): { isSettled: boolean; failure: unknown } {
  const { status, me, load } = useSessionStore();
  const hasAsked = useRef(false);
  const [failure, setFailure] = useState<unknown>(null);
  const [isSettled, setIsSettled] = useState(false);
  useEffect(() => onOtherSession(refreshSession), []);
  if (!isSettled && (me || status === 'anonymous' || failure)) setIsSettled(true);

  useEffect(() => {
    if (status !== 'unknown' || isSettled || hasAsked.current) return;
    hasAsked.current = true;
    load().catch(setFailure);
  }, [status, isSettled, load]);

  return { isSettled, failure };
}

/** While a page goes on with whom it knows: a failure is only noted, and gives null. */
export async function refreshSession(): Promise<SignedInUser | null> {
  try {
    return await useSessionStore.getState().load();
  } catch (failure) {
    logger.warn('The session was not refreshed', failure);
    return null;
  }
}

/**
 * Repeats a failed refresh of a known person's session, at growing pauses, while their page stays
 * as it is. Gives the function that stops it.
 */
export function retryFailedRefreshes(): () => void {
  let pauseMs = FIRST_RETRY_MS;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function retry() {
    pauseMs = Math.min(pauseMs * 2, LONGEST_RETRY_MS);
    void refreshSession();
  }

  function follow() {
    const { status, me } = useSessionStore.getState();
    clearTimeout(timer);
    if (status === 'ready') pauseMs = FIRST_RETRY_MS;
    if (status === 'unknown' && me) timer = setTimeout(retry, pauseMs);
  }

  follow();
  const unsubscribe = useSessionStore.subscribe(follow);
  return () => {
    unsubscribe();
    clearTimeout(timer);
  };
}
