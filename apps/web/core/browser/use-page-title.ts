import { type RefObject, useEffect } from 'react';

const PRODUCT = 'Velkari';

/**
 * Names the browser's tab after the page's heading, whichever page that is. `data-page-title` marks
 * a heading below the first that says more, or holds the name where the heading is a greeting.
 */
export function usePageTitle(page: RefObject<HTMLElement | null>, area?: string): void {
  useEffect(() => {
    const element = page.current;
    if (!element) return;
    const before = document.title;
    let shown = '';
    const show = () => {
      const parts = new Set([headingOf(element), area, PRODUCT].filter(Boolean));
      const title = [...parts].join(' · ');
      // Written on a change only, since others put the number of unread messages before it.
      if (title !== shown) document.title = shown = title;
    };
    show();
    const observer = new MutationObserver(show);
    observer.observe(element, { subtree: true, childList: true, characterData: true });
    return () => {
      observer.disconnect();
      document.title = before;
    };
  }, [page, area]);
}

function headingOf(page: HTMLElement): string | undefined {
  const heading = page.querySelector<HTMLElement>('[data-page-title]') ?? page.querySelector('h1');
  return heading?.dataset.pageTitle || heading?.textContent?.trim();
}
