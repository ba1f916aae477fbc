/*
 * Delays a deletion so that it can be undone, while hiding the message at once. One message waits
 * at a time, held in a ref for the sending and as an id in state for the timer and the button.
 * Time running out, another deletion, leaving the page and unmounting all send it.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import type { ChatMessage } from '#contracts/communications/chat.ts';

const UNDO_MS = 5000;

/** It is reported as done at once, so only "Undo" calls it off: every other way out sends it. */
export function useUndoableDeletion(remove: ChatEngine['remove']) {
  const unsent = useRef<ChatMessage>(null);
  const [waitingId, setWaitingId] = useState<string | null>(null);
  /** Until the service has answered: their text must not show again in between. */
  const [hiddenIds, setHiddenIds] = useState<readonly string[]>([]);
  const reveal = ({ id }: ChatMessage) => setHiddenIds((ids) => ids.filter((one) => one !== id));

  // Empties the ref before anyone acts on the message, so it is sent or revealed only once, even
  // if the page hides and the component then unmounts.
  function take(): ChatMessage | null {
    const message = unsent.current;
    unsent.current = null;
    setWaitingId(null);
    return message;
  }

  function send(): void {
    const message = take();
    if (message) void remove(message).then(() => reveal(message));
  }

  function start(message: ChatMessage): void {
    // An earlier deletion still waiting goes out now, because there is room for only one.
    send();
    unsent.current = message;
    setWaitingId(message.id);
    setHiddenIds((ids) => [...ids, message.id]);
  }

  function undo(): void {
    const message = take();
    if (message) reveal(message);
  }

  const sendNow = useEffectEvent(send);
  useEffect(() => {
    if (!waitingId) return;
    const timer = setTimeout(() => sendNow(), UNDO_MS);
    return () => clearTimeout(timer);
  }, [waitingId]);

  useEffect(() => {
    const leave = () => sendNow();
    window.addEventListener('pagehide', leave);
    return () => {
      window.removeEventListener('pagehide', leave);
      leave();
    };
  }, []);

  return { hiddenIds, canUndo: waitingId !== null, start, undo };
}
