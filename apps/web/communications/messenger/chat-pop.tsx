import { type ComponentProps, type RefObject, useLayoutEffect, useRef } from 'react';
import { placeMenu } from '#core/kit/menus/menu-placement.ts';
import './chat-pop.css';

interface ChatPopProps extends ComponentProps<'div'> {
  anchor: RefObject<HTMLElement | null>;
  /** It is centred on the anchor as far as this element's width allows. */
  within: RefObject<HTMLElement | null>;
}

/** Stays where it is in the document, and is drawn in the top layer, where no list cuts it off. */
export function ChatPop({ anchor, within, className = 'app-chat-pop', ...rest }: ChatPopProps) {
  const pop = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    function place() {
      if (!pop.current || !anchor.current || !within.current) return;
      const { x, width, top, bottom } = anchor.current.getBoundingClientRect();
      const bounds = within.current.getBoundingClientRect();
      const menu = pop.current.getBoundingClientRect();
      const centred = x + (width - menu.width) / 2;
      const left = Math.max(bounds.left, Math.min(centred, bounds.right - menu.width));
      const { inset } = placeMenu({
        anchor: { top, bottom, left, right: left + menu.width },
        menu,
        view: { width: document.documentElement.clientWidth, height: window.innerHeight },
        align: 'start',
        isRtl: false,
      });
      pop.current.style.inset = `${inset.top}px auto auto ${inset.left}px`;
    }
    pop.current?.showPopover();
    place();
    const shown = new AbortController();
    window.addEventListener('resize', place, { signal: shown.signal });
    window.addEventListener('scroll', place, { capture: true, signal: shown.signal });
    return () => shown.abort();
  }, [anchor, within]);

  return <div ref={pop} popover="manual" className={className} {...rest} />;
}
