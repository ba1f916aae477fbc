import type { Chromium } from './chromium.ts';
import { ifStillThere } from './devtools.ts';

/**
 * The page makes the browser ask before it is left. A navigation announces itself ahead of that
 * question and may pass; a question out of the blue is the close button, and is held back.
 */
export function interceptCloseButton({ page, targetId }: Chromium, onClose: () => void): void {
  let isNavigating = false;
  const announce = (event: string, isUnderWay: boolean) => {
    page.on<{ frameId: string }>(event, ({ frameId }) => {
      if (frameId === targetId) isNavigating = isUnderWay;
    });
  };
  announce('Page.frameRequestedNavigation', true);
  announce('Page.frameStartedNavigating', true);
  announce('Page.navigatedWithinDocument', false);
  announce('Page.frameStoppedLoading', false);

  page.on<{ type: string }>('Page.javascriptDialogOpening', ({ type }) => {
    if (type !== 'beforeunload') return;
    const accept = isNavigating;
    ifStillThere(
      page.send('Page.handleJavaScriptDialog', { accept }).then(() => accept || onClose()),
    );
  });
}
