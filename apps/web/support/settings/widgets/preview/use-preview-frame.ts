/*
 * Keeps an embedded preview page in step with a message object through postMessage. The frame
 * speaks first: its ready signal is answered at once with the current message, and later changes
 * follow after a short pause.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { isPreviewReady } from '#support/settings/widgets/model/preview-config.ts';

const READY_TIMEOUT_MS = 10_000;
const UPDATE_DELAY_MS = 250;

/** Hears only the frame that gets the `frame` reference, and speaks only to `origin`. */
export function usePreviewFrame(origin: string | undefined, message: object) {
  const frame = useRef<HTMLIFrameElement>(null);
  const [readyFrom, setReadyFrom] = useState<string | null>(null);
  const [timedOutFor, setTimedOutFor] = useState<string | null>(null);
  // Readiness is stored as the origin it came from, so a changed origin counts as not ready
  // without any reset.
  const isReady = readyFrom === origin;
  const post = useEffectEvent(() => {
    if (origin) frame.current?.contentWindow?.postMessage(message, origin);
  });

  // In the step that adds the frame: a later effect could miss its first word.
  useLayoutEffect(() => {
    if (!origin) return;
    const hear = (event: MessageEvent) => {
      if (event.origin !== origin || event.source !== frame.current?.contentWindow) return;
      if (!isPreviewReady(event.data)) return;
      post();
      setReadyFrom(origin);
    };
    const timer = setTimeout(() => setTimedOutFor(origin), READY_TIMEOUT_MS);
    window.addEventListener('message', hear);
    return () => {
      clearTimeout(timer);
      window.removeEventListener('message', hear);
    };
  }, [origin]);

  // The caller may build a new object on each render; comparing its text posts only real changes.
  const content = JSON.stringify(message);
  useEffect(() => {
    if (!isReady || !content) return;
    // Each further change restarts the wait, so quick typing ends in one post.
    const timer = setTimeout(() => post(), UPDATE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isReady, content]);

  // The timer keeps running after the frame is ready, so hasTimedOut means something only while
  // isReady is false.
  return { frame, isReady, hasTimedOut: timedOutFor === origin };
}
