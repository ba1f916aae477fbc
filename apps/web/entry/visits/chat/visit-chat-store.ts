import { create } from 'zustand';

interface VisitChatState {
  open: boolean;
  unread: number;
  /** The member whose conversation the chat opens next. */
  target: string | null;
  /** The last meeting found in a message. */
  meetingId: string | null;
}

export const visitChatStore = create<VisitChatState>(() => ({
  open: false,
  unread: 0,
  target: null,
  meetingId: null,
}));

export function openVisitChat(target: string | null = null): void {
  visitChatStore.setState({ open: true, target });
}
