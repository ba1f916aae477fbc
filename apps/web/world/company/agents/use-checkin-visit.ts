/*
 * Turns the check-in visit of the live store into a phase by the clock: 'walking' for walkMs after
 * receivedAt, 'here' for the dwell time, then 'none'. Two timers renew the clock just after each
 * boundary.
 */
import { useEffect, useState } from 'react';
import { CHECKIN_DWELL_MS } from '#contracts/assistant/checkins.ts';
import { type CheckinVisit, useLiveStore } from '#core/live/live-store.ts';

/** So that the moment has surely passed when the timer fires. */
const SLACK_MS = 50;

export function useCheckinVisit() {
  const visit = useLiveStore(({ checkinVisit }) => checkinVisit);
  const [now, setNow] = useState(() => performance.now());
  useEffect(() => {
    if (!visit) return;
    const arrival = visit.receivedAt + visit.walkMs;
    const timers = [arrival, arrival + CHECKIN_DWELL_MS].map((moment) =>
      setTimeout(() => setNow(performance.now()), moment - performance.now() + SLACK_MS),
    );
    return () => timers.forEach(clearTimeout);
  }, [visit]);
  return { phase: phaseOf(visit, now), agentId: visit?.agentId };
}

function phaseOf(visit: CheckinVisit | null, now: number) {
  if (!visit || visit.answering) return 'none';
  // Negative when the visit came after the clock was last read, which rightly counts as walking.
  const elapsed = now - visit.receivedAt;
  if (elapsed < visit.walkMs) return 'walking';
  return elapsed < visit.walkMs + CHECKIN_DWELL_MS ? 'here' : 'none';
}
