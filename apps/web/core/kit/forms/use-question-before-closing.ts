import { useEffect } from 'react';
import { keptStore, useKeptPlace } from './use-kept-state.ts';

/** What was unsaved when its page was left, as it was then: whoever saves or drops it changes it. */
const left = new Map<string, unknown>();

function askForLeft(event: Event): void {
  const kept = keptStore.getState();
  const isWaiting = [...left].some(([at, was]) => was !== undefined && kept[at] === was);
  if (isWaiting) event.preventDefault();
}

/**
 * Other pages of the application keep what is unsaved; a reload or a closed tab would lose it. With
 * the key of its `useKeptState`, the browser asks on those other pages too.
 */
export function useQuestionBeforeClosing(isUnsaved: boolean, keptAs?: string): void {
  const place = useKeptPlace(keptAs);
  useEffect(() => {
    if (place) left.delete(place);
    if (!isUnsaved) return;
    const ask = (event: Event) => event.preventDefault();
    window.addEventListener('beforeunload', ask);
    return () => {
      window.removeEventListener('beforeunload', ask);
      if (!place) return;
      left.set(place, keptStore.getState()[place]);
      window.addEventListener('beforeunload', askForLeft);
    };
  }, [isUnsaved, place]);
}
