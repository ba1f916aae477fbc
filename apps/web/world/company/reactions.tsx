import { useEffect, useState } from 'react';
import { REACTION_EMOJI } from '#contracts/office/live.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import type { PagePoint } from '#world/state/anchor-store.ts';

export const REACTION_MS = 3500;

export interface ShownReaction {
  emoji: string;
  /** When it came, in ms: the same emoji sent again appears again. */
  id: number;
}

type BySession = ReadonlyMap<string, ShownReaction>;

/** The others' reactions by session. Each ends on a timer of its own, whatever is drawn meanwhile. */
export function useReactions(): BySession {
  const [reactions, setReactions] = useState<BySession>(new Map());

  useEffect(() => {
    const timers = new Map<string, ReturnType<typeof setTimeout>>();

    function end(sessionId: string) {
      timers.delete(sessionId);
      setReactions((shown) => new Map([...shown].filter(([key]) => key !== sessionId)));
    }

    function show({ detail: { sessionId, reaction } }: WindowEventMap['velkari:reaction']) {
      const isKnown = Object.hasOwn(REACTION_EMOJI, reaction);
      if (!isKnown || !useLiveStore.getState().players[sessionId]) return;
      const arrived = { emoji: REACTION_EMOJI[reaction], id: Date.now() };
      setReactions((shown) => new Map(shown).set(sessionId, arrived));
      clearTimeout(timers.get(sessionId));
      timers.set(sessionId, setTimeout(end, REACTION_MS, sessionId));
    }

    window.addEventListener('velkari:reaction', show);
    return () => {
      window.removeEventListener('velkari:reaction', show);
      for (const timer of timers.values()) clearTimeout(timer);
    };
  }, []);

  return reactions;
}

interface ReactionMarkProps {
  at: PagePoint;
  /** Whose it is. */
  name: string;
  emoji: string;
  /** One's own avatar has no plate to keep clear of. */
  isOwn?: boolean;
}

export function ReactionMark({ at, name, emoji, isOwn }: ReactionMarkProps) {
  return (
    <span
      className="velkari-reaction"
      style={{ left: at.x, top: at.y }}
      data-own={isOwn}
      role="status"
      aria-label={`${name}: ${emoji}`}
    >
      {emoji}
    </span>
  );
}
