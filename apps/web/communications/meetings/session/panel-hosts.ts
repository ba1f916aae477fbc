import { useEffect, useId } from 'react';
import { create } from 'zustand';
import { dropDraft } from '#communications/meetings/list/draft-store.ts';
import { guestMeetingApi, meetingApi } from '#communications/meetings/meeting-api.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { leaveMeeting } from './meeting-session.ts';

const hostsStore = create<readonly { id: string; org: string }[]>(() => []);

/**
 * True for the oldest panel on the page. When a company's last panel goes, its meeting is left:
 * no microphone stays open without a control that closes it.
 */
export function useIsDrawingHost(org: string): boolean {
  const id = useId();
  useEffect(() => {
    hostsStore.setState((hosts) => [...hosts, { id, org }], true);
    return () => {
      hostsStore.setState((hosts) => hosts.filter((host) => host.id !== id), true);
      // Its successor may mount in the same commit.
      queueMicrotask(() => {
        if (hostsStore.getState().some((host) => host.org === org)) return;
        dropDraft();
        void leaveMeeting(org ? meetingApi(org) : guestMeetingApi);
        if (communicationsPanelStore.getState().view === 'meetings') {
          communicationsPanelStore.setState({ open: false });
        }
      });
    };
  }, [id, org]);
  return hostsStore((hosts) => hosts[0]?.id === id);
}
