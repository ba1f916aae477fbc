import { useSyncExternalStore } from 'react';

const EVENTS = ['focus', 'blur', 'visibilitychange'] as const;

/** False in a tab in the background, and while another window is being used. */
export function useIsWindowSeen(): boolean {
  return useSyncExternalStore(follow, () => !document.hidden && document.hasFocus());
}

function follow(onChange: () => void): () => void {
  // Captured: "visibilitychange" is the document's.
  for (const event of EVENTS) window.addEventListener(event, onChange, true);
  return () => {
    for (const event of EVENTS) window.removeEventListener(event, onChange, true);
  };
}
