/*
 * Opens a prepared hostile mail in the browser and in the desktop application, and checks that it
 * neither renames the page nor sends a request. The addresses in the mail are turned to a local
 * server that notes whatever reaches it, so an empty list at the end is the evidence. The mail has
 * to be planted before the page opens it. A last test covers an ordinary link, which the desktop
 * application must hand to the system.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { HOSTILE_MAIL } from '#service/areas/mailbox/sample/mail-markup.ts';
import { contentsOf } from '#service/areas/mailbox/threads.ts';
import { sampleId } from '#service/sample/ids.ts';
import { followLink, signIn } from '#tests/journeys/office/steps.ts';
import { installDesktop } from '#tests/support/desktop/desktop.ts';
import { IN_OFFICE, MODEST, paceFrames, SMALL_WINDOW } from '#tests/support/in-office.ts';
import { prepareVisits } from '#tests/support/visits.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';

const { url, built, newVisitor, service, company } = prepareVisits();

const THREAD = sampleId('mail thread hostile');
const PATH = `/app/sample/email/m/${sampleId('mailbox owner')}/t/${THREAD}`;

/** A real server, since a test's own routes see neither prefetches nor what a shell fetches. */
async function plantHostileMail() {
  // The server fills this same array while the test runs, so the caller sees later requests too.
  const reached: string[] = [];
  const spy = createServer((request, response) => {
    reached.push(request.url ?? '');
    response.end();
  }).listen(0, '127.0.0.1');
  // Registered before the first wait, so the server is closed even when a later step fails.
  onTestFinished(() => void spy.close());
  // Port 0 lets the system pick a free port, which can be read only once the server listens.
  await once(spy, 'listening');
  const origin = `http://127.0.0.1:${(spy.address() as AddressInfo).port}`;
  const html = HOSTILE_MAIL.replaceAll('https://spy.example', origin);
  const contents = contentsOf(company());
  await service().store.transaction(() => {
    for (const { id } of contents.where({ threadId: THREAD })) contents.update(id, { html });
  });
  return { html, reached };
}

async function inBrowser(): Promise<Page> {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(PATH));
  return page;
}

/**
 * Gives the whole desktop, not just its page, since one test also needs the list of addresses
 * handed to the system. Signing in has to be finished before the link is followed.
 */
async function startDesktop(path: string) {
  const computer = await installDesktop(
    { origin: url(), built: built() },
    { preferences: MODEST, screen: SMALL_WINDOW },
  );
  const desktop = await computer.start('velkari://world/sample/studio');
  const { page } = desktop;
  await page.evaluate(skipDrawing);
  await page.evaluate(paceFrames, IN_OFFICE);
  await signIn(page, 'owner@sample.example');
  await page.locator('.velkari-place').waitFor();
  await followLink(page, path);
  return desktop;
}

const inDesktop = async () => (await startDesktop(PATH)).page;

test.each([
  { surface: 'browser', open: inBrowser },
  { surface: 'desktop application', open: inDesktop },
])(
  'in the $surface a hostile mail runs nothing and reaches nobody, even uncleaned',
  async ({ open }) => {
    const { html, reached } = await plantHostileMail();
    const page = await open();
    const mail = page.frameLocator('.mb-frame iframe');
    const words = mail.getByText('Confirm your password now');
    await words.waitFor();
    // Pictures are allowed on purpose: even then no request may reach the server.
    await page.getByRole('button', { name: 'Show pictures' }).click();
    await page.locator('.mb-images-bar').waitFor({ state: 'detached' });
    await mail.getByText('Keep my account').click();
    // The computed colour shows that a style takes effect in the frame, not merely that it stands
    // in the markup.
    expect(await words.evaluate((one) => getComputedStyle(one).color)).toBe('rgb(176, 0, 32)');

    // The frame must hold on its own, as if the service had cleaned nothing.
    await page.locator('.mb-frame iframe').evaluate((frame: HTMLIFrameElement, raw) => {
      // The replacement is a function because a plain string would have its dollar signs read as
      // patterns. Only the body is exchanged, so the head and the frame's attributes still apply.
      frame.srcdoc = frame.srcdoc.replace(/<body>.*<\/body>/s, () => `<body>${raw}</body>`);
    }, html);
    await mail.getByRole('button', { name: 'Confirm' }).click();
    await mail.getByText('Keep my account').click();
    await words.click();
    expect(await page.title()).not.toBe('owned');
    expect(reached).toEqual([]);
  },
);

test('the desktop application leaves a mail’s link to the system’s browser', async () => {
  const { page, opened } = await startDesktop('/app/sample/email');
  // The event is dispatched directly, which skips Playwright's checks that the row is visible and
  // can be reached.
  await page.locator('.mb-row-open', { hasText: 'Five colours for winter' }).dispatchEvent('click');
  await page.frameLocator('.mb-frame iframe').getByText('Read on').click();
  await expect.poll(opened).toEqual(['https://news.materials.example/stone']);
});
