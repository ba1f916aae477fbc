import { useEffect, useEffectEvent } from 'react';

const EVERY_MS = 60_000;
const GATHER_MS = 250;

/** Calls back when the service says that something changed for this person, chats aside. */
export function onNews(follow: () => void): () => void {
  // With a conversation's id, the news is the chat's.
  return onAnyNews((conversationId) => conversationId || follow());
}

/** Chats too: a service may name a conversation with all that it tells. */
export function onAnyNews(follow: (conversationId?: string) => void): () => void {
  const hear = ({ detail }: WindowEventMap['velkari:communications']) =>
    follow(detail?.conversationId);
  window.addEventListener('velkari:communications', hear);
  return () => window.removeEventListener('velkari:communications', hear);
}

/** The events of a connection that was cut off are lost: whoever follows them looks for themselves. */
export function announceNews(): void {
  window.dispatchEvent(new CustomEvent('velkari:communications'));
}

/**
 * Calls back with the service's news, when the person comes back to the window, and each minute,
 * since not every change is told.
 */
export function followNews(callback: () => void): () => void {
  let gathering: ReturnType<typeof setTimeout> | undefined;
  // One step of a colleague's often brings several news, and a change of many records dozens.
  function follow() {
    gathering ??= setTimeout(() => {
      gathering = undefined;
      callback();
    }, GATHER_MS);
  }
  const stopHearing = onNews(follow);
  const timer = setInterval(follow, EVERY_MS);
  window.addEventListener('focus', follow);
  return () => {
    stopHearing();
    clearInterval(timer);
    clearTimeout(gathering);
    window.removeEventListener('focus', follow);
  };
}

/** For what colleagues change too: `followNews` while the page is shown. */
export function useNews(callback: () => void): void {
  const onChange = useEffectEvent(() => {
    // The next look catches up.
    if (!document.hidden) callback();
  });
  useEffect(() => followNews(() => onChange()), []);
}
