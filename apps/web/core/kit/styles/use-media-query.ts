import { useCallback, useSyncExternalStore } from 'react';

/** Too narrow for the office. */
export const PHONE_QUERY = '(width < 480px)';

/** Room for two things side by side: a list and its record, the office's menu and what it opens. */
export const WIDE_QUERY = '(width >= 1100px)';

export function useMediaQuery(query: string): boolean {
  const subscribe = useCallback(
    (onChange: () => void) => {
      const list = window.matchMedia(query);
      list.addEventListener('change', onChange);
      return () => list.removeEventListener('change', onChange);
    },
    [query],
  );
  return useSyncExternalStore(subscribe, () => window.matchMedia(query).matches);
}
