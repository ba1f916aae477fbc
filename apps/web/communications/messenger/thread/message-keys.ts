import type { KeyboardEvent } from 'react';
import { tabStopsIn } from '#core/kit/layers/use-focus-trap.ts';

/**
 * For a log of messages, of which hundreds may be loaded: Tab leads through the parts of one and
 * then past all others, the arrows lead from message to message.
 */
export function moveAmongMessages(event: KeyboardEvent<HTMLElement>): void {
  const next = nextStop(event);
  if (!next) return;
  event.preventDefault();
  next.focus();
}

function nextStop(event: KeyboardEvent<HTMLElement>): HTMLElement | undefined {
  switch (event.key) {
    case 'Tab':
      return stopBeyond(event);
    case 'ArrowUp':
      return neighbourIn(event.currentTarget, -1);
    case 'ArrowDown':
      return neighbourIn(event.currentTarget, 1);
  }
}

/** Only from the message's own last stop, or its first on the way back. */
function stopBeyond(event: KeyboardEvent<HTMLElement>): HTMLElement | undefined {
  const { currentTarget: log, target, shiftKey } = event;
  const message = target instanceof Element && target.closest<HTMLElement>('.app-chat-msg');
  if (!message || target !== tabStopsIn(message).at(shiftKey ? 0 : -1)) return;
  const wanted = shiftKey ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING;
  return tabStopsIn(log.parentElement)
    .filter((stop) => !log.contains(stop) && log.compareDocumentPosition(stop) & wanted)
    .at(shiftKey ? -1 : 0);
}

function neighbourIn(log: HTMLElement, step: number): HTMLElement | undefined {
  const bubbles = [...log.querySelectorAll<HTMLElement>('.app-chat-bubble')];
  const focused = bubbles.findIndex((bubble) => bubble.matches(':focus'));
  return focused < 0 ? undefined : bubbles[focused + step];
}
