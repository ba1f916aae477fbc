import type { DependencyList } from 'react';
import { useResource } from '#core/resources/use-resource.ts';

/** A list beside the conversation: null until its first answer, and empty after a failure. */
export function useLookup<Item>(load: () => Promise<Item[]>, dependencies: DependencyList) {
  const { state, data, reload } = useResource(load, dependencies);
  return { items: state === 'loading' ? data : (data ?? []), reload };
}
