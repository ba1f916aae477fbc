import { useSyncExternalStore } from 'react';

/** The document's language or direction. Both change only after the page has drawn its new texts. */
export function useRootAttribute(name: 'lang' | 'dir'): string {
  return useSyncExternalStore(watchRoot, () => document.documentElement[name]);
}

function watchRoot(onChange: () => void): () => void {
  const observer = new MutationObserver(onChange);
  observer.observe(document.documentElement, { attributeFilter: ['lang', 'dir'] });
  return () => observer.disconnect();
}
