import { create } from 'zustand';
import { meetingMedia } from '#communications/media/meeting-media.ts';
import { tolerate } from '#communications/media/tolerate.ts';
import { applyChosenDevices } from '#communications/meetings/media/chosen-devices.ts';
import { localMediaStore } from '#communications/meetings/media/local-media-store.ts';
import type { AttendeeApi } from '#communications/meetings/meeting-api.ts';
import { CommunicationsUiError } from '#communications/notices/notices.ts';
import {
  isInMeeting,
  communicationsPanelStore as panel,
} from '#world/state/communications-panel-store.ts';

interface JoinWish {
  microphone?: boolean;
  camera?: boolean;
  guestName?: string;
}

/** On the way into a meeting: asking for it, in its waiting room, or being connected. */
interface Entry {
  id: string;
  step: 'asking' | 'waiting' | 'connecting';
  wish: JoinWish;
}

/** With the room that the panel's store describes, this says which meeting the person is in. */
export const meetingSessionStore = create<{
  /** The meeting that the panel shows in place of the list. */
  shownId: string | null;
  entry: Entry | null;
}>(() => ({ shownId: null, entry: null }));

const session = meetingSessionStore.getState;

/** The meeting that the person is in, or waits for. */
export function currentMeetingId(): string | undefined {
  const state = panel.getState();
  if (isInMeeting(state)) return state.meeting?.id;
  const { entry } = session();
  return entry?.step === 'waiting' ? entry.id : undefined;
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

/** What they come in with, while they wait at the door. */
export function changeWish(wish: JoinWish): void {
  const { entry } = session();
  if (entry?.step === 'waiting') meetingSessionStore.setState({ entry: { ...entry, wish } });
}

export function stopWaiting(): void {
  if (session().entry?.step === 'waiting') meetingSessionStore.setState({ entry: null });
}

/** Ends in the meeting or in its waiting room. A failed connection is in the panel's store. */
export async function joinMeeting(api: AttendeeApi, id: string, wish: JoinWish): Promise<void> {
  demandNoOtherMeeting(id);
  if (isInMeeting(panel.getState()) || isAskingFor(id)) return;
  showMeeting(id);
  const asking = step({ id, step: 'asking', wish });
  const answer = await api.join(id, wish.guestName).catch((failure) => {
    if (session().entry === asking) meetingSessionStore.setState({ entry: null });
    throw failure;
  });
  if (session().entry !== asking) {
    // Leaving now would throw them out of their own newer join, and hang up a call.
    return id === currentMeetingId() || isAskingFor(id) ? undefined : sayLeft(api, id);
  }
  if ('waiting' in answer) return void step({ id, step: 'waiting', wish });

  const connecting = step({ id, step: 'connecting', wish });
  localMediaStore.getState().stop();
  await tolerate('Connecting to the meeting', meetingMedia.connect(answer));
  if (session().entry !== connecting) return;
  meetingSessionStore.setState({ entry: null });
  if (!isInMeeting(panel.getState())) return sayLeft(api, id);
  await applyChosenDevices();
  // Not awaited: the browser's question about a device may stand for as long as the meeting.
  if (wish.camera && answer.grants.video) void meetingMedia.toggle('camera');
  if (wish.microphone && answer.grants.audio) void meetingMedia.microphone(true);
}

/** Devices are released at once, whether or not the service can be told. */
export async function leaveMeeting(api: AttendeeApi): Promise<void> {
  const id = currentMeetingId();
  localMediaStore.getState().stop();
  const left = meetingMedia.disconnect();
  meetingSessionStore.setState({ entry: null });
  showMeeting(null);
  await Promise.all([left, id && sayLeft(api, id)]);
}

/** The entry itself tells a late answer whether it is still awaited. */
function step(entry: Entry): Entry {
  meetingSessionStore.setState({ entry });
  return entry;
}

function isAskingFor(id: string): boolean {
  const { entry } = session();
  return entry?.step === 'asking' && entry.id === id;
}

/** If this is lost, the service notices the empty place by itself. */
function sayLeft(api: AttendeeApi, id: string): Promise<void> {
  return tolerate('Leaving the meeting', api.act(id, { action: 'leave' }));
}
