/*
 * Times the first page of a very long PDF in the signing ceremony, and the same page drawn by the
 * PDF engine alone as a baseline. One signing request is prepared on the service and used by all
 * runs. The two ways alternate, each run in a page of its own that is closed afterwards, and the
 * fastest of each counts. Both clocks run inside the page, so the runner's own delays are not
 * included.
 */
import { readdir } from 'node:fs/promises';
import { PDFDocument } from '@cantoo/pdf-lib';
import type { Page } from 'playwright';
import { DISCLOSURE_VERSION } from '#contracts/sign/ceremony.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { sendRequest } from '#service/areas/sign/testing/sent-request.ts';
import { SignPublicClient } from '#sign/public/public-sign-api.ts';
import { type RunningApp, startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';

const RUNS = 7;

type Signing = Awaited<ReturnType<typeof openSigning>>;

/** To the first drawn page of 500: from the ceremony's state, and with the renderer alone. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  const signing = await openSigning(app);
  const [inCeremony, bare]: [number[], number[]] = [[], []];
  // Closes the whole context and not just the page, also after a failure, so that nothing stored
  // by one run reaches the next. `time` may be either function, as they take the same arguments.
  const inFreshPage = async (time: typeof timeBare) => {
    const page = await openPage(browser);
    return time(page, app, signing).finally(() => page.context().close());
  };
  for (let run = 0; run < RUNS; run++) {
    inCeremony.push(await inFreshPage(timeCeremony));
    bare.push(await inFreshPage(timeBare));
  }
  const [value, baseline] = [Math.min(...inCeremony), Math.min(...bare)];
  return [{ name: 'sign.first-page', value, unit: 'ms', baseline }];
}

async function openSigning({ service, origin }: RunningApp) {
  const pdf = await PDFDocument.create();
  // Takes the largest number of pages allowed, so the document grows along if the limit is raised.
  const pageCount = SIGN_LIMITS.maxPdfPages;
  const text = 'The designer delivers the drawings, and the client pays for them.\n'.repeat(28);
  for (let page = 0; page < pageCount; page++)
    pdf.addPage().drawText(text, { x: 72, y: 760, size: 12 });
  const content = await pdf.save();
  const { link, envelope } = await sendRequest(service, { pdf: { content, pageCount } });
  const client = new SignPublicClient(`${origin}/api/v1/product/sign/`);
  // The end of the link is the secret that `exchange` turns into a session token. The consent
  // follows with that token, before the document is fetched in any run.
  const { sessionToken } = await client.exchange(link.slice(-43));
  await client.consent(sessionToken, DISCLOSURE_VERSION);
  const documentUrl = `${client.base}public/documents/${envelope.documents[0]?.id}`;
  return { link, sessionToken, documentUrl };
}

async function timeCeremony(page: Page, _app: RunningApp, { link }: Signing): Promise<number> {
  // Has to be in place before the page loads. It notes the first moment a canvas is marked as
  // drawn, and `??=` keeps later pages from overwriting it. Only changes of `data-state` wake the
  // observer; a canvas being added does not.
  await page.addInitScript(`new MutationObserver(() => {
    if (document.querySelector('canvas[data-state="drawn"]')) window.drawnAt ??= performance.now();
  }).observe(document, { subtree: true, attributeFilter: ['data-state'] })`);
  await page.goto(link);
  // Looking every 200 ms disturbs the page less than looking each frame, and costs no precision,
  // because the page has already written down the time.
  await page.waitForFunction(() => 'drawnAt' in window, undefined, { polling: 200 });
  // Starts when the answer of `/public/session` has arrived, so the loading of the page before it
  // is left out. If no such request was made, this throws.
  return page.evaluate<number>(`drawnAt - performance.getEntriesByType('resource')
    .find(({ name }) => name.endsWith('/public/session')).responseEnd`);
}

/**
 * The clock covers fetching the document and loading the engine side by side, opening the document
 * and drawing page 1. The scale makes the page 976 pixels wide: one of 488 units would be drawn at
 * 2.
 */
async function timeBare(page: Page, { origin, built }: RunningApp, signing: Signing) {
  const files = await readdir(built, { recursive: true });
  // The file's name has a part that varies with the build, so it is searched for by pattern.
  const engine = files.find((name) => /pdf-engine-.*\.js$/.test(name));
  // A page of the app is opened first, so that the fetch and the import come from its own origin.
  await page.goto(`${origin}/sign`);
  await page.locator('.sign-result').waitFor();
  // As a text: the runner would rewrite `import()`.
  return page.evaluate<number>(`(async () => {
    const start = performance.now();
    const headers = { Authorization: 'Bearer ${signing.sessionToken}' };
    const [bytes, { openDocument }] = await Promise.all([
      fetch('${signing.documentUrl}', { headers }).then((answer) => answer.arrayBuffer()),
      import('/${engine}'),
    ]);
    const first = await (await openDocument(new Uint8Array(bytes)).promise).getPage(1);
    const viewport = first.getViewport({ scale: 976 / first.getViewport({ scale: 1 }).width });
    const canvas = document.body.appendChild(document.createElement('canvas'));
    Object.assign(canvas, { width: viewport.width, height: viewport.height });
    await first.render({ canvas, viewport }).promise;
    return performance.now() - start;
  })()`);
}
