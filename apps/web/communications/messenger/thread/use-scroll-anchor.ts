import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';

const NEAR_BOTTOM_PX = 120;
const AT_BOTTOM_PX = 40;
const LEAST_OVERFLOW_PX = 80;

/**
 * Keeps the member's place in one conversation: older messages do not move it, and new ones are
 * followed only from the bottom. `log` goes on the scrolling element, whose one child is the content.
 */
export function useScrollAnchor({ messages, cursor, loadEarlier }: ChatEngine, userId: string) {
  const log = useRef<HTMLDivElement>(null);
  const snapshot = useRef({ first: '', last: '', height: 0, top: 0, view: 0 });
  const [hasNews, setHasNews] = useState(false);

  useLayoutEffect(() => {
    const element = log.current;
    if (!element) return;
    const before = snapshot.current;
    const first = messages[0]?.id ?? '';
    const last = messages.at(-1);
    if (!before.last) {
      showFirstUnread(element);
      setHasNews(false);
    } else if (first !== before.first && last?.id === before.last) {
      element.scrollTop = element.scrollHeight - before.height + before.top;
    } else if (last && last.id !== before.last) {
      const follows = distanceToBottom(before) < NEAR_BOTTOM_PX || last.senderUserId === userId;
      if (follows) element.scrollTop = element.scrollHeight;
      setHasNews(!follows);
    } else if (distanceToBottom(before) <= 1) {
      // A row has grown, as when it says "Not sent". The observer below would come too late.
      element.scrollTop = element.scrollHeight;
    }
    snapshot.current = { first, last: last?.id ?? '', ...measure(element) };
    const { height, view } = snapshot.current;
    if (cursor && view > 0 && height - view <= LEAST_OVERFLOW_PX) void loadEarlier();
  }, [messages, userId, cursor, loadEarlier]);

  // A picture loads, a reaction appears, the composer grows: who was at the bottom stays there.
  useEffect(() => {
    const element = log.current;
    if (!element?.firstElementChild) return;
    const observer = new ResizeObserver(() => {
      const before = snapshot.current;
      const hasGrown = element.scrollHeight - element.clientHeight > before.height - before.view;
      if (hasGrown && distanceToBottom(before) <= 1) element.scrollTop = element.scrollHeight;
      Object.assign(before, measure(element));
    });
    observer.observe(element);
    observer.observe(element.firstElementChild);
    return () => observer.disconnect();
  }, []);

  function onScroll(): void {
    const element = log.current;
    // Our own scrolling is reported a frame late, when the content may have grown already.
    if (!element || element.scrollTop === snapshot.current.top) return;
    const now = Object.assign(snapshot.current, measure(element));
    if (distanceToBottom(now) < AT_BOTTOM_PX) setHasNews(false);
    if (cursor && now.top < now.view) void loadEarlier();
  }

  function showLatest(): void {
    log.current?.scrollTo({ top: log.current.scrollHeight, behavior: 'smooth' });
    setHasNews(false);
  }

  return { log, onScroll, hasNews, showLatest };
}

/** Scrolls this element only: `scrollIntoView` would move the page around it too. */
export function centreIn(log: HTMLElement, target: Element, behavior: ScrollBehavior): void {
  const { top, height } = target.getBoundingClientRect();
  const margin = Math.max(0, (log.clientHeight - height) / 2);
  log.scrollBy({ top: top - log.getBoundingClientRect().top - margin, behavior });
}

function showFirstUnread(log: HTMLElement): void {
  const divider = log.querySelector('[data-unread]');
  if (divider) centreIn(log, divider, 'instant');
  else log.scrollTop = log.scrollHeight;
}

function measure({ scrollHeight, scrollTop, clientHeight }: HTMLElement) {
  return { height: scrollHeight, top: scrollTop, view: clientHeight };
}

function distanceToBottom({ height, top, view }: ReturnType<typeof measure>): number {
  return height - top - view;
}
