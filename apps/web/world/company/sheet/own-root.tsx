import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { createRoot, type Root } from 'react-dom/client';

const NO_BOX = { display: 'contents' };

/** Draws its children in a root that no context from outside reaches: routers cannot be nested. */
export function OwnRoot({ children }: { children: ReactNode }) {
  const container = useRef<HTMLDivElement>(null);
  const root = useRef<Root>(null);

  useLayoutEffect(() => {
    // An element for each root: the former one may still be waiting for its end.
    const element = document.createElement('div');
    Object.assign(element.style, NO_BOX);
    container.current?.append(element);
    const created = createRoot(element);
    root.current = created;
    // No root may be unmounted while another one is being drawn.
    return () =>
      queueMicrotask(() => {
        created.unmount();
        element.remove();
      });
  }, []);

  useLayoutEffect(() => root.current?.render(children));

  return <div ref={container} style={NO_BOX} />;
}
