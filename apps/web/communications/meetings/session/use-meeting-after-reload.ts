import { useEffect, useEffectEvent } from 'react';
import { keepMeeting, takeKeptMeeting } from '#core/calls/kept-meeting.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { currentMeetingId, joinMeeting, leaveMeeting, returnToMeeting } from './meeting-session.ts';
import type { Panel } from './panel-context.ts';

/** A meeting goes on when its page is loaded again. A guest's cannot: their token is stored nowhere. */
export function useMeetingAfterReload({ org, api, userId, action, isWaiting }: Panel): void {
  const keep = useEffectEvent(({ persisted }: PageTransitionEvent) => {
    const id = currentMeetingId();
    // At the door nothing else tells that a guest went, and the host would let in nobody.
    if (!org && isWaiting && !persisted) void leaveMeeting(api);
    if (!org || !id) return;
    const { peers, open } = communicationsPanelStore.getState();
    const { microphone = false, camera = false } = peers[0] ?? {};
    keepMeeting({ organizationId: org, userId, id, microphone, camera, isPanelOpen: open });
  });

  const returnAfterReload = useEffectEvent(() => {
    const kept = org ? takeKeptMeeting() : null;
    if (kept?.organizationId !== org || kept.userId !== userId) return;
    if (kept.isPanelOpen) returnToMeeting();
    void action.run(async () => {
      try {
        await joinMeeting(api, kept.id, kept);
      } catch (failure) {
        // It may be over by now, and the panel says so.
        returnToMeeting();
        throw failure;
      }
    });
  });

  useEffect(() => {
    returnAfterReload();
    // Before the room hears that the page goes, and is left.
    window.addEventListener('pagehide', keep, { capture: true });
    return () => window.removeEventListener('pagehide', keep, { capture: true });
  }, []);
}
