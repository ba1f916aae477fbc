/*
 * Draws the box around the messages as a log for screen readers, with useLiveLog setting how it is
 * read out. The caller's ref and scroll handler go to the outer div, which also handles the keys.
 */
import type { ReactNode, RefObject } from 'react';
import { useLiveLog } from '#core/browser/use-live-log.ts';
import { moveAmongMessages } from './message-keys.ts';
import './message-log.css';

interface MessageLogProps {
  ref: RefObject<HTMLDivElement | null>;
  isLoading: boolean;
  onScroll?(): void;
  children: ReactNode;
}

export function MessageLog({ isLoading, children, ...props }: MessageLogProps) {
  const live = useLiveLog(isLoading);
  return (
    <div
      {...props}
      className="app-chat-log"
      role="log"
      aria-live={live}
      onKeyDown={moveAmongMessages}
    >
      <div>{children}</div>
    </div>
  );
}
