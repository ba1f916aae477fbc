import { useEffect, useEffectEvent } from 'react';

const WORK_CHANGED = 'vk:work-changed';

function tell(isOwn: boolean): void {
  window.dispatchEvent(new CustomEvent(WORK_CHANGED, { detail: isOwn }));
}

/** The member has changed something, which the whole page shows. */
export function announceWorkChanged(): void {
  tell(true);
}

/** A colleague may have changed something: the page looks again. */
export function lookAtWorkAgain(): void {
  tell(false);
}

/** When work was changed in the task panel, by a dialog over the page, or perhaps by a colleague. */
export function useWorkChanged(callback: (isOwn: boolean) => void): void {
  const onChanged = useEffectEvent(callback);
  useEffect(() => {
    const shown = new AbortController();
    const hear = (event: Event) => onChanged((event as CustomEvent<boolean>).detail);
    window.addEventListener(WORK_CHANGED, hear, { signal: shown.signal });
    return () => shown.abort();
  }, []);
}
