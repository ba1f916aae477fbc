/*
 * Measures opening a thread from the archive, first with 20 rows in the list and then with 500.
 * The messages are filed directly through the service's store, and the browser then loads the list
 * and opens its first ten threads in turn. Both runs use the same mailbox, so the short list has
 * to be timed before the rest is filed.
 */
import type { Page } from 'playwright';
import { fileMessage } from '#service/areas/mailbox/threads.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type RunningApp, sampleCompanyOf, startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { medianMs } from '#tests/support/figures/page-time.ts';
import { signInAs } from '#tests/support/sign-in.ts';

const MAILBOX_ID = sampleId('mailbox owner');

/** The page's own processor time for opening a thread: with 500 rows loaded, beside 20. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const page = await openPage(browser, { preferences: { reducedMotion: true } });
  await signInAs(page, app.origin, 'owner');
  await archiveMail(app, 0, 20);
  const baseline = await timeOpening(app, page, 20);
  // `to` is exclusive, so this adds the numbers 20 to 499 to the 20 already there and makes 500.
  await archiveMail(app, 20, 500);
  return [{ name: 'mailbox.open', value: await timeOpening(app, page, 500), unit: 'ms', baseline }];
}

function archiveMail({ service }: RunningApp, from: number, to: number) {
  const company = sampleCompanyOf({ service });
  const sender = { name: 'Gulf Stoneworks', address: 'orders@stoneworks.example' };
  // One transaction takes in the whole batch.
  return service.store.transaction(() => {
    for (let number = from; number < to; number++) {
      fileMessage(company, MAILBOX_ID, {
        from: sender,
        to: [],
        subject: `Order ${number}`,
        text: 'It has left our yard.',
        folder: 'archive',
        unread: false,
      });
    }
  });
}

async function timeOpening({ origin }: RunningApp, page: Page, rows: number): Promise<number> {
  await page.goto(`${origin}/app/sample/email/m/${MAILBOX_ID}/v/archive`);
  await page.locator('.mb-list-body').evaluate(async (list, wanted) => {
    // The list comes in parts, so more is asked for, frame by frame, until the wanted number of
    // rows is in the document.
    while (list.querySelectorAll('.mb-row').length < wanted) {
      list.querySelector<HTMLElement>('.mb-more')?.click();
      await new Promise(requestAnimationFrame);
    }
  }, rows);
  // From inside the page, since a locator's search of 500 rows would count as the page's time.
  return medianMs(page, [...'0123456789'], (place) =>
    page.evaluate(async (index) => {
      // The text on show before the click, or null at the first opening. It is kept to recognise
      // when another has taken its place.
      const before = document.querySelector('.mb-plain-text');
      document.querySelectorAll<HTMLElement>('.mb-row-open')[index]?.click();
      // Goes on while the old text or none is shown, and ends only when a different element
      // appears. This needs each row to open another thread, hence the ten different indexes.
      while ([before, null].includes(document.querySelector('.mb-plain-text')))
        await new Promise(requestAnimationFrame);
    }, Number(place)),
  );
}
