import { type RefObject, useEffect, useState } from 'react';
import type { MailMessage } from '#contracts/mailbox/mail.ts';

/** So much of a card tells who has written. */
const VISIBLE_PX = 40;

/**
 * What arrives while a thread is open often lies below the fold. Until it was on the screen, it is
 * neither read, nor archived, nor answered by the buttons above.
 */
export function useSeenMessages(
  column: RefObject<HTMLElement | null>,
  messages: readonly MailMessage[],
) {
  const [seenIds, setSeenIds] = useState(() => new Set(messages.map(({ id }) => id)));
  const unseen = messages.filter(({ id }) => !seenIds.has(id));
  const waiting = unseen.map(({ id }) => id).join(' ');

  useEffect(() => {
    const watch = (entries: IntersectionObserverEntry[]) => {
      const ids = entries.flatMap(({ isIntersecting, target }) =>
        isIntersecting ? target.id : [],
      );
      if (ids.length > 0) setSeenIds((was) => new Set([...was, ...ids]));
    };
    const margin = { root: column.current, rootMargin: `0px 0px -${VISIBLE_PX}px` };
    const observer = new IntersectionObserver(watch, margin);
    for (const id of waiting.split(' ')) {
      const card = document.getElementById(id);
      if (card) observer.observe(card);
    }
    return () => observer.disconnect();
  }, [column, waiting]);

  return { seen: messages.filter(({ id }) => seenIds.has(id)), unseen };
}
