import { useEffect, useEffectEvent } from 'react';
import { meetingApi } from '#communications/meetings/meeting-api.ts';
import { ringsFor } from '#contracts/communications/meetings.ts';
import { hasCode } from '#core/service/api-error.ts';
import {
  type PersonTarget,
  communicationsPanelStore as store,
} from '#world/state/communications-panel-store.ts';
import {
  currentMeetingId,
  demandNoOtherMeeting,
  joinMeeting,
  leaveMeeting,
  showMeeting,
} from './meeting-session.ts';
import type { Panel } from './panel-context.ts';

/** Takes the meetings and calls that other areas ask the panel for. */
export function usePanelRequests({ org, api, userId, action }: Panel): void {
  const hasRequest = store((state) => Boolean(state.requestedMeetingId || state.requestedCall));

  async function open(id: string, atOnce: boolean) {
    if (atOnce && currentMeetingId() !== id) await leaveMeeting(api);
    demandNoOtherMeeting(id);
    showMeeting(id);
    if (atOnce) return joinMeeting(api, id, { microphone: true });
    const meeting = await api.detail(id);
    // Who was put into the waiting room from elsewhere goes on waiting here.
    if (meeting.self?.admission === 'waiting') await joinMeeting(api, id, {});
    else if (ringsFor(userId, meeting)) await joinMeeting(api, id, { microphone: true });
  }

  async function call(company: string, { id, name }: PersonTarget) {
    demandNoOtherMeeting();
    showMeeting(null);
    const request = { type: 'direct_call' as const, title: name, invitees: [id] };
    const ring = () => meetingApi(company).create(request);
    const made = await ring();
    await joinMeeting(api, made.id, { microphone: true }).catch(async (failure) => {
      if (!hasCode(failure, 'CALL_EXPIRED', 'MEETING_ENDED')) throw failure;
      // After a lost answer, the call of then answers for this one.
      const { callStatus } = await api.detail(made.id);
      if (callStatus !== 'missed' && callStatus !== 'ended') throw failure;
      await joinMeeting(api, (await ring()).id, { microphone: true });
    });
  }

  const take = useEffectEvent(() => {
    const { requestedMeetingId, requestedJoin, requestedCall } = store.getState();
    store.setState({ requestedMeetingId: null, requestedJoin: false, requestedCall: null });
    if (!org) return;
    // A second press while the first call is being placed must not ring twice.
    if (requestedCall && action.busyKey !== 'call') {
      void action.run(() => call(org, requestedCall), { key: 'call' });
    } else if (requestedMeetingId) void action.run(() => open(requestedMeetingId, requestedJoin));
  });

  useEffect(() => {
    if (hasRequest) take();
  }, [hasRequest]);
}
