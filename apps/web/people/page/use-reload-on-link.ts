import { useEffect, useRef } from 'react';
import { useLocation } from 'react-router';

/** A notification can lead to the tab that is open already, and tells of something it lacks. */
export function useReloadOnLink(reload: () => void): void {
  const { key, search } = useLocation();
  const seenKey = useRef(key);
  useEffect(() => {
    if (seenKey.current === key) return;
    seenKey.current = key;
    if (new URLSearchParams(search).has('tab')) reload();
  });
}
