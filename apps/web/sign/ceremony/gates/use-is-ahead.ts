import { useEffect, useReducer } from 'react';

/** Whether that time is still to come. The component is drawn again when it has. */
export function useIsAhead(time: string | null): boolean {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const leftMs = time ? Date.parse(time) - Date.now() : 0;
  useEffect(() => {
    if (leftMs <= 0) return;
    const timer = setTimeout(redraw, leftMs);
    return () => clearTimeout(timer);
  });
  return leftMs > 0;
}
