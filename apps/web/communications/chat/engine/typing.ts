/*
 * Signals that the member is typing, and keeps the others who type in the session's state. Each
 * signal heard gives its person an entry with an end time. A sweep starts with the first entry,
 * drops those that have run out, and stops once none is left.
 */
import type { ChatTyping, Conversation, TypingEntry } from '#contracts/communications/chat.ts';
import { type ChatSession, quietly } from './chat-session.ts';

const SIGNAL_EVERY_MS = 3000;
const ENTRY_LIFE_MS = 4000;
const SWEEP_EVERY_MS = 500;

/** Who is typing in the open conversation. */
export class Typing {
  readonly #session: ChatSession;
  #signalledAt = Number.NEGATIVE_INFINITY;
  #sweep: ReturnType<typeof setInterval> | undefined;

  constructor(session: ChatSession) {
    this.#session = session;
  }

  signal(): void {
    const { selectedId } = this.#session.state;
    // At most one signal goes out in 3 s. That is shorter than the 4 s an entry lives, so someone
    // who types on stays listed.
    if (!selectedId || Date.now() - this.#signalledAt < SIGNAL_EVERY_MS) return;
    this.#signalledAt = Date.now();
    quietly(this.#session.api.signalTyping(selectedId));
  }

  hear({ conversationId = '', typing: person }: Partial<ChatTyping>): void {
    const session = this.#session;
    if (!session.isOpen(conversationId) || !person || person.userId === session.userId) return;
    // The person's earlier entry goes, so each is listed once, with a fresh end time.
    const others = session.state.typing.filter(({ userId }) => userId !== person.userId);
    const entry = { userId: person.userId, name: person.name, until: Date.now() + ENTRY_LIFE_MS };
    session.set({ typing: [...others, entry] });
    this.#sweep ??= setInterval(
      () => this.#keep(({ until }) => until > Date.now()),
      SWEEP_EVERY_MS,
    );
  }

  /** Whoever has sent their message is done with it. */
  noteArrived({ id, lastMessage }: Conversation): void {
    const isSender = ({ userId }: TypingEntry) => userId === lastMessage?.senderUserId;
    if (this.#session.isOpen(id)) this.#keep((entry) => !isSender(entry));
  }

  clear(): void {
    this.#keep(() => false);
  }

  #keep(isTyping: (entry: TypingEntry) => boolean): void {
    const held = this.#session.state.typing;
    const typing = held.filter(isTyping);
    // A sweep that removes nothing leaves the state alone and so causes no drawing.
    if (typing.length < held.length) this.#session.set({ typing });
    if (typing.length > 0) return;
    clearInterval(this.#sweep);
    this.#sweep = undefined;
  }
}
