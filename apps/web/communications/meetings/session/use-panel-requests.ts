import { useEffect, useEffectEvent } from 'react';
import { meetingApi } from '#communications/meetings/meeting-api.ts';
import { ringsFor } from '#communications/meetings/meeting-rules.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import {
  type PersonTarget,
  communicationsPanelStore as store,
} from '#world/state/communications-panel-store.ts';
import { demandNoOtherMeeting, joinMeeting, showMeeting } from './meeting-session.ts';
import type { Panel } from './panel-context.ts';

/** Takes the meetings and calls that other areas ask the panel for. */
export function usePanelRequests({ org, api, userId, action }: Panel): void {
  const keys = useRetryKeys();
  const hasRequest = store((state) => Boolean(state.requestedMeetingId || state.requestedCall));

  async function open(id: string) {
    demandNoOtherMeeting(id);
    showMeeting(id);
    const meeting = await api.detail(id);
    // Who was put into the waiting room from elsewhere goes on waiting here.
    if (meeting.self?.admission === 'waiting') await joinMeeting(api, id, {});
    else if (ringsFor(userId, meeting)) await joinMeeting(api, id, { microphone: true });
  }

  async function call(company: string, { id, name }: PersonTarget) {
    demandNoOtherMeeting();
    showMeeting(null);
    const request = { type: 'direct_call' as const, title: name, invitees: [id] };
    const made = await keys.once([id], (key) => meetingApi(company).create(request, { key }));
    await joinMeeting(api, made.id, { microphone: true });
  }

  const take = useEffectEvent(() => {
    const { requestedMeetingId, requestedCall } = store.getState();
    store.setState({ requestedMeetingId: null, requestedCall: null });
    if (!org) return;
    // A second press while the first call is being placed must not ring twice.
    if (requestedCall && action.busyKey !== 'call') {
      void action.run(() => call(org, requestedCall), { key: 'call' });
    } else if (requestedMeetingId) void action.run(() => open(requestedMeetingId));
  });

  useEffect(() => {
    if (hasRequest) take();
  }, [hasRequest]);
}
