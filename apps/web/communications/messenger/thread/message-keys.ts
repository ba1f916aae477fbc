import type { KeyboardEvent } from 'react';
import { tabStopsIn } from '#core/kit/layers/use-focus-trap.ts';

const STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 };

/**
 * For a log of messages, of which hundreds may be loaded: Tab leads through the parts of one and
 * then past all others, the arrows lead from message to message.
 */
export function moveAmongMessages(event: KeyboardEvent<HTMLElement>): void {
  const { key, currentTarget: log, target } = event;
  const message = target instanceof Element && target.closest<HTMLElement>('.app-chat-msg');
  if (!message || !log.contains(message)) return;
  const next =
    key === 'Tab' ? stopBeyond(log, message, event) : neighbourOf(log, target, STEPS[key]);
  if (!next) return;
  event.preventDefault();
  next.focus();
}

function stopBeyond(
  log: HTMLElement,
  message: HTMLElement,
  { target, shiftKey }: KeyboardEvent,
): HTMLElement | undefined {
  if (target !== tabStopsIn(message).at(shiftKey ? 0 : -1)) return;
  const wanted = shiftKey ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING;
  return tabStopsIn(log.parentElement)
    .filter((stop) => !log.contains(stop) && log.compareDocumentPosition(stop) & wanted)
    .at(shiftKey ? -1 : 0);
}

function neighbourOf(log: HTMLElement, bubble: Element, step = 0): HTMLElement | undefined {
  const bubbles = [...log.querySelectorAll<HTMLElement>('.app-chat-bubble')];
  const place = bubbles.findIndex((other) => other.isSameNode(bubble));
  return step !== 0 && place >= 0 ? bubbles[place + step] : undefined;
}
