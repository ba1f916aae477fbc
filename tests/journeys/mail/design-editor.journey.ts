/*
 * Browser journeys through the block editor for mail templates. Each test has the service make a
 * template of its own, opens the editor as a visitor in a given role and works it with pointer and
 * keyboard. Results are read in two places: in the page, often by polling because it changes after
 * the action has returned, and through `stored`, which asks the service what has arrived.
 * Conflicts, lost answers and slow uploads are set up by intercepting the page's requests or by
 * writing through the API behind its back.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { publicPath } from '#content/shared/public-folder.ts';
import type { CampaignCalls } from '#contracts/mail/campaigns/campaign-calls.ts';
import type { TemplateCalls } from '#contracts/mail/design/template-calls.ts';
import { walkBlocks } from '#rules/mail/design/document-rules.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { firstButton as button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { clientOf } from '#tests/support/sign-in.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits();

/**
 * Takes a page or a locator, so the same lookup works inside a sheet. A locator is searched anew
 * at each use: `blocks(page, 'heading').first()` means whichever heading comes first at that
 * moment, not the one that was first when the line ran.
 */
const blocks = (page: Page | Locator, type: string) =>
  page.locator(`.mail-block[data-type=${type}]`);
const undo = (page: Page) => page.keyboard.press('Control+z');

/**
 * Makes the template through the API as the owner, whatever role the browser takes later. `call`
 * is handed back so that a test can write to the same template without the page knowing.
 */
async function newTemplate(fromGallery = 'new-arrivals', language: 'en' | 'ar' = 'en') {
  const call = (await clientOf(url(), 'owner')).calls<TemplateCalls & CampaignCalls>();
  const { id } = await call('POST mail/templates')({ name: 'Our news', fromGallery, language });
  // Fetches the record again on each call, so it shows what the service holds and not what is on
  // the screen. The nested document becomes a flat list in the order of the walk, which lets a
  // test find a block's neighbour by index; a template without a document gives an empty list.
  const stored = async () => {
    const { document, ...facts } = await call('GET mail/templates/:id')(id);
    return {
      ...facts,
      blocks: document ? [...walkBlocks(document)].map(({ block }) => block) : [],
    };
  };
  return { id, stored, call, path: `/app/sample/mail/templates/${id}/edit` };
}

/** With the pointer, as a hand would: playwright's own way leaves out the moves in between. */
async function drag(page: Page, from: Locator, to: Locator, { below = false } = {}) {
  // Boxes are measured against the viewport and the raw mouse does not scroll, so both ends have
  // to be in view before the call. An element that is not visible has no box.
  const [start, end] = [await from.boundingBox(), await to.boundingBox()];
  if (!start || !end) throw new Error('Something that is dragged is not on the page');
  await page.mouse.move(start.x + start.width / 2, start.y + start.height / 2);
  await page.mouse.down();
  // Four pixels inside the edge, so that the pointer is still over the target. For a block at y
  // 200 with a height of 50, `below` aims at 246, otherwise the aim is 204.
  const edge = below ? end.y + end.height - 4 : end.y + 4;
  await page.mouse.move(end.x + end.width / 3, edge, { steps: 6 });
  // The mark shows that the editor has settled on a place; letting go before it appears could end
  // the drag without a drop.
  await page.locator('.mail-drop-mark').waitFor();
  await page.mouse.up();
}

// `as const` keeps the two values as the literal types that `newTemplate` accepts instead of
// widening them to strings.
test.each(['en', 'ar'] as const)('a mail in "%s" is put together by hand', async (language) => {
  const { path, stored } = await newTemplate('new-arrivals', language);
  const page = await newVisitor({ as: 'owner', viewport: { width: 1440, height: 900 } });
  await page.goto(url(path));
  const heading = blocks(page, 'heading').first();
  await drag(page, page.locator('.mail-palette [data-type=text]'), heading, { below: true });

  // Found by its selection, so the drop must leave the new block selected. The locator follows the
  // selection and stops meaning this block as soon as another one is clicked.
  const added = page.locator('.mail-block[data-selected]');
  await added.locator('.mail-text').dblclick();
  await page.keyboard.press('Control+a');
  await page.keyboard.type('Free delivery until Friday');
  // Escape ends the typing. A single undo then has to bring back the whole placeholder, not just
  // take off the last letter.
  await page.keyboard.press('Escape');
  await undo(page);
  await expect.poll(() => added.innerText()).toContain('Write your message here.');
  await page.keyboard.press('Control+Shift+z');
  await expect.poll(() => added.innerText()).toContain('Free delivery until Friday');
  expect(await accessibilityFaults(page)).toEqual([]);

  await added.locator('.mail-text').dblclick();
  // Selects the last word, "Friday", by going back one word from the end of the text. In a
  // right-to-left mail the key that goes back is the right arrow, hence the swap. The link's text
  // is compared below to prove that this word alone was covered.
  await page.keyboard.press(`Control+Shift+Arrow${language === 'ar' ? 'Right' : 'Left'}`);
  await button(page, 'Bold').click();
  await button(page, 'Link').click();
  const link = page.getByRole('dialog');
  await link.getByRole('textbox').click();
  // Puts the text in with one input event and no key presses, much as a paste would.
  await page.keyboard.insertText('https://shop.example/friday');
  await button(link, 'Confirm').click();
  await expect
    .poll(() => added.locator('a[href="https://shop.example/friday"]').innerText())
    .toBe('Friday');
  await blocks(page, 'button').first().click();
  const address = page.getByLabel('URL', { exact: true });
  await address.click();
  await page.keyboard.insertText('www.shop.example/sale');
  await page.keyboard.press('Tab');
  expect(await address.inputValue()).toBe('https://www.shop.example/sale');

  await button(page, 'Mobile').click();
  await expect
    .poll(async () => (await page.locator('.mail-page-sheet').boundingBox())?.width)
    .toBe(390);
  await button(page, 'Code').click();
  await page.locator('.cm-content').waitFor();
  // Going to the code and back without an edit must be recognised as no change, and must not cost
  // the mail its blocks, which are compared after saving.
  await button(page, 'Back to builder').click();
  await page.getByText('Back in the builder. There were no code changes.').waitFor();
  // The browser falls back to the body when the focused element is removed. Someone on the
  // keyboard would then have to start again from the top of the page.
  const isFocusLost = () => page.evaluate(() => document.activeElement === document.body);
  await expect.poll(isFocusLost).toBe(false);

  await button(page, 'Save & quit').click();
  await page.waitForURL(/mail\/templates$/);
  const { blocks: saved, direction } = await stored();
  expect(direction).toBe(language === 'ar' ? 'rtl' : 'ltr');
  // The block was dropped below the first heading, so it must be stored directly after it.
  const at = saved.findIndex(({ type }) => type === 'heading');
  // The pattern leaves open how link and bold are nested: `<p>Free delivery until <a
  // href="…"><strong>Friday</strong></a></p>` matches, and so does the reverse order. At least one
  // tag has to open right before the word.
  expect(saved[at + 1]).toMatchObject({
    html: expect.stringMatching(/^<p>Free delivery until (<[^>]+>)+Friday(<[^>]+>)+$/),
  });
});

test('pictures, brand, proposals, history, tests and export work on one mail', async () => {
  const { id, path, stored } = await newTemplate();
  const page = await newVisitor({ as: 'owner', viewport: { width: 1440, height: 900 } });
  await page.goto(url(path));
  const picture = blocks(page, 'image').first();
  await picture.click();
  // Kept for two comparisons: the upload must change the source, and restoring the first revision
  // at the end must bring this one back.
  const before = await picture.locator('img').getAttribute('src');
  await page
    .locator('.mail-inspector-fields input[type=file]')
    .setInputFiles(publicPath('mail/product-lamp.jpg'));
  await expect.poll(() => picture.locator('img').getAttribute('src')).not.toBe(before);

  await page.keyboard.press('Escape');
  await button(page, 'Style').click();
  await button(page, 'Apply brand').click();
  await button(page.getByRole('dialog'), 'Apply').click();
  const heading = blocks(page, 'heading').first();
  // The computed colour is read, so it does not matter through which style rule the brand reaches
  // the heading.
  const colour = () =>
    heading.locator('.mail-heading').evaluate((shown) => getComputedStyle(shown).color);
  const branded = await colour();
  // The undo also proves that the brand had changed something. Otherwise it would take back an
  // earlier step and the colour would stay equal to `branded`.
  await undo(page);
  await expect.poll(colour).not.toBe(branded);

  await button(page, 'Ask AI').click();
  await page.getByLabel('Ask Ailune', { exact: true }).fill('Add a divider below the text');
  // Counted before the proposal is made, so the check holds however many dividers the gallery's
  // design already has.
  const dividers = await blocks(page, 'divider').count();
  await button(page, 'Propose').click();
  await button(page, 'Apply').click();
  await expect.poll(() => blocks(page, 'divider').count()).toBe(dividers + 1);
  await button(page, 'Code').click();
  // Proposals are made of blocks, so the field is closed while the code is shown. The divider must
  // still be there on the way back.
  await page.getByText('Ailune works with blocks.').waitFor();
  expect(await page.getByLabel('Ask Ailune', { exact: true }).isDisabled()).toBe(true);
  await button(page, 'Back to builder').click();
  await expect.poll(() => blocks(page, 'divider').count()).toBe(dividers + 1);
  await button(page, 'Ask AI').click();

  await page.keyboard.press('Control+s');
  await page.getByText(/^Saved \d/).waitFor();
  await button(page, 'Send test').click();
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Recipients').fill('me@reader.test');
  await button(dialog, 'Send test').click();
  await dialog.getByText('me@reader.test').last().waitFor();
  await button(dialog, 'Close').click();

  await button(page, 'More').click();
  // Listening starts before the click, or the event could pass unnoticed. It is awaited only
  // afterwards, since nothing downloads until the menu item is chosen.
  const download = page.waitForEvent('download');
  await page.getByRole('menuitem', { name: 'Export HTML' }).click();
  expect((await download).suggestedFilename()).toBe('Our_news.html');

  await button(page, 'More').click();
  await page.getByRole('menuitem', { name: 'History' }).click();
  // The `\b` keeps "Revision 1" from also matching "Revision 10" and its like.
  await page.getByRole('button', { name: /^Revision 1\b/ }).click();
  await button(page.getByRole('dialog'), 'Restore').click();
  // The question opens on top of the history, so the last dialog is the one to confirm.
  await button(page.getByRole('dialog').last(), 'Restore').click();
  await page.getByText('Revision 1 restored.').waitFor();
  await expect.poll(() => picture.locator('img').getAttribute('src')).toBe(before);
  // A restore is written as a further revision; the count does not fall back to 1.
  expect((await stored()).revision).toBeGreaterThan(2);
  expect(page.url()).toContain(id);
});

test('a lost answer, a colleague’s save and the way out lose nothing', async () => {
  const { id, path, stored, call } = await newTemplate();
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(path));
  const subject = page.getByLabel('Subject', { exact: true });
  await subject.waitFor();
  await loseNextAnswer(page, `**/mail/templates/${id}`);
  await subject.fill('First');
  await page.keyboard.press('Control+s');
  await page.getByText('The last change was not saved.').waitFor();
  await subject.fill('Second');
  await page.keyboard.press('Control+s');
  await page.getByText(/^Saved \d/).waitFor();
  // Version 3 fits a new template at 1, "First" at 2 and "Second" at 3. The first save had arrived
  // although its answer was lost, and the page must not mistake its own save for a colleague's.
  expect(await stored()).toMatchObject({ subject: 'Second', version: 3 });

  // Sends the current version, so the service accepts it and the version known to the page is out
  // of date. The client is signed in as the owner too: the conflict goes by version, not by
  // person.
  await call('PUT mail/templates/:id')(id, { version: 3, subject: 'Of a colleague' });
  await subject.fill('Third');
  await page.getByText('This template changed elsewhere').waitFor();
  // Nothing is overwritten until "Keep mine" is chosen.
  expect((await stored()).subject).toBe('Of a colleague');
  await button(page, 'Keep mine').click();
  await expect.poll(async () => (await stored()).subject).toBe('Third');

  // By another link, without a question: the last edits follow.
  await subject.fill('Fourth');
  // No save is asked for here, and the request may end after the editor has gone, so the service
  // is polled.
  await page.getByRole('link', { name: 'Customers' }).click();
  await expect.poll(async () => (await stored()).subject).toBe('Fourth');

  // What cannot be saved then waits on the device: first behind a colleague, then offline.
  await page.goBack();
  await subject.waitFor();
  // The number is read afresh because the edits above have raised it; an old one would itself
  // count as a conflict.
  const { version } = await stored();
  await call('PUT mail/templates/:id')(id, { version, subject: 'Of a colleague' });
  await subject.fill('Fifth');
  await page.getByText('This template changed elsewhere').waitFor();
  await page.getByRole('link', { name: 'Customers' }).click();
  // Makes sure that the editor has really been left, so that "Fifth" comes back from the device
  // and not from a field that was still open.
  await subject.waitFor({ state: 'detached' });
  await page.goBack();
  await expect.poll(() => subject.inputValue()).toBe('Fifth');
  await button(page, 'Reload latest').click();
  await expect.poll(() => subject.inputValue()).toBe('Of a colleague');
  await button(page, 'Show mine again').click();
  await expect.poll(() => subject.inputValue()).toBe('Fifth');
  // Looking at either side decides nothing: the conflict stands after going to the latest and back
  // to one's own words.
  await page.getByText('This template changed elsewhere').waitFor();
  await button(page, 'Reload latest').click();
  await expect.poll(() => subject.inputValue()).toBe('Of a colleague');

  await page.route('**/api/**', (route) => route.abort());
  await subject.fill('Sixth');
  await page.getByRole('link', { name: 'Customers' }).click();
  await subject.waitFor({ state: 'detached' });
  // The connection returns before the editor does. Opening the template again must then be enough
  // to send "Sixth", without another key press.
  await page.unroute('**/api/**');
  await page.goBack();
  await expect.poll(async () => (await stored()).subject).toBe('Sixth');
});

test('a slow upload keeps the words typed meanwhile, and a file of another kind is refused', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url((await newTemplate()).path));
  const picture = blocks(page, 'image').first();
  const source = () => picture.locator('img').getAttribute('src');
  await picture.click();
  const before = await source();
  // The empty function only satisfies the compiler. A promise runs its executor at once, so
  // `release` is the real resolver by the next statement.
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  // Holds the upload until `release()` is called. It has to be in place before the file is chosen.
  await page.route('**/mail/media', async (route) => {
    await released;
    await route.continue();
  });
  await page
    .locator('.mail-inspector-fields input[type=file]')
    .setInputFiles(publicPath('mail/product-lamp.jpg'));
  await page.getByLabel('Alt text').fill('Our new lamp');
  // Another block is selected when the upload ends, so the result must find its picture without
  // help from the selection. Writing back the block as it was at the start would lose the alt
  // text.
  await blocks(page, 'heading').first().click();
  release();
  await expect.poll(source).not.toBe(before);
  expect(await picture.locator('img').getAttribute('alt')).toBe('Our new lamp');

  // A `DataTransfer` exists only in the browser, so it is built there and passed on as a handle.
  const dataTransfer = await page.evaluateHandle(() => {
    const transfer = new DataTransfer();
    transfer.items.add(new File(['x'], 'notes.txt', { type: 'text/plain' }));
    return transfer;
  });
  await picture.dispatchEvent('drop', { dataTransfer });
  await page.getByText('Choose a PNG, JPEG, GIF, WebP or SVG image.').first().waitFor();
});

test('what goes wrong with a saved section is said where it happened, and goes with it', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url((await newTemplate()).path));
  // Focus reaches the section itself, where a click could land on a block inside it.
  await page.locator('.mail-section').first().focus();
  await button(page, 'Save section').click();
  await page.getByLabel('Section name').fill('Opening');
  await button(page.getByRole('dialog'), 'Save').click();
  await page.getByText('Saved: Opening').waitFor();
  await button(page, 'Content').click();
  await button(page, 'Saved').click();
  const saved = page.locator('.mail-saved li').filter({ hasText: 'Opening' });
  // Set only after the section was saved, so that just the deletion fails.
  await page.route('**/mail/sections/**', (route) => route.abort());
  await button(saved, 'Delete').click();
  await button(page.getByRole('dialog'), 'Delete').click();
  await page.getByRole('dialog').getByRole('alert').waitFor();
  await button(page.getByRole('dialog'), 'Cancel').click();
  // `count()` does not wait: the message must be gone from the whole page once the dialog has
  // closed.
  expect(await page.getByRole('alert').count()).toBe(0);
});

test('in the office Escape leaves the block first, then the sheet, and keeps the edits', async () => {
  const { id, stored } = await newTemplate();
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), `mail/templates/${id}/edit`);
  await blocks(sheet, 'heading').first().click();
  await page.keyboard.press('Delete');
  await blocks(sheet, 'text').first().click();
  await page.keyboard.press('Escape');
  // Waits until the first Escape has taken effect, so that the second one meets an editor without
  // a selected block and closes the sheet.
  await button(sheet, 'Heading').waitFor();
  await page.keyboard.press('Escape');
  await sheet.waitFor({ state: 'detached' });
  const headings = async () => (await stored()).blocks.filter(({ type }) => type === 'heading');
  // A fresh template from the same design tells how many headings there were. If it has two, one
  // must be left.
  const { length } = (await newTemplate().then((fresh) => fresh.stored())).blocks.filter(
    ({ type }) => type === 'heading',
  );
  await expect.poll(async () => (await headings()).length).toBe(length - 1);
});

test('who may not change templates only looks', async () => {
  const { path } = await newTemplate();
  const page = await newVisitor({ as: 'sales' });
  await page.goto(url(path));
  await page.getByText(/You can view this template/).waitFor();
  await blocks(page, 'heading').first().click();
  expect(await page.locator('.mail-inspector-fields textarea').isDisabled()).toBe(true);
  // Checked after the inspector has appeared, since a count of nothing would also be true of a
  // page that is still loading.
  expect(await page.locator('.mail-node-tools').count()).toBe(0);
});

test('a design that cannot be shown leads back', async () => {
  const { id, path, call } = await newTemplate();
  const page = await newVisitor({ as: 'sales' });
  // Alters only the answer that this page receives; the stored template stays readable.
  await page.route(`**/mail/templates/${id}`, async (route) => {
    const response = await route.fetch();
    await route.fulfill({
      response,
      json: { ...(await response.json()), document: { version: 9 } },
    });
  });
  await page.goto(url(path));
  await page.getByText('Its stored design cannot be read here.').waitFor();
  await page.getByRole('link', { name: 'Back to templates' }).click();
  await page.waitForURL(/mail\/templates$/);

  const campaign = await call('POST mail/campaigns')({ name: 'Without a design' });
  await page.goto(url(`/app/sample/mail/campaigns/${campaign.id}/design`));
  await page.getByRole('link', { name: 'Back to campaign' }).click();
  // The `$` matters: without it the design page's own address would already match.
  await page.waitForURL(new RegExp(`mail/campaigns/${campaign.id}$`));
});
