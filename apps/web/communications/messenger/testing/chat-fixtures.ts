/*
 * Builds the chat data and the engine that messenger tests work with. The builders fill in
 * defaults, while the engine really stores drafts and tells their watchers, and answers its other
 * actions with mocks.
 */
import { vi } from 'vitest';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import type { ChatAttachment, ChatMessage, Conversation } from '#contracts/communications/chat.ts';

export const TEAM: Conversation = {
  id: 'team',
  kind: 'group',
  name: 'Team',
  participants: [
    { userId: 'me', personId: 'me', name: 'Lena Brandt' },
    { userId: 'omar', personId: 'omar', name: 'Omar Haddad' },
    { userId: 'ines', personId: 'ines', name: 'Ines Carvalho' },
  ],
  unreadCount: 0,
  starred: false,
  notifyLevel: 'all',
  canManage: false,
  pinnedCount: 0,
  receipts: true,
  createdAt: '2026-01-01T00:00:00.000Z',
};

/**
 * The given fields are spread last and win over the defaults; two messages built without an id
 * both get 'm1'.
 */
export function messageWith(fields: Partial<ChatMessage> = {}): ChatMessage {
  return {
    id: 'm1',
    conversationId: TEAM.id,
    body: 'Hello',
    name: 'Omar Haddad',
    senderUserId: 'omar',
    sentAt: new Date().toISOString(),
    attachments: [],
    reactions: [],
    replyTo: null,
    editedAt: null,
    deletedAt: null,
    ...fields,
  };
}

export function fileWith(name: string, fields: Partial<ChatAttachment> = {}): ChatAttachment {
  return {
    id: name,
    fileId: name,
    name,
    mimeType: 'image/png',
    size: 340_000,
    kind: 'image',
    ...fields,
  };
}

/** Keeps drafts, and notes what rows and composer ask of it. */
export function notingEngine(pendingFiles: ChatAttachment[] = []) {
  const drafts = new Map<string, string>();
  const watchers = new Set<() => void>();
  // Makes a new mock per call, so that calls to send and to vote are counted apart; each resolves
  // to true.
  const run = () => vi.fn(async () => true);
  const engine: Partial<ChatEngine> = {
    pendingFiles,
    uploads: [],
    draftFor: (id) => drafts.get(id) ?? '',
    setDraft(id, text) {
      drafts.set(id, text);
      for (const tell of watchers) tell();
    },
    watchDrafts(tell) {
      watchers.add(tell);
      return () => watchers.delete(tell);
    },
    notifyTyping: vi.fn(),
    setThreadShown: vi.fn(),
    attach: vi.fn(async (_file, name) => fileWith(name)),
    dropUpload: vi.fn(),
    send: run(),
    schedule: run(),
    replyInThread: run(),
    react: run(),
    save: run(),
    vote: run(),
  };
  // Only the members set above exist: despite the cast, a test that reaches for another one finds
  // undefined.
  return vi.mocked(engine as ChatEngine);
}
