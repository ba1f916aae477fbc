/*
 * Measures typing and receiving in a chat, first with 30 messages loaded and then with 3,000.
 * `timeAmong` makes a chat of that size, opens it, loads its whole history, and only then times
 * the keys and the arrivals. The run with few messages gives the baseline for each figure of the
 * long one.
 */
import type { Page } from 'playwright';
import { type RunningApp, startApp } from '#tests/support/app.ts';
import { addLongChat, composerOf, MESSAGES, postAs } from '#tests/support/areas/chat.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { medianMs } from '#tests/support/figures/page-time.ts';
import { signInAs } from '#tests/support/sign-in.ts';

const TYPED = 'The marble arrives on Monday, and the fitters a day later.';
const ARRIVALS = 15;

/** The page's own processor time for a key and for an arriving message: 3,000 loaded, beside 30. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser, { preferences: { reducedMotion: true } });
  await signInAs(page, app.origin, 'owner');
  const few = await timeAmong(30, app, page);
  const many = await timeAmong(3000, app, page);
  return (['keystroke', 'arrival'] as const).map((name) => ({
    name: `chat.${name}`,
    value: many[name],
    unit: 'ms',
    baseline: few[name],
  }));
}

async function timeAmong(count: number, app: RunningApp, page: Page) {
  const { id } = await addLongChat(app.service, count);
  await page.goto(`${app.origin}${MESSAGES}/${id}`);
  await composerOf(page).waitFor();
  await page.locator('.app-chat-log').evaluate(async (log, count) => {
    // Asks for earlier messages until enough are in the document. The button may be absent for a
    // moment, so a turn without it just waits for the next frame.
    while (log.getElementsByClassName('app-chat-msg').length < count) {
      log.querySelector<HTMLElement>('.app-chat-earlier button')?.click();
      await new Promise(requestAnimationFrame);
    }
    // Returns to the newest messages, where the arrivals are added.
    log.scrollTop = log.scrollHeight;
  }, count);

  const keystroke = await medianMs(page, [...TYPED], (key) => page.keyboard.type(key));
  const news = Array.from({ length: ARRIVALS }, (_, index) => `News ${index}`);
  const arrival = await medianMs(page, news, async (body) => {
    // The wait begins before the message is posted, as a quick answer could otherwise be missed
    // and the wait would time out.
    const isRead = page.waitForResponse(/\/read$/);
    const message = await app.service.store.transaction(() =>
      postAs(app.service, 'manager', id, body),
    );
    await isRead;
    // A single look without waiting: by the time the read request is answered, the message must
    // already be in the document.
    const isShown = await page.evaluate(`!!document.getElementById('msg-${message.id}')`);
    if (!isShown) throw new Error('The message was marked read before it was shown.');
  });
  return { keystroke, arrival };
}
