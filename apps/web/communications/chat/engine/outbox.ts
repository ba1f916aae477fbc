import type { SendOptions } from '#communications/chat/chat-engine.ts';
import {
  addPendingMessage,
  isLocal,
  markMessageFailed,
  type PendingDraft,
} from '#communications/chat/message-list.ts';
import { commsText } from '#communications/notices/labels.ts';
import type { ChatAttachment, ChatMessage, ReplyQuote } from '#contracts/communications/chat.ts';
import type { ChatMessageInput } from '#contracts/communications/chat-forms.ts';
import { deviceStorage } from '#core/browser/web-storage.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import type { ChatSession } from './chat-session.ts';
import type { ConversationList } from './conversation-list.ts';
import { messageInput } from './message-input.ts';
import type { Timeline } from './timeline.ts';
import { Shelf } from './unsent-store.ts';

interface Letter {
  copy: PendingDraft;
  /** A retry sends it unchanged: the service knows it again by its client id. */
  input: ChatMessageInput;
  /** What the error line says of it. */
  failure?: unknown;
}

/** Messages from the press of "Send" until the service has confirmed them. */
export class Outbox {
  readonly #session: ChatSession;
  readonly #list: ConversationList;
  readonly #timeline: Timeline;
  /** By client id. */
  readonly #letters = new Map<string, Letter>();
  readonly #shelf: Shelf<Letter>;
  /** By conversation. A message waits for the one before it, so that neither overtakes. */
  readonly #lastPost = new Map<string, Promise<void>>();
  /** By client id, what lets the next message go once this one is known to have arrived. */
  readonly #letNextGo = new Map<string, () => void>();

  constructor(session: ChatSession, list: ConversationList, timeline: Timeline) {
    this.#session = session;
    this.#list = list;
    this.#timeline = timeline;
    this.#shelf = new Shelf(deviceStorage, 'outbox', session);
  }

  send(conversationId: string, body: string, options: SendOptions, attachments: ChatAttachment[]) {
    const clientId = crypto.randomUUID();
    const sender = { userId: this.#session.userId, name: this.#ownName(conversationId) };
    const replyTo = options.replyTo && quoteOf(options.replyTo);
    const shown = body || (options.poll ? `📊 ${options.poll.question}` : '');
    return this.#deliver({
      copy: { conversationId, clientId, body: shown, attachments, replyTo, ...sender },
      input: messageInput(clientId, body, options, attachments),
    });
  }

  async retry({ conversationId, clientId }: ChatMessage): Promise<void> {
    const letter = this.#letters.get(clientId ?? '');
    const isFailedCopy = (message: ChatMessage) => message.clientId === clientId && message.failed;
    if (!letter || !this.#timeline.messagesOf(conversationId).some(isFailedCopy)) return;
    this.#timeline.change(conversationId, (held) => held.filter((one) => !isFailedCopy(one)));
    await this.#deliver(letter);
  }

  discard({ conversationId, clientId, id }: ChatMessage): void {
    this.#timeline.change(conversationId, (held) => held.filter((one) => one.id !== id));
    this.#forget(clientId ?? '');
  }

  /** What an earlier page or engine could not send stands below the newest message, as failed. */
  restore(conversationId: string): void {
    const left = Object.values(this.#shelf.all()).filter(
      ({ copy }) => copy.conversationId === conversationId && !this.#letters.has(copy.clientId),
    );
    const now = Date.now();
    for (const [place, letter] of left.entries()) {
      const { clientId } = letter.copy;
      const copy = { ...letter.copy, sentAt: new Date(now - left.length + place).toISOString() };
      this.#letters.set(clientId, letter);
      this.#timeline.change(conversationId, (held) =>
        markMessageFailed(addPendingMessage(held, copy), clientId),
      );
    }
  }

  /** A page of messages may bring one whose answer was lost. Gives the way to stop. */
  watchForConfirmed(): () => void {
    return this.#session.store.subscribe(({ messages }, before) => {
      if (messages === before.messages || this.#letters.size === 0) return;
      for (const message of messages) {
        const clientId = message.clientId ?? '';
        const letter = this.#letters.get(clientId);
        if (!letter || isLocal(message)) continue;
        this.#forget(clientId);
        // Whoever still reads "try again" writes the same once more.
        if (letter.failure === this.#session.state.error) this.#session.set({ error: null });
      }
    });
  }

  releaseAll(): void {
    for (const letter of this.#letters.values()) releasePreviews(letter);
  }

  async #deliver(letter: Letter): Promise<void> {
    const { conversationId, clientId } = letter.copy;
    this.#letters.set(clientId, letter);
    this.#shelf.put(clientId, withoutPreviews(letter));
    this.#timeline.change(conversationId, (held) => addPendingMessage(held, letter.copy));
    try {
      const message = await this.#postInTurn(letter);
      // A page that brought it meanwhile may know more, such as a first reaction.
      if (this.#isUnconfirmed(letter)) this.#timeline.merge(conversationId, [message]);
      this.#list.noteSent(message);
    } catch (failure) {
      // Only the answer was lost when a page has brought the message itself.
      if (this.#session.hasEnded || this.#isUnconfirmed(letter)) {
        this.#timeline.change(conversationId, (held) => markMessageFailed(held, clientId));
        letter.failure = failure;
        throw failure;
      }
    }
    this.#forget(clientId);
  }

  #postInTurn({ copy: { conversationId, clientId }, input }: Letter): Promise<ChatMessage> {
    const post = () => {
      this.#session.demandAlive();
      return this.#session.api.send(conversationId, input);
    };
    const posted = (this.#lastPost.get(conversationId) ?? Promise.resolve()).then(post);
    // An answer may never come, although a page has brought the message itself.
    const settled = new Promise<void>((resolve) => {
      this.#letNextGo.set(clientId, resolve);
      posted.then(
        () => resolve(),
        () => resolve(),
      );
    });
    this.#lastPost.set(conversationId, settled);
    return posted;
  }

  #isUnconfirmed({ copy }: Letter): boolean {
    const held = this.#timeline.messagesOf(copy.conversationId);
    return held.some((message) => message.clientId === copy.clientId && isLocal(message));
  }

  #forget(clientId: string): void {
    releasePreviews(this.#letters.get(clientId));
    this.#letters.delete(clientId);
    this.#letNextGo.get(clientId)?.();
    this.#letNextGo.delete(clientId);
    this.#shelf.remove(clientId);
  }

  #ownName(conversationId: string): string {
    const participants = this.#list.find(conversationId)?.participants;
    const me = participants?.find(({ userId }) => userId === this.#session.userId);
    return me?.name ?? commsText(usePreferences.getState().language, 'chatYou');
  }
}

function releasePreviews(letter: Letter | undefined): void {
  for (const { previewUrl } of letter?.copy.attachments ?? []) {
    if (previewUrl) URL.revokeObjectURL(previewUrl);
  }
}

/** Their addresses end with the page. */
function withoutPreviews({ copy, input }: Letter): Letter {
  const attachments = copy.attachments?.map(({ previewUrl: _, ...file }) => file);
  return { copy: { ...copy, attachments }, input };
}

function quoteOf({ id, name, body, deletedAt }: ChatMessage): ReplyQuote {
  return { id, name, body, deleted: Boolean(deletedAt) };
}
