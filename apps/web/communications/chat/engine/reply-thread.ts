import type { ThreadReplyOptions } from '#communications/chat/chat-engine.ts';
import { mergeMessages } from '#communications/chat/message-list.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';
import { Latest } from '#core/async/latest.ts';
import { withRetryKey } from '#core/service/retry-keys.ts';
import { type ChatSession, quietly } from './chat-session.ts';
import { messageInput } from './message-input.ts';

const THREAD_PAGE = 200;

/** The one message whose replies are shown. */
export class ReplyThread {
  readonly #session: ChatSession;
  readonly #loads = new Latest();
  #isShown = false;
  /** Its replies are on their way before the panel shows. */
  #isJustOpened = false;

  constructor(session: ChatSession) {
    this.#session = session;
  }

  open(root: ChatMessage): void {
    // Whoever opens it once more has its panel before them already.
    this.#isJustOpened = !this.#isShown || this.#session.state.threadRoot?.id !== root.id;
    this.#session.set({ threadRoot: root, threadMessages: [] });
    quietly(this.load());
  }

  setShown(isShown: boolean): void {
    this.#isShown = isShown;
    if (!isShown) return;
    if (!this.#isJustOpened) quietly(this.refresh());
    this.#isJustOpened = false;
  }

  /** To load replies is to read them: not from another page, nor while the tab is hidden. */
  async refresh(): Promise<void> {
    if (this.#isShown && !document.hidden) await this.load();
  }

  close(): void {
    this.#loads.cancel();
    this.#session.set({ threadRoot: null });
  }

  async load(): Promise<void> {
    const session = this.#session;
    const root = session.state.threadRoot;
    if (!root) return;
    const signal = this.#loads.begin();
    const query = { thread: root.id, limit: THREAD_PAGE };
    const [first = root, ...replies] = (await session.api.messages(root.conversationId, query))
      .items;
    if (signal.aborted) return;
    const [threadRoot] = mergeMessages([root], [first]);
    const threadMessages = mergeMessages(session.state.threadMessages, replies);
    session.set({ threadRoot, threadMessages });
  }

  update(message: ChatMessage): void {
    const { threadRoot, threadMessages } = this.#session.state;
    if (threadRoot?.id === message.id) this.#session.set({ threadRoot: message });
    if (threadMessages.some(({ id }) => id === message.id)) this.#merge(message);
  }

  /** It has no local copy: the same text sent again after a failure keeps its client id. */
  async reply(root: ChatMessage, body: string, options: ThreadReplyOptions): Promise<ChatMessage> {
    const { api } = this.#session;
    const { mentions, mentionAll, alsoInChannel } = options;
    const reply = await withRetryKey(`reply/${root.id}`, body, (clientId) =>
      api.send(root.conversationId, {
        ...messageInput(clientId, body, { mentions, mentionAll }),
        threadRootId: root.id,
        alsoInChannel: alsoInChannel || undefined,
      }),
    );
    if (this.#session.state.threadRoot?.id === root.id) this.#merge(reply);
    await quietly(this.load());
    return reply;
  }

  #merge(reply: ChatMessage): void {
    this.#session.set({
      threadMessages: mergeMessages(this.#session.state.threadMessages, [reply]),
    });
  }
}
