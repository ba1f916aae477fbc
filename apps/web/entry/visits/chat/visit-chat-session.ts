/*
 * Holds the conversations of a visit and keeps them in step with the server. Lists and messages
 * are fetched with the visit's token and merged into the session's own store, which the chat sheet
 * reads. The unread count, contact ids and last offered meeting go to the shared visitChatStore
 * for the rest of the page. start must come before answers are accepted, and dispose makes late
 * ones be dropped.
 */
import { createStore } from 'zustand';
import {
  addPendingMessage,
  markMessageFailed,
  mergeMessages,
  unreadTotal,
  upsertConversation,
} from '#communications/chat/message-list.ts';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { ChatMessage, Conversation } from '#contracts/communications/chat.ts';
import type { VisitContact } from '#contracts/visitors/visits.ts';
import { visitRequest } from '#core/service/guest-requests.ts';
import { isOwnMessage, meetingIdFromText, newClientId } from '#rules/visitors/visit-chat-rules.ts';
import { visitChatStore } from './visit-chat-store.ts';

type Thread = readonly ChatMessage[];

export interface VisitChatView {
  /** Null until the first answer. */
  contacts: readonly VisitContact[] | null;
  /**
   * Filled together with contacts from one pair of requests, so the two lists belong to the same
   * moment.
   */
  conversations: readonly Conversation[];
  active: Conversation | null;
  /** By conversation, as the drafts are: going back to the list loses nothing that was typed. */
  threads: Readonly<Record<string, Thread>>;
  drafts: Readonly<Record<string, string>>;
  failure: unknown;
}

/** The conversations of one visit. No method rejects: what is worth telling becomes `failure`. */
export class VisitChatSession {
  readonly store = createStore<VisitChatView>(() => ({
    contacts: null,
    conversations: [],
    active: null,
    threads: {},
    drafts: {},
    failure: null,
  }));
  readonly #token: string;
  readonly #visitId: string;
  #isRunning = false;
  /**
   * Numbers for list requests: the last one sent, and the newest one whose answer was put on show.
   */
  #listsAsked = 0;
  #listShown = 0;

  constructor(token: string, visitId: string) {
    this.#token = token;
    this.#visitId = visitId;
  }

  start(): void {
    this.#isRunning = true;
  }

  /** The next visit must not be offered this one's meeting. */
  dispose(): void {
    // Cleared before the reset, so an answer still under way cannot write this visit's data back
    // into the shared store.
    this.#isRunning = false;
    visitChatStore.setState(visitChatStore.getInitialState());
  }

  refresh(): Promise<void> {
    return this.#telling(() => this.#catchUp());
  }

  /** For ticks and live news: the next one tries again. */
  refreshQuietly(): Promise<void> {
    return this.#catchUp().catch(() => {});
  }

  /**
   * The conversation turns active at once, so messages kept from earlier are visible during the
   * load. The list is fetched afterwards because loading marks the messages as read and the counts
   * change with it.
   */
  open(conversation: Conversation): Promise<void> {
    this.store.setState({ active: conversation });
    return this.#telling(async () => {
      await this.#loadMessages(conversation.id);
      await this.#loadList();
    });
  }

  openDirect(userId: string): Promise<void> {
    // Leaves the conversation on show before asking, so a failure appears over the list and not
    // over someone else's thread.
    this.backToList();
    return this.#telling(async () => {
      const conversation = await this.#ask<Conversation>('conversations/direct', { userId });
      this.store.setState(({ conversations }) => ({
        conversations: upsertConversation(conversations, conversation),
      }));
      // open handles its own failures, so nothing from it reaches the outer #telling.
      await this.open(conversation);
    });
  }

  backToList(): void {
    this.store.setState({ active: null, failure: null });
  }

  setDraft(conversationId: string, text: string): void {
    this.store.setState(({ drafts }) => ({ drafts: { ...drafts, [conversationId]: text } }));
  }

  /** Sent again under its client id, a message arrives once. */
  send(conversationId: string, body: string, clientId = newClientId()): Promise<void> {
    // The visit's id stands as the author, which is how isOwnMessage can tell the visitor's
    // messages from received ones.
    const pending = { conversationId, clientId, body, name: '', userId: this.#visitId };
    // The message is in the thread before the request leaves; the client id is what later links it
    // to the answer or to the failed mark.
    this.#change(conversationId, (thread) => addPendingMessage(thread, pending));
    return this.#telling(async () => {
      try {
        const path = encoded`conversations/${conversationId}/messages`;
        const sent = await this.#ask<ChatMessage>(path, { body, clientId });
        this.#change(conversationId, (thread) => mergeMessages(thread, [sent]));
      } catch (failure) {
        this.#change(conversationId, (thread) => markMessageFailed(thread, clientId));
        // Thrown on so that #telling also shows it as the failure; the mark alone stays on the
        // message.
        throw failure;
      }
    });
  }

  /** Loading marks as read, so it waits until the chat is shown. */
  async #catchUp(): Promise<void> {
    await this.#loadList();
    const { active, conversations } = this.store.getState();
    // Only the active conversation counts here; unread messages in others change the list but load
    // no thread.
    const hasNews = conversations.some(({ id, unreadCount }) => id === active?.id && unreadCount);
    // It may have arrived: only its answer was lost.
    const hasFailed = () =>
      this.store.getState().threads[active?.id ?? '']?.some(({ failed }) => failed);
    // Remembered before the load, to tell afterwards whether the merge has settled each failed
    // message.
    const hadFailed = hasFailed();
    if (!active || !(hasNews || hadFailed) || !visitChatStore.getState().open) return;
    await this.#loadMessages(active.id);
    if (hadFailed && !hasFailed()) this.store.setState({ failure: null });
    // The counts fetched above date from before the messages were marked as read, so they are
    // fetched again.
    await this.#loadList();
  }

  async #loadList(): Promise<void> {
    const asked = ++this.#listsAsked;
    const [contacts, conversations] = await Promise.all([
      this.#ask<VisitContact[]>('contacts'),
      this.#ask<Conversation[]>('conversations'),
    ]);
    // Answers may overtake each other. If requests 1 and 2 are out and 2 answers first, #listShown
    // is 2, and the late answer 1 is dropped as 1 < 2.
    if (!this.#isRunning || asked < this.#listShown) return;
    this.#listShown = asked;
    this.store.setState({ contacts, conversations });
    visitChatStore.setState({
      unread: unreadTotal(conversations),
      contacts: contacts.map(({ userId }) => userId),
    });
    this.#offerMeetingIn(conversations.map(({ lastMessage }) => lastMessage?.body));
  }

  async #loadMessages(id: string): Promise<void> {
    const { items } = await this.#ask<{ items: Thread }>(encoded`conversations/${id}/messages`);
    // After dispose the messages are neither shown nor marked as read.
    if (!this.#isRunning) return;
    this.#change(id, (thread) => mergeMessages(thread, items));
    const received = items.filter((message) => !isOwnMessage(message, this.#visitId));
    // The items are reversed so that the search starts from the end of the thread, and the
    // visitor's own messages are left out.
    this.#offerMeetingIn(received.map(({ body }) => body).reverse());
    await this.#ask(encoded`conversations/${id}/read`, {});
  }

  /**
   * Takes the first meeting id found. When there is none the earlier offer stays, so ordinary
   * messages do not withdraw it.
   */
  #offerMeetingIn(newestFirst: (string | undefined)[]): void {
    const meetingId = newestFirst.map(meetingIdFromText).find(Boolean);
    if (meetingId) visitChatStore.setState({ meetingId });
  }

  #change(id: string, change: (thread: Thread) => Thread): void {
    this.store.setState(({ threads }) => ({
      threads: { ...threads, [id]: change(threads[id] ?? []) },
    }));
  }

  /**
   * Clears the old failure before the action runs and stores a new one in place of rejecting, so
   * callers may ignore the promise.
   */
  async #telling(act: () => Promise<void>): Promise<void> {
    this.store.setState({ failure: null });
    await act().catch((failure: unknown) => this.store.setState({ failure }));
  }

  async #ask<Answer>(path: string, body?: object): Promise<Answer> {
    const answer = await visitRequest<Answer>(this.#token, path, body);
    // Null is turned into a failure here, so the callers can destructure and map the answer
    // without checks.
    if (answer === null) throw new Error('The answer could not be read.');
    return answer;
  }
}
