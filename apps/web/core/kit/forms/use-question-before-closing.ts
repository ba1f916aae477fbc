import { useEffect, useMemo } from 'react';
import { keptStore, useKeptPlace } from './use-kept-state.ts';

/** What was unsaved when its page was left, as it was then: whoever saves or drops it changes it. */
const left = new Map<string, unknown>();

const isWaiting = ([place, was]: [string, unknown]) =>
  was !== undefined && keptStore.getState()[place] === was;

function askForLeft(event: Event): void {
  if ([...left].some(isWaiting)) event.preventDefault();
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

/** All that is kept for one record, by the beginning of its keys, such as "envelope/7". */
export function useKeptBelow(key: string) {
  const place = `${useKeptPlace(key)}/`;
  return useMemo(() => {
    const isBelow = ([at]: [string, unknown]) => at.startsWith(place);
    return {
      /** On other pages, the browser would ask about some of it. */
      isAskedAbout: () => [...left].filter(isBelow).some(isWaiting),
      /** For a record that is gone, or can be changed no more. */
      forget() {
        const below = Object.entries(keptStore.getState()).filter(isBelow);
        keptStore.setState(Object.fromEntries(below.map(([at]) => [at, undefined])));
      },
    };
  }, [place]);
}
