/*
 * Shows the person's own reaction locally while sending it, and clears it after REACTION_MS.
 */
import { useEffect, useState } from 'react';
import { REACTION_EMOJI, type Reaction } from '#contracts/office/live.ts';
import { sendReaction } from '#core/live/frame-senders.ts';
import { REACTION_MS, type ShownReaction } from '#world/company/reactions.tsx';

export function useOwnReaction() {
  const [reaction, setReaction] = useState<ShownReaction | null>(null);

  useEffect(() => {
    if (!reaction) return;
    const timer = setTimeout(() => setReaction(null), REACTION_MS);
    return () => clearTimeout(timer);
  }, [reaction]);

  function react(chosen: Reaction) {
    // Each call makes a new object, so choosing the same emoji again still reruns the effect and
    // gives it the full time.
    setReaction({ emoji: REACTION_EMOJI[chosen], id: Date.now() });
    sendReaction(chosen);
  }

  return { reaction, react };
}
