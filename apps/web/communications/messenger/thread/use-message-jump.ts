/*
 * Brings a message into view and highlights it briefly. A row already in the log is shown
 * directly; otherwise the engine loads the messages around it and a second attempt follows. The
 * same path serves clicks and a target given from outside.
 */
import { type RefObject, useEffect, useEffectEvent } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { quietly } from '#communications/chat/engine/chat-session.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { centreIn } from './use-scroll-anchor.ts';

const HIGHLIGHT_MS = 2200;
const SECOND_TRY_MS = 120;
const TARGET_DELAY_MS = 150;

export function useMessageJump(
  engine: ChatEngine,
  log: RefObject<HTMLElement | null>,
  jumpTarget: string | null | undefined,
) {
  const [highlight, setHighlight] = useFleeting<string>(HIGHLIGHT_MS);

  function show(messageId: string): boolean {
    // Rows carry the id `msg-` plus the message id, escaped for use in a selector.
    const row = log.current?.querySelector(`#${CSS.escape(`msg-${messageId}`)}`);
    if (!row || !log.current) return false;
    // An older page that arrives on the way would stop a smooth scroll short of the message.
    centreIn(log.current, row, engine.cursor ? 'instant' : 'smooth');
    setHighlight(messageId);
    return true;
  }

  async function jump(messageId: string): Promise<void> {
    if (show(messageId) || !engine.selectedId) return;
    const loaded = engine.jumpTo(engine.selectedId, messageId);
    // The loaded rows need a moment to render before they can be found. The id shown is the one
    // the engine answers with, which need not be the one asked for.
    await quietly(loaded.then((shownId) => setTimeout(() => show(shownId), SECOND_TRY_MS)));
  }

  // Lets the timer call the latest `jump` without making the effect depend on it, so only a new
  // target starts a jump.
  const jumpToTarget = useEffectEvent(jump);
  useEffect(() => {
    if (!jumpTarget) return;
    const timer = setTimeout(() => jumpToTarget(jumpTarget), TARGET_DELAY_MS);
    return () => clearTimeout(timer);
  }, [jumpTarget]);

  return { highlight, jump };
}
