import { type ComponentProps, type RefObject, useLayoutEffect, useRef } from 'react';
import { placeMenu } from '#core/kit/page/menu-placement.ts';
import './chat-pop.css';

interface ChatPopProps extends ComponentProps<'div'> {
  anchor: RefObject<HTMLElement | null>;
  align: 'start' | 'end';
}

/** Stays where it is in the document, and is drawn in the top layer, where no list cuts it off. */
export function ChatPop({ anchor, align, className = 'app-chat-pop', ...rest }: ChatPopProps) {
  const pop = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    function place() {
      if (!pop.current || !anchor.current) return;
      const { inset } = placeMenu({
        anchor: anchor.current.getBoundingClientRect(),
        menu: pop.current.getBoundingClientRect(),
        view: { width: document.documentElement.clientWidth, height: window.innerHeight },
        align,
        isRtl: document.dir === 'rtl',
      });
      pop.current.style.inset = [inset.top, inset.right, undefined, inset.left]
        .map((distance) => (distance === undefined ? 'auto' : `${distance}px`))
        .join(' ');
    }
    pop.current?.showPopover();
    place();
    const shown = new AbortController();
    window.addEventListener('resize', place, { signal: shown.signal });
    window.addEventListener('scroll', place, { capture: true, signal: shown.signal });
    return () => shown.abort();
  }, [anchor, align]);

  return <div ref={pop} popover="manual" className={className} {...rest} />;
}
