import { isLocal, mergeMessages } from '#communications/chat/message-list.ts';
import type { ChatMessage, MessagePage } from '#contracts/communications/chat.ts';
import type { ChatSession } from './chat-session.ts';

const PAGE = 20;
const AROUND_PAGE = 40;
const CATCH_UP_PAGE = 200;
const MOST_PAGES_BETWEEN = 15;

/** One opening of a conversation. Answers count only while theirs is the present one. */
interface Visit {
  id: string;
  /** Up to this time no message is missing. Null until a page has arrived. */
  completeUntil: string | null;
  loadsBegun: number;
  loadShown: number;
}

/** The messages of the open conversation. */
export class Timeline {
  readonly #session: ChatSession;
  #visit: Visit | null = null;
  /** By conversation: local copies outlast a visit elsewhere, or a failed text would be lost. */
  readonly #unsent = new Map<string, readonly ChatMessage[]>();

  constructor(session: ChatSession) {
    this.#session = session;
  }

  async open(id: string): Promise<void> {
    this.close();
    const visit = { id, completeUntil: null, loadsBegun: 0, loadShown: 0 };
    this.#visit = visit;
    const messages = this.#unsent.get(id) ?? [];
    this.#session.set({ selectedId: id, messages, cursor: null, threadLoading: true });
    try {
      await this.#loadNewest(visit);
    } catch (failure) {
      if (this.#visit === visit) throw failure;
    } finally {
      if (this.#visit === visit) this.#session.set({ threadLoading: false });
    }
  }

  close(): void {
    if (this.#visit) this.#unsent.set(this.#visit.id, this.#session.state.messages.filter(isLocal));
    this.#visit = null;
    this.#session.set({ threadLoading: false, loadingEarlier: false });
  }

  /** Of a conversation that is not open, only the local copies are held. */
  messagesOf(id: string): readonly ChatMessage[] {
    return this.#visit?.id === id ? this.#session.state.messages : (this.#unsent.get(id) ?? []);
  }

  holds(messageId: string): boolean {
    return this.#visit !== null && this.#session.state.messages.some(({ id }) => id === messageId);
  }

  change(id: string, change: (held: readonly ChatMessage[]) => readonly ChatMessage[]): void {
    const messages = change(this.messagesOf(id));
    if (this.#visit?.id === id) this.#session.set({ messages });
    else this.#unsent.set(id, messages.filter(isLocal));
  }

  merge(id: string, arrived: readonly ChatMessage[]): void {
    this.change(id, (held) => mergeMessages(held, arrived));
  }

  /** Adds nothing: a reply that stays in its thread does not belong here. */
  update(message: ChatMessage): void {
    if (this.holds(message.id)) this.merge(message.conversationId, [message]);
  }

  /** `changedId` names a message that may lie beyond the newest page. */
  async refresh(changedId?: string): Promise<void> {
    const visit = this.#visit;
    if (!visit) return;
    const newest = await this.#loadNewest(visit);
    if (!changedId || !this.holds(changedId) || newest.some(({ id }) => id === changedId)) return;
    const { items } = await this.#session.api.messages(visit.id, { around: changedId, limit: 1 });
    for (const message of items) this.update(message);
  }

  async loadEarlier(): Promise<void> {
    const session = this.#session;
    const visit = this.#visit;
    const { cursor, loadingEarlier } = session.state;
    if (!visit || !cursor || loadingEarlier) return;
    session.set({ loadingEarlier: true });
    try {
      const page = await session.api.messages(visit.id, { limit: PAGE, before: cursor });
      if (this.#visit !== visit) return;
      const messages = mergeMessages(session.state.messages, page.items);
      session.set({ messages, cursor: page.nextCursor, loadingEarlier: false });
    } catch (failure) {
      if (this.#visit !== visit) return;
      session.fail(failure);
      session.set({ loadingEarlier: false });
    }
  }

  /** With all that lies between, unless that is thousands: a gap would read as if there were none. */
  async loadAround(id: string, messageId: string): Promise<void> {
    const { api } = this.#session;
    const visit = this.#visit;
    const around = await api.messages(id, { around: messageId, limit: AROUND_PAGE });
    const endsAt = timesOf(around.items).at(-1) ?? '';
    const between: ChatMessage[] = [];
    let { cursor } = this.#session.state;
    for (let pages = 0; cursor && this.#visit === visit && pages < MOST_PAGES_BETWEEN; pages++) {
      const page = await api.messages(id, { limit: CATCH_UP_PAGE, before: cursor });
      between.push(...page.items);
      cursor = page.nextCursor;
      if ((timesOf(page.items)[0] ?? '') <= endsAt) break;
    }
    if (this.#visit !== visit || visit?.id !== id) return;
    const messages = mergeMessages(this.#session.state.messages, [...around.items, ...between]);
    this.#session.set({ messages, cursor });
  }

  async #loadNewest(visit: Visit): Promise<ChatMessage[]> {
    const load = ++visit.loadsBegun;
    const { items, nextCursor } = await this.#fetchSince(visit);
    if (this.#visit !== visit || load < visit.loadShown) return [];
    const messages = mergeMessages(this.#session.state.messages, items);
    const isFirstPage = visit.completeUntil === null;
    visit.loadShown = load;
    visit.completeUntil = timesOf(items).at(-1) ?? '';
    this.#session.set(isFirstPage ? { messages, cursor: nextCursor } : { messages });
    return items;
  }

  /** The newest page and, after a time without a connection, all that lies between. */
  async #fetchSince({ id, completeUntil }: Visit): Promise<MessagePage> {
    const { api } = this.#session;
    let { items, nextCursor } = await api.messages(id, { limit: PAGE });
    while (nextCursor && completeUntil !== null && (timesOf(items)[0] ?? '') > completeUntil) {
      const earlier = await api.messages(id, { limit: CATCH_UP_PAGE, before: nextCursor });
      const missed = earlier.items.filter(({ sentAt }) => sentAt >= completeUntil);
      items = [...missed, ...items];
      nextCursor = missed.length < earlier.items.length ? null : earlier.nextCursor;
    }
    return { items, nextCursor };
  }
}

function timesOf(messages: readonly ChatMessage[]): string[] {
  return messages.map(({ sentAt }) => sentAt).sort();
}
