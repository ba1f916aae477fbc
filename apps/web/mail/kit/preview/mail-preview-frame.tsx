import { useEffect, useRef, useState } from 'react';
import type { PreviewDevice } from './device-toggle.tsx';
import './preview.css';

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

  return (
    <iframe
      className="mail-preview-frame"
      data-device={device}
      // The same origin lets the page measure it, and is safe only without scripts.
      sandbox="allow-same-origin"
      referrerPolicy="no-referrer"
      srcDoc={html}
      title={title}
      style={{ height }}
      onLoad={(event) => follow(event.currentTarget)}
    />
  );
}

/** By where its parts end: a document is never shorter than the frame that it is in. */
function heightOf(body: HTMLElement): number | undefined {
  const end = Math.max(0, ...[...body.children].map((part) => part.getBoundingClientRect().bottom));
  const margin = Number.parseFloat(getComputedStyle(body).marginBottom) || 0;
  return end > 0 ? Math.ceil(end + margin) + 2 : undefined;
}
