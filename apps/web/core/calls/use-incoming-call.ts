import { useEffect, useState } from 'react';
import { type Meeting, ringsFor } from '#contracts/communications/meetings.ts';
import { Latest } from '#core/async/latest.ts';
import { poll } from '#core/async/poll.ts';
import { logger } from '#core/kit/logger.ts';
import { onAnyNews } from '#core/live/use-news.ts';
import { ApiError } from '#core/service/api-error.ts';
import { communicationsRequest } from '#core/service/communications-requests.ts';

const POLL_EVERY_MS = 10_000;
/** Not 401: whoever signs in again is called again. */
const LASTING_STATUSES = [402, 403, 404];

/** What the banner reads of a meeting. */
export type CallSummary = Pick<Meeting, 'id' | 'title' | 'callStatus' | 'recipientId'>;

export function useIncomingCall(organizationId: string, userId: string) {
  const [incoming, setIncoming] = useState<CallSummary | null>(null);

  useEffect(() => {
    const latest = new Latest();
    const stopPolling = poll(lookForCall, { everyMs: POLL_EVERY_MS, alsoOn: ['focus', 'online'] });
    const stopHearing = onAnyNews(() => void lookForCall());

    function stop() {
      stopPolling();
      stopHearing();
      latest.cancel();
    }

    async function lookForCall() {
      const signal = latest.begin();
      try {
        // Every open page asks, again and again: not for years of meetings.
        const path = 'meetings?callStatus=ringing';
        const meetings = await communicationsRequest<CallSummary[]>(organizationId, path);
        if (!signal.aborted)
          setIncoming(meetings.find((meeting) => ringsFor(userId, meeting)) ?? null);
      } catch (failure) {
        if (signal.aborted) return;
        logger.debug('Could not look for calls', failure);
        setIncoming(null);
        // For good: a company without communications would be asked every ten seconds.
        if (isLastingRefusal(failure)) stop();
      }
    }

    return () => {
      stop();
      setIncoming(null);
    };
  }, [organizationId, userId]);

  /** Until the next poll. */
  const dismiss = () => setIncoming(null);
  return { incoming, dismiss };
}

function isLastingRefusal(failure: unknown): boolean {
  return failure instanceof ApiError && LASTING_STATUSES.includes(failure.status);
}
