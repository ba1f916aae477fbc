import { type DependencyList, useEffect } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useResource } from '#core/resources/use-resource.ts';

/** A list beside the conversation: null until its first answer, and empty after a failure. */
export function useLookup<Item>(load: () => Promise<Item[]>, dependencies: DependencyList) {
  const { state, data, reload } = useResource(load, dependencies);
  return { items: state === 'loading' ? data : (data ?? []), reload };
}

export function usePeople({ people, loadPeople }: ChatEngine): ChatEngine['people'] {
  const isMissing = people === null;
  useEffect(() => {
    if (isMissing) void loadPeople();
  }, [isMissing, loadPeople]);
  return people;
}
