/*
 * Chooses how news of conversations reaches a surface, and keeps it coming until told to stop. A
 * timer refreshes the chat at a pace set by the shared `streaming` flag, while events of the
 * stream are passed on as window events. Each switch of that flag restarts the timer, and a switch
 * to streaming also loads what was missed.
 */
import type { ChatSurface } from '#communications/chat/chat-engine.ts';
import { announceNews } from '#core/live/use-news.ts';
import { followStream } from '#core/service/shared-stream.ts';
import type { Conversations } from './conversations.ts';

export type ChatTransport = 'socket' | 'stream' | 'poll';

const COMMS_POLL_INTERVALS = { visible: 10_000, hidden: 45_000, streaming: 60_000 } as const;

/** A list that came before the stream stands would have to be loaded again. */
const FIRST_LIST_WAITS_MS = 1000;

const STREAM_RETRY = { firstMs: 2000, longestMs: 60_000 };

export function chatTransport(
  surface: ChatSurface,
  liveSocket: boolean,
  streamsAvailable: boolean,
): ChatTransport {
  // A world without its live socket falls through to the stream, while a panel polls even where
  // streams are available.
  if (surface === 'world' && liveSocket) return 'socket';
  return surface !== 'panel' && streamsAvailable ? 'stream' : 'poll';
}

/** Until the returned function is called. The office's socket makes its window events itself. */
export function followTransport(chat: Conversations, transport: ChatTransport): () => void {
  const { session } = chat;
  let stopPolling = () => {};
  let wasCutOff = false;
  const firstList = setTimeout(loadFirst, transport === 'stream' ? FIRST_LIST_WAITS_MS : 0);

  function loadFirst(): void {
    // If the stream is up before the delay has passed, the timer must not load the list a second
    // time.
    clearTimeout(firstList);
    if (session.state.status === 'loading')
      chat.list.load().catch((failure) => session.fail(failure));
  }

  function setStreaming(streaming: boolean): void {
    stopPolling();
    session.set({ streaming });
    // Comes after `streaming` is set, because the first wait reads it to choose its pace.
    stopPolling = keepPolling(chat);
    // Nobody repeats the events of the time in between.
    if (!streaming) return;
    if (session.state.status === 'loading') loadFirst();
    else chat.refresh();
  }

  // A socket counts as streaming from the start, so its first list is loaded at once.
  setStreaming(transport === 'socket');
  const stopStream =
    transport === 'stream'
      ? followStream(session.api.streamAddress(), {
          readyEvent: 'ready',
          retry: STREAM_RETRY,
          onEvent: passToWindow,
          onConnected(isUp) {
            if (isUp !== session.state.streaming) setStreaming(isUp);
            // It also ends with a change of the member's rights.
            if (isUp && wasCutOff) announceNews();
            // News is announced only when an up report follows a down one, so a first connection
            // that succeeds announces nothing.
            wasCutOff = !isUp;
          },
        })
      : undefined;

  return () => {
    clearTimeout(firstList);
    stopStream?.();
    stopPolling();
  };
}

function passToWindow(event: string, data: unknown): void {
  // `Object` turns null into an empty object, which can be taken apart without throwing.
  const { conversationId, messageId, listed, userId, name } = Object(data);
  if (event === 'changed') {
    const detail = { conversationId, messageId, listed };
    window.dispatchEvent(new CustomEvent('velkari:communications', { detail }));
  } else if (event === 'typing' && userId) {
    const detail = { conversationId, typing: { userId, name } };
    window.dispatchEvent(new CustomEvent('velkari:communications-typing', { detail }));
  }
}

function keepPolling(chat: Conversations): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;

  function wait(): void {
    const shown = document.hidden ? 'hidden' : 'visible';
    // Streaming outranks visibility: a hidden tab waits 60 s with a stream and 45 s without.
    const pace = chat.session.state.streaming ? 'streaming' : shown;
    timer = setTimeout(async () => {
      if (chat.session.state.status !== 'unavailable') await chat.refresh();
      // Stopping clears `timer`, so a refresh still under way at that moment does not begin
      // another wait.
      if (timer !== undefined) wait();
    }, COMMS_POLL_INTERVALS[pace]);
  }

  wait();
  return () => {
    clearTimeout(timer);
    timer = undefined;
  };
}
