import { useEffect, useRef } from 'react';

/** Reloads when `key` changes. Unlike a dependency, this lets `ResourceView` keep what it shows. */
export function useReloadOn(key: unknown, { reload }: { reload(): void }): void {
  const loadedFor = useRef(key);
  useEffect(() => {
    if (loadedFor.current !== key) reload();
    loadedFor.current = key;
  }, [key, reload]);
}
