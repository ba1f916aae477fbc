/*
 * Builds a chat engine from an identity: a session, the parts that share it, and one flat table of
 * operations over them. Page events, broadcast messages, timers and panel requests become calls on
 * those parts, which put what is shown into the session's state. Listening begins with `start`,
 * and the function it returns first ends the subscriptions, then saves the draft and releases what
 * the parts still hold.
 */
import type { ChatOperations } from '#communications/chat/chat-engine.ts';
import { isNewsFor } from '#communications/chat/message-list.ts';
import type { Conversation } from '#contracts/communications/chat.ts';
import { poll } from '#core/async/poll.ts';
import { notifyNewChatMessage } from '#core/desktop/chat-notifications.ts';
import { followNews } from '#core/live/use-news.ts';
import { onLookAgain } from '#core/resources/look-again.ts';
import { offerPeople } from '#core/service/offered-people.ts';
import { isSessionEnd, onInterruptionEnd } from '#core/session/interruption.ts';
import { type ChatIdentity, ChatSession, quietly } from './chat-session.ts';
import {
  conversationOperations,
  fetchPeople,
  lookups,
  readingOperations,
} from './conversation-operations.ts';
import { Conversations } from './conversations.ts';
import { messageOperations, writingOperations } from './message-operations.ts';
import { takePanelRequests } from './panel-requests.ts';
import { type ChatTransport, followTransport } from './transports.ts';

const PRESENCE_EVERY_MS = 60_000;

/** Does nothing until `start`. That and `follow` each give the way to stop. */
export function createChatEngine(
  identity: ChatIdentity,
  onIncoming: (conversation: Conversation) => void,
) {
  const session = new ChatSession(identity);
  const chat = new Conversations(session, (conversation) => {
    // What is no news for this member reaches neither the callback nor the desktop, though its
    // arrival has already been noted for typing.
    if (!isNewsFor(identity.userId, conversation)) return;
    onIncoming(conversation);
    notifyNewChatMessage(conversation);
  });
  const operations: ChatOperations = {
    ...readingOperations(chat),
    ...writingOperations(chat),
    ...messageOperations(chat),
    ...conversationOperations(chat),
    ...lookups(session),
  };
  return {
    store: session.store,
    operations,
    start: () => start(chat),
    follow: (transport: ChatTransport) => followTransport(chat, transport),
  };
}

function start(chat: Conversations): () => void {
  const { session } = chat;
  // Stopping sets this flag, so an engine that is started again must clear it, or drafts would no
  // longer be saved to the service.
  session.hasEnded = false;
  const stops = [
    listenToPage(chat),
    chat.outbox.watchForConfirmed(),
    takePanelRequests(chat),
    onLookAgain(() => chat.refresh()),
    offerPeople({
      people: () => session.state.people ?? [],
      async refresh() {
        const people = await fetchPeople(session);
        session.set({ people });
        return people;
      },
    }),
    onInterruptionEnd(() => {
      // Other errors stay, since the end of an interruption says nothing about them.
      if (isSessionEnd(session.state.error)) session.set({ error: null });
    }),
  ];
  if (session.isFullMessenger) {
    quietly(chat.drafts.load());
    stops.push(signalPresence(session), followOwnSettings(session));
  }
  return () => {
    for (const stop of stops) stop();
    // Must come before `hasEnded` is set: from then on a draft is only shelved on the device and
    // no longer sent to the service.
    chat.drafts.saveNow();
    chat.typing.clear();
    chat.files.releaseAll();
    chat.outbox.releaseAll();
    session.hasEnded = true;
  };
}

function listenToPage(chat: Conversations): () => void {
  const lifetime = new AbortController();
  const until = { signal: lifetime.signal };
  const channel = new BroadcastChannel(`velkari-chat:${chat.session.org}`);
  // Wrapped so that the event is not passed on: `chat.refresh` would take it for a change and
  // follow that instead of loading everything.
  const refresh = () => chat.refresh();

  // This listener has no abort signal; closing the channel ends it.
  channel.addEventListener('message', refresh);
  document.addEventListener('visibilitychange', () => document.hidden || refresh(), until);
  window.addEventListener('velkari:live-joined', refresh, until);
  window.addEventListener('focus', () => chat.readMarks.markRead(), until);
  // A keystroke is saved only after a pause, so leaving the page within that time has to save at
  // once.
  window.addEventListener('pagehide', () => chat.drafts.saveNow(), until);
  window.addEventListener('storage', (event) => chat.drafts.hear(event), until);
  window.addEventListener(
    'velkari:communications',
    ({ detail }) => detail?.conversationId && chat.refresh(detail),
    until,
  );
  window.addEventListener(
    'velkari:communications-typing',
    ({ detail }) => chat.typing.hear(detail ?? {}),
    until,
  );
  return () => {
    lifetime.abort();
    channel.close();
  };
}

/** Quiet may have been chosen on the phone. A hidden page asks too, since it also sounds. */
function followOwnSettings(session: ChatSession): () => void {
  const load = () => quietly(lookups(session).memberSettings());
  load();
  return followNews(load);
}

function signalPresence({ api }: ChatSession): () => void {
  // A hidden page sends no signal, though the timer runs on; focus brings one without waiting for
  // the next minute.
  const signal = () => document.hidden || quietly(api.signalPresence());
  return poll(signal, { everyMs: PRESENCE_EVERY_MS, alsoOn: ['focus'] });
}
