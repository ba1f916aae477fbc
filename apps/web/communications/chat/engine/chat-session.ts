import { createStore } from 'zustand/vanilla';
import { type ChatApi, chatApi } from '#communications/chat/chat-api.ts';
import type { ChatState, ChatSurface, Run } from '#communications/chat/chat-engine.ts';
import { logger } from '#core/kit/logger.ts';
import { lookAgainAfter } from '#core/resources/look-again.ts';
import { hasCode } from '#core/service/api-error.ts';

const CHAT_UNAVAILABLE_CODES: readonly string[] = ['FOUNDATION_DISABLED', 'FORBIDDEN'];

/** Without what is computed from the rest, or known by the host. */
export type HeldState = Omit<ChatState, 'unread' | 'selected' | 'isReadOnly'>;

export interface ChatIdentity {
  org: string;
  userId: string;
  surface: ChatSurface;
}

const FIRST_STATE: HeldState = {
  status: 'loading',
  conversations: [],
  selectedId: null,
  messages: [],
  cursor: null,
  threadLoading: false,
  readMark: null,
  busy: false,
  loadingEarlier: false,
  error: null,
  streaming: false,
  pendingFiles: [],
  uploads: [],
  typing: [],
  threadRoot: null,
  threadMessages: [],
  people: null,
  peopleFailed: false,
};

/** What the parts of one engine share: who is chatting, the service, and the state. */
export class ChatSession {
  readonly org: string;
  readonly userId: string;
  readonly surface: ChatSurface;
  readonly api: ChatApi;
  readonly store = createStore(() => FIRST_STATE);
  /** Once the host is gone, late answers change nothing. */
  hasEnded = false;
  #runs = 0;

  constructor({ org, userId, surface }: ChatIdentity) {
    this.org = org;
    this.userId = userId;
    this.surface = surface;
    this.api = chatApi(org);
  }

  get state(): HeldState {
    return this.store.getState();
  }

  /** The panel's compact tab keeps no drafts on the service, and signals no presence. */
  get isFullMessenger(): boolean {
    return this.surface !== 'panel';
  }

  isOpen(conversationId: string): boolean {
    return !this.hasEnded && this.state.selectedId === conversationId;
  }

  /** For what has waited its turn: by now somebody else may have signed in. */
  demandAlive(): void {
    if (this.hasEnded) throw new Error('The chat was closed.');
  }

  /** Nothing is drawn again unless a value differs. */
  set(changes: Partial<HeldState>): void {
    const differs = ([name, value]: [string, unknown]) => Reflect.get(this.state, name) !== value;
    if (!this.hasEnded && Object.entries(changes).some(differs)) this.store.setState(changes);
  }

  async run(work: () => Promise<unknown>): Run {
    this.#runs++;
    this.set({ busy: true, error: null });
    try {
      await work();
      return true;
    } catch (failure) {
      this.fail(failure);
      lookAgainAfter(failure);
      return false;
    } finally {
      this.set({ busy: --this.#runs > 0 });
    }
  }

  fail(failure: unknown): void {
    const error = failure instanceof Error ? failure : new Error(String(failure));
    const withoutList = isChatRefused(error) ? 'unavailable' : 'error';
    this.set({ error, status: this.state.status === 'ready' ? 'ready' : withoutList });
  }
}

export function isChatRefused(failure: unknown): boolean {
  return hasCode(failure, ...CHAT_UNAVAILABLE_CODES);
}

/** For what nobody asked for, and the next tick or event repairs. */
export async function quietly(work: Promise<unknown>): Promise<void> {
  await work.catch((failure) => logger.debug('A request of the chat failed', failure));
}
