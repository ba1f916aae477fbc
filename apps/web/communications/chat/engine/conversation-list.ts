import {
  unreadTotal,
  updateConversation,
  upsertConversation,
} from '#communications/chat/message-list.ts';
import type { ChatChange, ChatMessage, Conversation } from '#contracts/communications/chat.ts';
import { useOwnQuiet } from '#core/messenger/own-quiet.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { ChatSession } from './chat-session.ts';

/** The member's conversations, and the news among them. */
export class ConversationList {
  readonly #session: ChatSession;
  readonly #onIncoming: (conversation: Conversation) => void;
  readonly #onSent: (conversationId: string, body: string) => void;
  readonly #isWrittenTo: (conversationId: string) => boolean;
  /** Still shown for what is being written to it, though it was left elsewhere or archived. */
  goneId: string | null = null;
  /** For each conversation, the last message of somebody else that a list has shown. */
  readonly #lastHeard = new Map<string, string>();
  /** For each list on its way, what was heard meanwhile. */
  readonly #heardMeanwhile = new Set<Conversation[]>();
  #loadsBegun = 0;
  #loadShown = 0;

  constructor(
    session: ChatSession,
    onIncoming: (conversation: Conversation) => void,
    onSent: (conversationId: string, body: string) => void,
    isWrittenTo: (conversationId: string) => boolean,
  ) {
    this.#session = session;
    this.#onIncoming = onIncoming;
    this.#onSent = onSent;
    this.#isWrittenTo = isWrittenTo;
  }

  find(id: string | null): Conversation | undefined {
    return this.#session.state.conversations.find((conversation) => conversation.id === id);
  }

  async load(): Promise<void> {
    const load = ++this.#loadsBegun;
    const heard: Conversation[] = [];
    this.#heardMeanwhile.add(heard);
    const answer = this.#session.api.conversations();
    const conversations = await answer.finally(() => this.#heardMeanwhile.delete(heard));
    if (load < this.#loadShown) return;
    this.#noteOwnPresence(conversations);
    const newest = heard.reduce<readonly Conversation[]>(updateConversation, conversations);
    this.#show(this.#withWrittenTo(newest));
    this.#loadShown = load;
    // A failure from before the first list is over now.
    if (this.#session.state.status !== 'ready') this.#session.set({ status: 'ready', error: null });
  }

  /** In a large company the list is long: it is loaded only when the change does not say enough. */
  async follow({ conversationId, listed }: ChatChange): Promise<void> {
    if (!listed || !this.find(conversationId)) return this.load();
    this.#noteOwnPresence([listed]);
    for (const heard of this.#heardMeanwhile) heard.push(listed);
    this.#show(updateConversation(this.#session.state.conversations, listed));
  }

  upsert(conversation: Conversation): void {
    this.#show(upsertConversation(this.#session.state.conversations, conversation));
  }

  noteRead(id: string): void {
    if (this.find(id)?.unreadCount) this.#change(id, { unreadCount: 0 });
  }

  noteSent({ conversationId, id, body, sentAt, name }: ChatMessage): void {
    // The service's event can be quicker than its answer.
    if ((this.find(conversationId)?.lastMessage?.sentAt ?? '') >= sentAt) return;
    this.#change(conversationId, { lastMessage: { id, body, sentAt, name, mine: true } });
  }

  #withWrittenTo(newest: readonly Conversation[]): readonly Conversation[] {
    const open = this.find(this.#session.state.selectedId);
    const isGone = open !== undefined && newest.every(({ id }) => id !== open.id);
    const stays = isGone && this.#isWrittenTo(open.id);
    this.goneId = stays ? open.id : null;
    return stays ? [...newest, open] : newest;
  }

  /** Before anything sounds: the office, a phone or another tab may have asked for quiet. */
  #noteOwnPresence(conversations: readonly Conversation[]): void {
    const { userId } = this.#session;
    const people = conversations.flatMap(({ participants }) => participants);
    const own = people.find((person) => person.userId === userId && person.presence);
    if (own) useOwnQuiet.setState({ isDoNotDisturb: own.presence === 'dnd' });
  }

  #change(id: string, changes: Partial<Conversation>): void {
    const { conversations } = this.#session.state;
    this.#show(conversations.map((held) => (held.id === id ? { ...held, ...changes } : held)));
  }

  #show(conversations: readonly Conversation[]): void {
    if (this.#session.hasEnded) return;
    const sent = conversations.filter((conversation) => this.#hasNewOwn(conversation));
    this.#session.set({ conversations });
    for (const { id, lastMessage } of sent) this.#onSent(id, lastMessage?.body ?? '');
    const chatUnread = unreadTotal(conversations);
    if (communicationsPanelStore.getState().chatUnread !== chatUnread) {
      communicationsPanelStore.setState({ chatUnread });
    }
    this.#announceNews(conversations);
  }

  #hasNewOwn({ id, lastMessage }: Conversation): boolean {
    const known = this.find(id);
    if (!known || !lastMessage?.mine) return false;
    return lastMessage.sentAt > (known.lastMessage?.sentAt ?? '');
  }

  #announceNews(conversations: readonly Conversation[]): void {
    const isFirstList = this.#loadShown === 0;
    for (const conversation of conversations) {
      const { id, lastMessage } = conversation;
      if (!lastMessage || lastMessage.mine || this.#lastHeard.get(id) === lastMessage.id) continue;
      this.#lastHeard.set(id, lastMessage.id);
      if (!isFirstList && !lastMessage.deleted) this.#onIncoming(conversation);
    }
  }
}
