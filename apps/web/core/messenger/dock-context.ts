import { createContext, use } from 'react';
import { createStore, useStore } from 'zustand';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import type { Failed } from '#core/routes/failure-boundary.tsx';

export type FormView = 'new' | 'group' | 'channel' | 'browse' | 'members';
export type DockView = 'list' | 'thread' | 'details' | 'search' | 'saved' | FormView;

export interface DockState {
  open: boolean;
  view: DockView;
}

/** What is in sight on the messages' own page. Null on other pages. */
export type PageState = Record<'showsThread' | 'showsList', boolean> | null;

export interface MessengerDockInputs {
  org: string;
  userId: string;
  canCall: boolean;
  canExport: boolean;
  isReadOnly: boolean;
  /** For a direct conversation. */
  onCall(conversation: Conversation): void;
  /** Shows the meeting that a call in a group or channel has made. */
  onMeeting(meetingId: string): void;
  surface?: 'dashboard' | 'world';
  liveSocket?: boolean;
  /** For messages that the member is not reading already, and wants to hear of. */
  onIncoming?(conversation: Conversation): void;
  meetingLink?(meetingId: string): string;
  toast?: boolean;
  /** The host lies over the chat, such as with its menu: a message is not read yet. */
  isCovered?: boolean;
}

export interface MessengerDockContext
  extends Pick<MessengerDockInputs, 'org' | 'userId' | 'canExport'> {
  engine: ChatEngine;
  /** In the open conversation. */
  canCall: boolean;
  dock: DockState;
  openDock(conversationId?: string): void;
  closeDock(): void;
  setDockView(view: DockView): void;
  setPage(page: PageState): void;
  call(conversation: Conversation): void;
  jumpTarget: string | null;
  jump(conversationId: string, messageId: string): void;
  statusOpen: boolean;
  setStatusOpen(isOpen: boolean): void;
}

/** What a host has for its page. Nothing where there is no host, as in the office's sheet. */
interface OfferedDock {
  messenger: MessengerDockContext | null;
  /** Its code is on its way. */
  isComing: boolean;
  /** Its code has not come. */
  failed: Failed | null;
}

export const createDockStore = () =>
  createStore<OfferedDock>(() => ({ messenger: null, isComing: false, failed: null }));

export const DockStoreContext = createContext(createDockStore());

export const useOfferedDock = (): OfferedDock => useStore(use(DockStoreContext));

/** Null without a messenger, and for the moment in which its code is on its way. */
export function useMessengerDock(): MessengerDockContext | null {
  return useStore(use(DockStoreContext), ({ messenger }) => messenger);
}
