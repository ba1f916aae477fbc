/*
 * Measures what a keystroke in the support reply box costs, first on a desk with one short
 * conversation and then on a crowded one where messages keep coming in. The quiet desk must come
 * first, because the conversations added for the busy one stay in the same app. For the busy desk,
 * everything is loaded into the page before a timer begins to send events, and typing is timed
 * while that timer runs.
 */
import type { Page } from 'playwright';
import { visitorTypes } from '#service/areas/support/customer/customer-messages.ts';
import { type RunningApp, startApp } from '#tests/support/app.ts';
import { customerWrites, deskOf, INBOX, replyBoxOf } from '#tests/support/areas/support-desk.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { medianMs } from '#tests/support/figures/page-time.ts';
import { signInAs } from '#tests/support/sign-in.ts';

const TYPED = 'The marble arrives on Monday, and the fitters a day later. '.repeat(3);
const CONVERSATIONS = 100;
const MESSAGES = 500;
const EVENT_EVERY_MS = 100;

/** The page's own processor time for a key: on a full and busy desk, beside a quiet one. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser, { preferences: { reducedMotion: true } });
  await signInAs(page, app.origin, 'owner');
  await page.goto(`${app.origin}${INBOX}/${await customerWrites(app.service, 'Quiet', 'Hello')}`);
  const baseline = await timeTyping(page);
  return [
    { name: 'support.keystroke', value: await timeBusyDesk(app, page), unit: 'ms', baseline },
  ];
}

async function timeBusyDesk({ service, origin }: RunningApp, page: Page): Promise<number> {
  const lines = Array.from({ length: MESSAGES }, (_, index) => `Line ${index} of a long story`);
  const id = await customerWrites(service, 'Talkative', ...lines);
  for (let index = 0; index < CONVERSATIONS; index++)
    await customerWrites(service, `Customer ${index}`, 'Hello');
  await page.goto(`${origin}${INBOX}/${id}`);
  // The list and the thread arrive in portions, so both are loaded in full first; otherwise the
  // typing would be timed on a far smaller page.
  await loadUpTo(page, '.sup-list-body', '.sup-row', CONVERSATIONS);
  await loadUpTo(page, '.sup-thread', '.sup-bubble', MESSAGES);

  // In turn: somebody in the list writes, and this customer types; once a second she sends.
  let turn = 0;
  // Ten turns make one second: the five odd ones are messages from customers in the list, turns 2,
  // 4, 6 and 8 are drafts, and turn 10 is a message in the open conversation. The calls are not
  // awaited, so a slow one doesn't hold up the beat.
  const timer = setInterval(() => {
    turn++;
    if (turn % 10 === 0) void customerWrites(service, 'Talkative', `News ${turn}`);
    else if (turn % 2) void customerWrites(service, `Customer ${turn % CONVERSATIONS}`, 'Anybody?');
    else void service.store.transaction(() => visitorTypes(deskOf(service), id, `Draft ${turn}`));
  }, EVENT_EVERY_MS);
  try {
    // Appears after about a second and shows that live messages do reach the page; only then is
    // typing timed. The exact match keeps "News 100" from counting.
    await page.getByRole('log').getByText('News 10', { exact: true }).waitFor();
    return await timeTyping(page);
  } finally {
    // Stops the events even when the timing fails, before the caller shuts down the app they write
    // to.
    clearInterval(timer);
  }
}

/**
 * Clicks for more once per frame until enough items are there. While the button is missing it
 * simply waits for the next frame, so a count that is never reached keeps it looping. In the end
 * it scrolls to the bottom.
 */
function loadUpTo(page: Page, pane: string, item: string, count: number) {
  return page.locator(pane).evaluate(
    async (list, wanted) => {
      while (list.querySelectorAll(wanted.item).length < wanted.count) {
        list.querySelector<HTMLElement>('.sup-more button')?.click();
        await new Promise(requestAnimationFrame);
      }
      list.scrollTop = list.scrollHeight;
    },
    { item, count },
  );
}

async function timeTyping(page: Page): Promise<number> {
  await replyBoxOf(page).focus();
  // Typed one character at a time, each a sample of its own; the median keeps single outliers from
  // shifting the result.
  return medianMs(page, [...TYPED], (key) => page.keyboard.type(key));
}
