import { create } from 'zustand';

interface VisitChatState {
  open: boolean;
  unread: number;
  /** The member whose conversation the chat opens next. */
  target: string | null;
  /** To whom the visit may write; null until it is known. */
  contacts: readonly string[] | null;
  /** The last meeting found in a message. */
  meetingId: string | null;
}

export const visitChatStore = create<VisitChatState>(() => ({
  open: false,
  unread: 0,
  target: null,
  contacts: null,
  meetingId: null,
}));

export function openVisitChat(target: string | null = null): void {
  visitChatStore.setState({ open: true, target });
}
