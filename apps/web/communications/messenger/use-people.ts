/*
 * Returns the engine's people and requests them while they are null; an empty list counts as
 * loaded.
 */
import { useEffect } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';

export function usePeople({ people, loadPeople }: ChatEngine): ChatEngine['people'] {
  const isMissing = people === null;
  useEffect(() => {
    if (isMissing) void loadPeople();
  }, [isMissing, loadPeople]);
  return people;
}
