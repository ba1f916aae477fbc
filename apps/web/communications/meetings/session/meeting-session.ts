import { create } from 'zustand';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { applyChosenDevices } from '#communications/meetings/media/chosen-devices.ts';
import { localMediaStore } from '#communications/meetings/media/local-media-store.ts';
import type { AttendeeApi } from '#communications/meetings/meeting-api.ts';
import { CommunicationsUiError } from '#communications/notices/notices.ts';
import { Latest } from '#core/async/latest.ts';
import {
  isInMeeting,
  communicationsPanelStore as panel,
} from '#world/state/communications-panel-store.ts';

interface JoinWish {
  microphone?: boolean;
  camera?: boolean;
  guestName?: string;
}

/** It outlives the panel's hosts, which come and go with the dashboard's pages. */
export const meetingSessionStore = create<{
  /** The meeting that the panel shows in place of the list. */
  shownId: string | null;
  /** In whose waiting room the person stands. */
  awaited: { id: string; wish: JoinWish } | null;
}>(() => ({ shownId: null, awaited: null }));

const joining = new Latest();
/** The join that the service has not answered yet. */
let asked: { id: string; signal: AbortSignal } | null = null;

/** The meeting that the person is in, or waits for. */
function currentMeetingId(): string | undefined {
  const state = panel.getState();
  return isInMeeting(state) ? state.meeting?.id : meetingSessionStore.getState().awaited?.id;
}

export function demandNoOtherMeeting(id?: string): void {
  const current = currentMeetingId();
  if (current && current !== id) throw new CommunicationsUiError('LEAVE_CURRENT_FIRST');
}

export function showMeeting(shownId: string | null): void {
  meetingSessionStore.setState({ shownId });
  if (!isInMeeting(panel.getState())) panel.setState({ meeting: null, error: null });
}

export function returnToMeeting(): void {
  panel.setState({ open: true, view: 'meetings' });
}

/** Ends in the meeting or in its waiting room. A failed connection is in the panel's store. */
export async function joinMeeting(api: AttendeeApi, id: string, wish: JoinWish): Promise<void> {
  demandNoOtherMeeting(id);
  if (isInMeeting(panel.getState()) || isAskingFor(id)) return;
  const signal = joining.begin();
  showMeeting(id);
  asked = { id, signal };
  const answer = await api.join(id, wish.guestName).finally(() => {
    if (asked?.signal === signal) asked = null;
  });
  if (signal.aborted) {
    // Leaving now would throw them out of their own newer join, and hang up a call.
    return id === currentMeetingId() || isAskingFor(id) ? undefined : sayLeft(api, id);
  }
  meetingSessionStore.setState({ awaited: 'waiting' in answer ? { id, wish } : null });
  if ('waiting' in answer) return;

  localMediaStore.getState().stop();
  await tolerate('Connecting to the meeting', meetingMedia.connect(answer));
  if (signal.aborted) return;
  if (!isInMeeting(panel.getState())) return sayLeft(api, id);
  await applyChosenDevices();
  // Not awaited: the browser's question about a device may stand for as long as the meeting.
  if (wish.camera && answer.grants.video) void meetingMedia.toggle('camera');
  if (wish.microphone && answer.grants.audio) void meetingMedia.microphone(true);
}

/** Devices are released at once, whether or not the service can be told. */
export async function leaveMeeting(api: AttendeeApi): Promise<void> {
  const id = currentMeetingId();
  joining.cancel();
  localMediaStore.getState().stop();
  const left = meetingMedia.disconnect();
  meetingSessionStore.setState({ awaited: null });
  showMeeting(null);
  await Promise.all([left, id && sayLeft(api, id)]);
}

function isAskingFor(id: string): boolean {
  return asked?.id === id && !asked.signal.aborted;
}

/** If this is lost, the service notices the empty place by itself. */
function sayLeft(api: AttendeeApi, id: string): Promise<void> {
  return tolerate('Leaving the meeting', api.act(id, { action: 'leave' }));
}
