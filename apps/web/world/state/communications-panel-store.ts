import { create } from 'zustand';
import type { MediaPermissions } from '#contracts/communications/media.ts';
import { leaveDialog } from './world-ui-store.ts';

export interface PersonTarget {
  kind: 'member' | 'guest';
  id: string;
  name: string;
}

export type MeetingConnection = 'idle' | 'connecting' | 'reconnecting' | 'connected' | 'failed';

export interface MeetingPeer {
  identity: string;
  name: string;
  local: boolean;
  microphone: boolean;
  camera: boolean;
  screen: boolean;
  speaking: boolean;
  /** As the room words it; "poor" is shown as a weak connection. */
  quality: string;
}

export interface PanelMeeting {
  id: string;
  title: string;
  /** Set for a meeting that is held in a room of an office. */
  worldId?: string | null;
  roomId?: string | null;
  self?: { admission: string } | null;
  /** Who stands behind an identity of the media room. */
  participants?: readonly { id: string; actorId: string }[];
}

/** One-shot messages: whoever acts on one clears it first. */
interface PanelRequests {
  requestedMeetingId: string | null;
  /** Into that meeting at once, and out of any other. */
  requestedJoin: boolean;
  requestedDirectUserId: string | null;
  requestedConversationId: string | null;
  requestedMessage: { conversationId: string; messageId: string } | null;
  requestedGeneral: boolean;
  requestedDirectTarget: PersonTarget | null;
  requestedCall: PersonTarget | null;
}

/** Written by the meeting media client alone. */
interface MeetingMediaState {
  connection: MeetingConnection;
  meeting: PanelMeeting | null;
  peers: readonly MeetingPeer[];
  grants: MediaPermissions | null;
  error: string | null;
  /** Playback waits for a gesture of the person. */
  needsAudio: boolean;
  /** Raised when the meeting's tracks change, so that tiles attach theirs again. */
  revision: number;
  reaction: { identity: string; emoji: string; at: number } | null;
  busy: boolean;
}

export interface CommunicationsPanelState extends PanelRequests, MeetingMediaState {
  open: boolean;
  /** Opened by a call alone, so hanging up closes it. */
  isForCall: boolean;
  /** A running meeting hides the page beneath. */
  coversPage: boolean;
  view: 'meetings' | 'chats';
  /** Opened at the door of this room, to meet there. */
  doorRoomId: string | null;
  chatUnread: number;
  /** The messenger's dock is there or on its way, and will take every request for a chat. */
  hasDock: boolean;
}

export const communicationsPanelStore = create<CommunicationsPanelState>(() => ({
  open: false,
  isForCall: false,
  coversPage: false,
  view: 'meetings',
  doorRoomId: null,
  chatUnread: 0,
  hasDock: false,
  requestedMeetingId: null,
  requestedJoin: false,
  requestedDirectUserId: null,
  requestedConversationId: null,
  requestedMessage: null,
  requestedGeneral: false,
  requestedDirectTarget: null,
  requestedCall: null,
  connection: 'idle',
  meeting: null,
  peers: [],
  grants: null,
  error: null,
  needsAudio: false,
  revision: 0,
  reaction: null,
  busy: false,
}));

/** Asks the connection, not `meeting`, which outlives a room that the service closed. */
export function isInMeeting({ connection }: Pick<MeetingMediaState, 'connection'>): boolean {
  return connection !== 'idle' && connection !== 'failed';
}

export const openCommunicationsPanel = () => openWith({});

export const openPanelView = (view: CommunicationsPanelState['view']) => openWith({ view });

export const openMeetingsOfRoom = (doorRoomId: string) =>
  openWith({ view: 'meetings', doorRoomId });

export const openMeetingInPanel = (meetingId: string) =>
  openWith({ view: 'meetings', requestedMeetingId: meetingId });

/**
 * Answers a call, or enters one's own. A dialog stays, with what is typed in it: it would cover the
 * panel, so the meeting begins as its small line.
 */
export function joinMeetingInPanel(meetingId: string): void {
  const request = { requestedMeetingId: meetingId, requestedJoin: true };
  const isCovered = document.querySelector('[aria-modal="true"]') !== null;
  if (isCovered) communicationsPanelStore.setState(request);
  else openForCall(request);
}

export const requestCallInPanel = (target: PersonTarget) => openForCall({ requestedCall: target });

export const openChatsPanel = () => openPanelView('chats');

export const openGeneralChat = () => openWith({ view: 'chats', requestedGeneral: true });

export const openDirectChat = (userId: string) =>
  openWith({ view: 'chats', requestedDirectUserId: userId });

export const openDirectChatTarget = (target: PersonTarget) =>
  openWith({
    view: 'chats',
    requestedDirectUserId: target.kind === 'member' ? target.id : null,
    requestedDirectTarget: target,
  });

/** In the place of a dialog or a project room's sheet, which would cover it. */
function openWith(request: Partial<CommunicationsPanelState>): void {
  leaveDialog();
  communicationsPanelStore.setState({ open: true, isForCall: false, doorRoomId: null, ...request });
}

function openForCall(request: Partial<CommunicationsPanelState>): void {
  const { open, isForCall } = communicationsPanelStore.getState();
  openWith({ view: 'meetings', isForCall: isForCall || !open, ...request });
}
