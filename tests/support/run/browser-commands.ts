import type { BrowserCommand } from 'vitest/node';
import { renderMail } from '#service/areas/mail/design/render-mail.ts';
import type { MailToRender } from '#service/areas/mail/design/rendering.ts';

/** For tests in the browser, which cannot load the service themselves. */
export const renderDesign: BrowserCommand<[mail: MailToRender]> = (_context, mail) =>
  renderMail(mail);

declare module 'vitest/browser' {
  interface BrowserCommands {
    renderDesign: (mail: MailToRender) => Promise<ReturnType<typeof renderMail>>;
  }
}
