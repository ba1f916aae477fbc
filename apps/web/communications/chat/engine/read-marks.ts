import type { ChatMessage } from '#contracts/communications/chat.ts';
import { type ChatSession, quietly } from './chat-session.ts';
import type { ConversationList } from './conversation-list.ts';

/** The open conversation counts as read once it has loaded, and only while the member looks at it. */
export class ReadMarks {
  readonly #session: ChatSession;
  readonly #list: ConversationList;
  #isViewing = false;
  #isMarkingUnread = false;

  constructor(session: ChatSession, list: ConversationList) {
    this.#session = session;
    this.#list = list;
  }

  setViewing(isViewing: boolean): void {
    const hasBegun = isViewing && !this.#isViewing;
    this.#isViewing = isViewing;
    if (hasBegun) this.markRead();
  }

  markRead(): void {
    const { api, state, hasEnded } = this.#session;
    const id = state.selectedId;
    const isRead = this.#isViewing && !this.#isMarkingUnread && !state.threadLoading;
    if (!id || !isRead || hasEnded) return;
    quietly(api.markRead(id).then(() => this.#list.noteRead(id)));
  }

  /** The service's event can be quicker than its answer, and must not have it read again. */
  async markUnread({ conversationId, id }: ChatMessage, close: () => void): Promise<void> {
    this.#isMarkingUnread = true;
    try {
      await this.#session.api.markUnread(conversationId, { messageId: id });
      if (this.#session.isOpen(conversationId)) close();
    } finally {
      this.#isMarkingUnread = false;
    }
    await quietly(this.#list.load());
  }
}
