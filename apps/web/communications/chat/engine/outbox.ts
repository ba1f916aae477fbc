import type { SendOptions } from '#communications/chat/chat-engine.ts';
import {
  addPendingMessage,
  isLocal,
  markMessageFailed,
  type PendingDraft,
} from '#communications/chat/message-list.ts';
import { commsText } from '#communications/notices/labels.ts';
import type { ChatAttachment, ChatMessage, ReplyQuote } from '#contracts/chat.ts';
import type { ChatMessageInput } from '#contracts/chat-forms.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import type { ChatSession } from './chat-session.ts';
import type { ConversationList } from './conversation-list.ts';
import { messageInput } from './message-input.ts';
import { releasePreviews } from './pending-files.ts';
import type { Timeline } from './timeline.ts';

interface Letter {
  copy: PendingDraft;
  /** A retry sends it unchanged: the service knows it again by its client id. */
  input: ChatMessageInput;
}

/** Messages from the press of "Send" until the service has confirmed them. */
export class Outbox {
  readonly #session: ChatSession;
  readonly #list: ConversationList;
  readonly #timeline: Timeline;
  readonly #letters = new Map<string, Letter>();
  /** By conversation. A message waits for the one before it, so that neither overtakes. */
  readonly #lastPost = new Map<string, Promise<unknown>>();

  constructor(session: ChatSession, list: ConversationList, timeline: Timeline) {
    this.#session = session;
    this.#list = list;
    this.#timeline = timeline;
  }

  send(conversationId: string, body: string, options: SendOptions, attachments: ChatAttachment[]) {
    const clientId = crypto.randomUUID();
    const sender = { userId: this.#session.userId, name: this.#ownName(conversationId) };
    const replyTo = options.replyTo && quoteOf(options.replyTo);
    return this.#deliver({
      copy: { conversationId, clientId, body, attachments, replyTo, ...sender },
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

  releaseAll(): void {
    for (const letter of this.#letters.values()) this.#release(letter);
  }

  async #deliver(letter: Letter): Promise<void> {
    const { conversationId, clientId } = letter.copy;
    this.#letters.set(clientId, letter);
    this.#timeline.change(conversationId, (held) => addPendingMessage(held, letter.copy));
    try {
      const message = await this.#postInTurn(letter);
      // A page that brought it meanwhile may know more, such as a first reaction.
      if (this.#isUnconfirmed(letter)) this.#timeline.merge(conversationId, [message]);
      this.#list.noteSent(message);
    } catch (failure) {
      // Only the answer was lost when a page has brought the message itself.
      if (this.#isUnconfirmed(letter)) {
        this.#timeline.change(conversationId, (held) => markMessageFailed(held, clientId));
        throw failure;
      }
    }
    this.#release(letter);
  }

  #postInTurn({ copy: { conversationId }, input }: Letter): Promise<ChatMessage> {
    const post = () => {
      // By now somebody else may have signed in.
      if (this.#session.hasEnded) throw new Error('The chat was closed.');
      return this.#session.api.send(conversationId, input);
    };
    const posted = (this.#lastPost.get(conversationId) ?? Promise.resolve()).then(post, post);
    this.#lastPost.set(conversationId, posted);
    return posted;
  }

  #isUnconfirmed({ copy }: Letter): boolean {
    const held = this.#timeline.messagesOf(copy.conversationId);
    return held.some((message) => message.clientId === copy.clientId && isLocal(message));
  }

  #release({ copy }: Letter): void {
    releasePreviews(copy.attachments ?? []);
    this.#letters.delete(copy.clientId);
  }

  #ownName(conversationId: string): string {
    const participants = this.#list.find(conversationId)?.participants;
    const me = participants?.find(({ userId }) => userId === this.#session.userId);
    return me?.name ?? commsText(usePreferences.getState().language, 'chatYou');
  }
}

function quoteOf({ id, name, body, deletedAt }: ChatMessage): ReplyQuote {
  return { id, name, body, deleted: Boolean(deletedAt) };
}
