/*
 * Files a folder of mails into the sample company's mailbox, pictures each as an open thread, and
 * writes an index page that sets the looks of a mail side by side. The base name of a file ties
 * this together: it yields the thread id, the address to open, the subject and the name of the
 * picture. `readAll` files the mails itself before it opens the first.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join, parse } from 'node:path';
import type { Page } from 'playwright';
import { fileMessage, threadsOf } from '#service/areas/mailbox/threads.ts';
import { plainTextOf } from '#service/bytes/plain-text.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type RunningApp, sampleCompanyOf } from '#tests/support/app.ts';
import { drawScreens, LOOKS, type Shoot } from '#tests/support/screens.ts';

/**
 * Relative to the working directory, so the run has to start in the folder that holds `apps`.
 */
const MAILS = 'apps/service/areas/mailbox/reading/mails';
const MAILBOX = sampleId('mailbox owner');
const names = readdirSync(MAILS).map((file) => parse(file).name);

/** Mails as other programs write them, and a page that shows each in all looks. */
export async function draw(folder: string): Promise<void> {
  await drawScreens(folder, '/app/sample/email', readAll);
  const pictures = (name: string) =>
    Object.keys(LOOKS).map((look) => `<img src="${name}-${look}.png" height="700" alt="${look}">`);
  const rows = names.map((name) => `<h2>${name}</h2>${pictures(name).join(' ')}`);
  writeFileSync(join(folder, 'index.html'), `<body style="background:#888">${rows.join('\n')}`);
}

async function readAll(page: Page, shoot: Shoot, app: RunningApp): Promise<void> {
  await fileMails(app);
  // A mail is judged as a whole.
  await page.setViewportSize({ width: page.viewportSize()?.width ?? 0, height: 1500 });
  for (const name of names) {
    const path = `/app/sample/email/m/${MAILBOX}/t/${sampleId(name)}`;
    await page.goto(new URL(path, page.url()).href);
    // A mail appears in a frame or as plain text. A frame counts only once it has a style
    // attribute, so one without it does not trigger the picture.
    await page.locator('.mb-frame[style], .mb-plain-text').first().waitFor();
    await shoot(name);
  }
}

function fileMails(app: RunningApp) {
  const company = sampleCompanyOf(app);
  return company.store.transaction(() => {
    for (const file of readdirSync(MAILS)) {
      const { name, ext } = parse(file);
      // Filed for an earlier look.
      if (threadsOf(company).find(sampleId(name))) continue;
      const content = readFileSync(join(MAILS, file), 'utf8');
      // An HTML mail gets a text version derived from its markup; with another extension the
      // content itself is the text and `html` stays null.
      fileMessage(company, MAILBOX, {
        threadId: sampleId(name),
        from: { address: `${name}@world.example`, name: '' },
        to: [{ address: 'owner@sample.example', name: 'Layla Haddad' }],
        subject: name.replaceAll('-', ' '),
        text: ext === '.html' ? plainTextOf(content) : content,
        html: ext === '.html' ? content : null,
        folder: 'inbox',
      });
    }
  });
}
