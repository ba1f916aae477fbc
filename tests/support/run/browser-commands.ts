import type { BrowserCommand } from 'vitest/node';
import { drawDesign } from '#service/areas/mail/design/render-mail.ts';
import type { DesignToDraw } from '#service/areas/mail/design/rendering.ts';

/** For tests in the browser, which cannot load the service themselves. */
export const renderDesign: BrowserCommand<[design: DesignToDraw]> = (_context, design) =>
  drawDesign(design);

declare module 'vitest/browser' {
  interface BrowserCommands {
    renderDesign: (design: DesignToDraw) => Promise<ReturnType<typeof drawDesign>>;
  }
}
