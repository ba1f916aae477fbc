/*
 * Announces the meeting this tab is connected to on a BroadcastChannel named after the user, and
 * leaves the meeting of this tab when another tab announces a different one.
 */
import { useEffect } from 'react';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { currentMeetingId, leaveMeeting } from './meeting-session.ts';
import type { Panel } from './panel-context.ts';

/** Whoever enters another meeting in a second tab must not go on being heard in the first. */
export function useOtherTabs({ org, api, userId }: Pick<Panel, 'org' | 'api' | 'userId'>): void {
  const enteredId = communicationsPanelStore(
    ({ connection, meeting }) => connection === 'connected' && meeting?.id,
  );
  useEffect(() => {
    if (!org) return;
    const channel = new BroadcastChannel(`velkari-meeting:${userId}`);
    // A channel does not hear its own posts, so a tab never puts itself out. The same id in two
    // tabs is let be.
    channel.addEventListener('message', ({ data }) => {
      const id = currentMeetingId();
      if (id && id !== data) void leaveMeeting(api);
    });
    if (enteredId) channel.postMessage(enteredId);
    return () => channel.close();
  }, [org, api, userId, enteredId]);
}
