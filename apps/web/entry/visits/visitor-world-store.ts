import { create } from 'zustand';
import type {
  EventOffer,
  OfficeCallRequest,
  OfficeDeskState,
} from '#contracts/visitors/office-frames.ts';
import type { OfficeChat, OfficeInsideView } from '#contracts/visitors/office-inside.ts';

const MOST_NOTICES = 4;

interface OfficeChatHandoff {
  id: string;
  label: string;
  text: string;
  /** The chat sends `text` at once, as the visitor's message. */
  send: boolean;
}

export interface VisitorNotice {
  id: string;
  text: string;
  at: number;
  action?: { label: string; run(): void };
}

export interface OfficeEventState extends EventOffer {
  /** Whoever has `left` may return while the event lasts. */
  phase: 'joining' | 'live' | 'failed' | 'left';
  needsGesture: boolean;
  canSpeak: boolean;
  speaking: boolean;
  canShare: boolean;
  sharing: boolean;
  /** A moderator could give the floor. */
  canRaiseHand: boolean;
  handRaised: boolean;
  screen: MediaStreamTrack | null;
  screenEntityId: string | null;
}

interface VisitorWorld {
  view: OfficeInsideView | null;
  desk: OfficeDeskState | null;
  chatOpen: boolean;
  chatHandoff: OfficeChatHandoff | null;
  /** Outlives the visit: the goodbye offers to go on writing there. */
  lastChat: OfficeChat | null;
  requests: readonly OfficeCallRequest[];
  calls: readonly OfficeCallRequest[];
  notices: readonly VisitorNotice[];
  event: OfficeEventState | null;
}

/** Desks, calls, events and notices of the office, on the visitor's side and on the host's. */
export const visitorWorldStore = create<VisitorWorld>(() => ({
  view: null,
  desk: null,
  chatOpen: false,
  chatHandoff: null,
  lastChat: null,
  requests: [],
  calls: [],
  notices: [],
  event: null,
}));

export function addVisitorNotice(text: string, action?: VisitorNotice['action']): void {
  const notice = { id: Math.random().toString(36).slice(2), text, at: Date.now(), action };
  visitorWorldStore.setState(({ notices }) => ({
    notices: [...notices, notice].slice(-MOST_NOTICES),
  }));
}

export function removeVisitorNotice(id: string): void {
  visitorWorldStore.setState(({ notices }) => ({
    notices: notices.filter((notice) => notice.id !== id),
  }));
}

export function resetVisitorWorld(): void {
  visitorWorldStore.setState(({ lastChat }) => ({
    ...visitorWorldStore.getInitialState(),
    lastChat,
  }));
}

export function chatAddressOf({ chatOrigin, widgetPublicId }: OfficeChat): string {
  return `${chatOrigin.replace(/\/$/, '')}/chat/c/${encodeURIComponent(widgetPublicId)}`;
}
