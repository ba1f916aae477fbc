import type { Page } from 'playwright';
import type { DesktopEvent } from '#contracts/desktop/desktop.ts';
import { type FakeDesktopOptions, fakeDesktop } from '#core/desktop/testing/fake-desktop.ts';

/** Makes the page believe, from its next load on, that it runs in the desktop application. */
export async function pretendDesktop(page: Page, options: FakeDesktopOptions = {}) {
  await page.addInitScript(`
    globalThis.fakeDesktop = (${fakeDesktop})(${JSON.stringify(options)});
    globalThis.velkariDesktop = fakeDesktop.bridge;`);
  return {
    emit: (...events: DesktopEvent[]) =>
      page.evaluate(`${JSON.stringify(events)}.forEach(fakeDesktop.emit)`),
    callsOf: (name: string) => page.evaluate<unknown[][]>(`fakeDesktop.callsOf('${name}')`),
  };
}
