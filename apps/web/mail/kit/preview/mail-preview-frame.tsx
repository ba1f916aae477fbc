import { useEffect, useRef, useState } from 'react';
import type { PreviewDevice } from './device-toggle.tsx';
import './preview.css';

/** Of a window in which no mail shows itself as on a phone. */
const DESKTOP_WIDTH = 680;

interface MailPreviewFrameProps {
  /** As the service has drawn it. */
  html: string;
  device?: PreviewDevice;
  title: string;
}

/** As high as its content, however that grows: pictures arrive late, and the window changes. */
export function MailPreviewFrame({ html, device = 'desktop', title }: MailPreviewFrameProps) {
  const [height, setHeight] = useState<number>();
  const observer = useRef<ResizeObserver>(null);
  const { ref, scale } = useRoom();
  useEffect(() => () => observer.current?.disconnect(), []);

  function follow(frame: HTMLIFrameElement) {
    observer.current?.disconnect();
    const body = frame.contentDocument?.body;
    if (!body) return;
    const measure = () => setHeight((before) => heightOf(body) ?? before);
    // Not the frame itself: its height follows from theirs, and its width changes them too.
    observer.current = new ResizeObserver(measure);
    for (const part of body.children) observer.current.observe(part);
    for (const image of body.querySelectorAll('img')) image.addEventListener('load', measure);
    measure();
  }

  const isScaled = device === 'desktop' && scale < 1;
  return (
    <div>
      <div ref={ref} />
      <iframe
        className="mail-preview-frame"
        data-device={device}
        // The same origin lets the page measure it, and is safe only without scripts.
        sandbox="allow-same-origin"
        referrerPolicy="no-referrer"
        srcDoc={html}
        title={title}
        style={isScaled ? { height, width: DESKTOP_WIDTH, zoom: scale } : { height }}
        onLoad={(event) => follow(event.currentTarget)}
      />
    </div>
  );
}

/**
 * How much of a desktop's width there is: a narrower frame would show what phones show. Measured on
 * an element without height, which a scaled frame does not change.
 */
function useRoom() {
  const ref = useRef<HTMLDivElement>(null);
  const [scale, setScale] = useState(1);
  useEffect(() => {
    if (!ref.current) return;
    const watch = ([entry]: ResizeObserverEntry[]) => {
      const { width = DESKTOP_WIDTH } = entry?.contentRect ?? {};
      setScale(Math.min(1, width / DESKTOP_WIDTH));
    };
    const observer = new ResizeObserver(watch);
    observer.observe(ref.current);
    return () => observer.disconnect();
  }, []);
  return { ref, scale };
}

/** By where its parts end: a document is never shorter than the frame that it is in. */
function heightOf(body: HTMLElement): number | undefined {
  const end = Math.max(0, ...[...body.children].map((part) => part.getBoundingClientRect().bottom));
  const margin = Number.parseFloat(getComputedStyle(body).marginBottom) || 0;
  return end > 0 ? Math.ceil(end + margin) + 2 : undefined;
}
