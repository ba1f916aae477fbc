import { useEffect, useLayoutEffect, useRef } from 'react';

const AT_END_WITHIN_PX = 48;

/** Follows the end while the agent is there, and holds still when earlier messages come in front. */
export function useThreadScroll(firstId: string | undefined, signature: string) {
  const log = useRef<HTMLDivElement>(null);
  const view = useRef({ stick: true, anchor: { firstId, height: 0 }, top: 0 }).current;

  useLayoutEffect(() => {
    const element = log.current;
    if (!element) return;
    const { stick, anchor } = view;
    if (stick) element.scrollTop = element.scrollHeight;
    else if (anchor.firstId && anchor.firstId !== firstId)
      element.scrollTop += element.scrollHeight - anchor.height;
    view.anchor = { firstId, height: element.scrollHeight };
    view.top = element.scrollTop;
  }, [view, firstId, signature]);

  // A picture that loads and a composer that grows move the end too.
  useEffect(() => {
    const element = log.current;
    if (!element) return;
    const observer = new ResizeObserver(() => {
      if (view.stick) element.scrollTop = element.scrollHeight;
      view.anchor.height = element.scrollHeight;
    });
    for (const box of [element, ...element.children]) observer.observe(box);
    return () => observer.disconnect();
  }, [view]);

  function onScroll(): void {
    if (!log.current) return;
    const { scrollHeight, scrollTop, clientHeight } = log.current;
    // The event of our own scrolling comes a frame late, when the end may have moved on.
    const hasStayed = view.stick && scrollTop >= view.top;
    view.stick = hasStayed || scrollHeight - scrollTop - clientHeight < AT_END_WITHIN_PX;
    view.anchor = { firstId, height: scrollHeight };
    view.top = scrollTop;
  }

  function release(): void {
    view.stick = false;
  }

  return { log, onScroll, release };
}
