/*
 * Follows a mail from its first word to its arrival, with the trouble on the way: lost answers, no
 * network, refused addresses, lost mailboxes and drafts changed on another device. The page
 * writes, while the tests look into the service's store to see what was kept and what arrived. A
 * draft and the mail it becomes are both found by their words, so each test writes words of its
 * own. Failures are staged by intercepting requests, and the interception has to be in place
 * before the step that should fail. Changes from elsewhere are written to the store once the
 * page's own draft has been saved.
 */
import { randomUUID } from 'node:crypto';
import type { Locator, Page } from 'playwright';
import { expect, onTestFinished, test } from 'vitest';
import { folderFor, mailboxesOf } from '#service/areas/mailbox/mailboxes.ts';
import { contentsOf, fileMessage, saveThread, threadsOf } from '#service/areas/mailbox/threads.ts';
import { draftsOf, saveDraft } from '#service/areas/mailbox/writing/drafts.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { refusalText, STRICTNESS } from '#tests/support/strict-answers.ts';
import { asksBeforeClosing, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, company } = prepareVisits();

const MAIL = '/app/sample/email';
const FILE = { name: 'dates.txt', mimeType: 'text/plain', buffer: Buffer.from('Thursday') };

/**
 * Finds the stored mails of one mailbox by their words, with upper and lower case told apart.
 * Drafts count as well, so a hit in the writer's own mailbox does not yet mean that anything was
 * sent.
 */
const mailIn = (key: string, words: string) =>
  contentsOf(company())
    .where({ mailboxId: sampleId(`mailbox ${key}`) })
    .filter(({ text }) => text.includes(words));

/**
 * Focuses instead of clicking, so the caret stays where the editor has put it and a second call
 * goes on after the first. The words arrive as single key presses, as from a person.
 */
async function write(page: Page, words: string) {
  await page.locator('.mb-editor-text').focus();
  await page.keyboard.type(words);
}

test('a reply whose answers get lost arrives once, with every word and its file', async () => {
  const page = await newVisitor({ as: 'owner' });
  const composer = page.getByRole('dialog', { name: 'Reply' });
  // A handler that does nothing leaves the request without an answer, so the text of the quoted
  // mail stays on its way for good.
  await page.route(/\/body\?/, () => {});
  await page.goto(url(`${MAIL}/m/${sampleId('mailbox owner')}/t/${sampleId('mail thread lobby')}`));
  await button(page, 'New message').first().click();
  await page.locator('.mb-editor-text').waitFor();
  // A text that never comes holds up neither the mail begun before, which closes, nor the window.
  await button(page, 'Reply all').first().click();
  await page.locator('.mb-editor-text').waitFor({ state: 'detached' });
  await button(page.locator('.mb-composer'), 'Close').click();
  // Playwright asks the route added last first, so these requests now fail at once instead of
  // hanging. The composer then has to make do with the beginning of the quoted text and say so.
  await page.route(/\/body\?/, (route) => route.abort());
  await button(page, 'Reply all').first().click();
  await composer.getByText('Only its beginning is quoted').waitFor();
  await button(composer, 'Close').click();
  // Names no handler and so removes both routes for this pattern, the silent one and the failing
  // one.
  await page.unroute(/\/body\?/);
  await button(page, 'Reply all').first().click();
  await composer.getByText('Kind regards').waitFor();
  await write(page, 'Delivery is');
  // Adding the file causes the save whose answer is lost. Writing on afterwards must neither drop
  // the file nor the words typed before.
  await loseNextAnswer(page, '**/drafts/*');
  await composer.locator('input[type=file]').setInputFiles(FILE);
  await composer.getByText('The draft could not be saved').waitFor();
  await write(page, ' confirmed.');
  // Moves to the very end, below the quoted mail. Enter then has to lead out of the quote, since
  // the expected text has "Until Thursday!" without a leading ">".
  await page.keyboard.press('Control+End');
  await page.keyboard.press('Enter');
  await page.keyboard.type('Until Thursday!');
  expect(await accessibilityFaults(page)).toEqual([]);

  await loseNextAnswer(page, '**/send');
  await button(composer, 'Send').click();
  await composer.getByRole('alert').waitFor();
  // The mail may have left with the first Send, whose answer was lost. Two more presses in quick
  // succession must not make it arrive again.
  await button(composer, 'Send').dblclick();
  await page.getByText('Your message was sent.').waitFor();
  await page.locator('.mb-card', { hasText: 'Delivery is confirmed.' }).waitFor();
  // The comparison also covers the length of the list, so a second copy would fail it.
  expect(mailIn('manager', 'Delivery is confirmed.')).toMatchObject([
    {
      attachments: [{ filename: 'dates.txt' }],
      // What is written below a quote is no part of it.
      text: expect.stringMatching(/^> Grace\n\nUntil Thursday!$/m),
    },
  ]);
});

test('a mail outlasts closing offline, and its file moves with From', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(MAIL));
  await button(page, 'New message').first().click();
  const composer = page.getByRole('dialog', { name: 'New message' });
  await composer.getByRole('combobox', { name: 'To' }).fill('employee@');
  await composer.getByRole('option', { name: /employee@/ }).click();
  await composer.locator('input[type=file]').setInputFiles(FILE);
  // The file has to be stored while there is still a connection. What is tested offline is the
  // fate of the words written after it.
  await composer.getByText('Draft saved').waitFor();

  await page.context().setOffline(true);
  await write(page, 'Written in a tunnel');
  // The words cannot be saved, so closing must not throw them away: the composer stays and says
  // why.
  await button(composer, 'Close').click();
  await composer.getByText('The draft could not be saved').waitFor();
  await button(composer, 'Send').click();
  await composer.getByText('Velkari could not be reached').waitFor();
  await page.context().setOffline(false);
  await composer.getByText('The message was not sent.').waitFor();
  // The draft and its file are stored in the first mailbox. Choosing another sender has to take
  // both along, or the mail would arrive without its file.
  await composer.getByRole('combobox', { name: 'From' }).selectOption(sampleId('mailbox hello'));
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
  expect(mailIn('employee', 'Written in a tunnel')).toMatchObject([
    { attachments: [{ filename: 'dates.txt' }] },
  ]);
  // The sender's copy lies in the mailbox the mail was finally sent from.
  expect(mailIn('hello', 'Written in a tunnel')).toHaveLength(1);
  // Asks across all mailboxes, so a draft left behind in the former one would show up.
  expect(
    draftsOf(company())
      .all()
      .filter(({ hasLeft }) => !hasLeft),
  ).toEqual([]);
});

/**
 * Opens the mailbox anew and begins a mail. The recipient is typed and not picked from the
 * suggestions, so moving on to the text has to be enough to keep it. With no words to type, the
 * caret still ends up in the editor.
 */
async function startMail(page: Page, to: string, words: string) {
  await page.goto(url(MAIL));
  await button(page, 'New message').first().click();
  const composer = page.getByRole('dialog', { name: 'New message' });
  await composer.getByRole('combobox', { name: 'To' }).fill(to);
  await write(page, words);
  return composer;
}

test('lines arrive as they were typed, above the signature', async () => {
  const page = await newVisitor({ as: 'owner' });
  await service().store.transaction(() =>
    mailboxesOf(company()).update(sampleId('mailbox owner'), {
      signatureEnabled: true,
      signatureHtml: '<b>Cedar &amp; Palm</b>',
    }),
  );
  const composer = await startMail(page, 'employee@sample.example', '');
  const text = composer.locator('.mb-editor-text');
  const { width = 0, height = 0 } = (await text.boundingBox()) ?? {};
  // Presses 8 pixels above the editor's lower edge, below everything that is written. The caret
  // must go to the person's own text and not into the signature.
  const pressBelow = () => text.click({ position: { x: width / 2, y: height - 8 } });
  await pressBelow();
  // The last entry types nothing and only presses Enter, which makes the empty line between
  // "Office 4" and "Dubai".
  for (const line of ['Cedar House', 'Office 4', '']) {
    await page.keyboard.type(line);
    await page.keyboard.press('Enter');
  }
  await page.keyboard.type('Du');
  // A second press in the empty space must not start a new line: "Du" and "bai" have to come out
  // as one word.
  await pressBelow();
  await page.keyboard.type('bai');
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
  const [mail] = mailIn('employee', 'Cedar House');
  // The text version carries the signature after a line of two hyphens and a space, with the
  // entity turned back into a plain "&".
  expect(mail?.text).toMatch(/^Cedar House\nOffice 4\n\nDubai\n\n-- \nCedar & Palm$/);
  // An empty line needs its own block with a break in it, or it would collapse when the mail is
  // shown.
  expect(mail?.html).toContain('<div dir="auto">Office 4</div><div dir="auto"><br></div>');
});

test('a pasted picture that is too large says so, and its mail stays', async () => {
  const page = await newVisitor({ as: 'manager' });
  const composer = await startMail(page, 'employee@sample.example', 'With a picture');
  await composer.locator('.mb-editor-text').evaluate((editor) => {
    const clipboardData = new DataTransfer();
    // A million base64 characters stand for about 750,000 bytes of picture, all of it inside the
    // mail's own markup.
    const picture = `data:image/png;base64,${'A'.repeat(1_000_000)}`;
    clipboardData.setData('text/html', `<img src="${picture}">`);
    // Handing the event its own data keeps the test off the system's clipboard.
    editor.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
  });
  await composer.getByText('Remove pasted pictures').waitFor();
  await button(composer, 'Send').click();
  // Pressing Send in between must not cost the editor its history: one undo has to take out the
  // picture, and the warning with it.
  await page.keyboard.press('Control+z');
  await composer.getByText('Remove pasted pictures').waitFor({ state: 'detached' });

  // As an office program copies one: only the file beside the text holds it.
  await composer.locator('.mb-editor-text').evaluate((editor) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/html', '<img src="file:///C:/clip.png">');
    clipboardData.items.add(new File(['A plan'], 'image.png', { type: 'image/png' }));
    editor.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
  });
  // The markup names a path on somebody's disk that the page cannot load, so the picture has to
  // end up among the mail's files.
  await composer.locator('.mb-composer-files').getByText('image.png').waitFor();
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
});

test('a mail that is refused after its window closed comes back, and can be discarded', async () => {
  const page = await newVisitor({ as: 'owner' });
  const composer = await startMail(page, 'bounce@x.example', 'Never arrives');
  // Keeps the page from learning how the mail fares, so the refusal is not known before the window
  // is closed.
  await page.route('**/outbound/*', (route) => route.abort());
  await button(composer, 'Send').click();
  await page.waitForRequest('**/outbound/*');
  await button(composer, 'Close').click();
  // The next question gets its answer, and the closed composer has to return by itself with the
  // reason and the words.
  await page.unroute('**/outbound/*');
  await composer.getByText('An address was refused').waitFor();
  await composer.locator('.mb-editor-text').getByText('Never arrives').waitFor();
  await button(composer, 'Discard').click();
  // The confirming button has the same name as the one in the composer, so it is looked up inside
  // the question's own dialog.
  await button(page.getByRole('dialog', { name: 'Discard this message?' }), 'Discard').click();
  await composer.waitFor({ state: 'detached' });
  expect(mailIn('owner', 'Never arrives')).toEqual([]);
});

test('whoever closes a mail whose Send got no answer reads where it is', async () => {
  const page = await newVisitor({ as: 'owner' });
  // Leaves the composer in the state both halves of the test start from: Send was pressed, no
  // answer came, and the window was closed on an uncertain mail.
  const send = async (words: string, from: string) => {
    const composer = await startMail(page, 'employee@sample.example', words);
    await composer
      .getByRole('combobox', { name: 'From' })
      .selectOption(sampleId(`mailbox ${from}`));
    await button(composer, 'Send').click();
    await composer.getByText('It is not certain whether this was sent').waitFor();
    await button(composer, 'Close').click();
  };
  // Only the answer is lost here, so the mail does leave, and the page has to find that out after
  // the window is gone.
  await loseNextAnswer(page, '**/send');
  await send('Has left', 'owner');
  await page.getByText('Your message was sent.').waitFor();
  await expect.poll(() => mailIn('employee', 'Has left')).toHaveLength(1);

  // Now the request itself fails each time, and the mail stays behind. The notice has to name the
  // mailbox to look in, and the one hit there is the draft.
  await page.route('**/send', (route) => route.abort());
  await send('Has not', 'hello');
  await page.getByText(/hello@.* If it is not there, it is in Drafts/).waitFor();
  expect(mailIn('hello', 'Has not')).toHaveLength(1);
});

test('a mail whose Send got no answer does not leave again from another mailbox', async () => {
  const page = await newVisitor({ as: 'owner' });
  const composer = await startMail(page, 'employee@sample.example', 'From one mailbox only');
  await loseNextAnswer(page, '**/send');
  await button(composer, 'Send').click();
  await composer.getByRole('alert').waitFor();
  // Changing the sender must not turn the uncertain mail into a new one. The service has to
  // recognise it, refuse the second Send, and leave nothing in the other mailbox.
  await composer.getByRole('combobox', { name: 'From' }).selectOption(sampleId('mailbox hello'));
  await button(composer, 'Send').click();
  await composer.getByText('This message was already sent').waitFor();
  await expect.poll(() => mailIn('employee', 'From one mailbox only')).toHaveLength(1);
  expect(mailIn('hello', 'From one mailbox only')).toEqual([]);
});

test('who loses a mailbox while writing sends the same words from their own', async () => {
  const page = await newVisitor({ as: 'manager' });
  const composer = await startMail(page, 'employee@sample.example', 'Still to be said');
  const from = composer.getByRole('combobox', { name: 'From' });
  const shared = mailboxesOf(company()).get(sampleId('mailbox hello'));
  const keep = (mailbox: typeof shared) =>
    service().store.transaction(() => void mailboxesOf(company()).save(mailbox));
  onTestFinished(() => keep(shared));
  await from.selectOption(shared.id);
  // The draft has to be stored in the shared mailbox before the access is taken away. Otherwise
  // the words would simply be unsaved and not out of reach.
  await expect.poll(() => mailIn('hello', 'Still to be said')).toHaveLength(1);
  await keep({ ...shared, members: [] });
  // It was saved, where they find it no more.
  await button(composer, 'Close').click();
  await composer.getByText('You can no longer write from this mailbox').waitFor();
  // Collects every PUT that was answered, refused ones included, since Playwright reports a
  // request as finished whatever its status. More than one entry shows that a further save was
  // tried after the first.
  const saves: string[] = [];
  page.on('requestfinished', (sent) => void (sent.method() === 'PUT' && saves.push(sent.url())));
  await button(composer, 'Send').click();
  // The save that follows by itself does not take the words for stored either.
  await expect.poll(() => saves.length).toBeGreaterThan(1);
  await composer.getByText('You can no longer write from this mailbox').waitFor();
  // Choosing the person's own mailbox is the way out: the words are still in the composer and can
  // be stored and sent from there.
  await from.selectOption(sampleId('mailbox manager'));
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
  expect(mailIn('employee', 'Still to be said')).toHaveLength(1);
});

test('a reload asks first while words are unsaved, and a draft changed elsewhere is shown beside one’s own', async () => {
  const page = await newVisitor({ as: 'manager' });
  // The pattern ends with the collection, so it stops a new draft from being created. Saves of an
  // existing draft go to an address below it and would pass.
  await page.route('**/drafts', (route) => route.abort());
  const composer = await startMail(page, 'owner@sample.example', 'First thought');
  expect(await asksBeforeClosing(page)).toBe(true);
  await page.unroute('**/drafts');
  // Typing on prompts another save. The question before closing has to vanish once that one has
  // succeeded, hence the poll.
  await write(page, ', saved');
  await expect.poll(() => asksBeforeClosing(page)).toBe(false);

  // The stored mail and its draft share one id, so the draft can be found by its words.
  const id = mailIn('manager', 'First thought')[0]?.id ?? '';
  // A version far ahead of the one the page knows makes its next save a conflict, as if another
  // device had written in between.
  await service().store.transaction(() =>
    draftsOf(company()).update(id, { version: 99, bodyHtml: '<p>Their words</p>' }),
  );
  await write(page, '!');
  await composer.getByText('This draft was changed elsewhere').waitFor();
  const words = () => composer.locator('.mb-editor-text').innerText();
  expect(await words()).toBe('Their words');
  // Typed without a click: after the swap the caret has to be in the editor already, at the start
  // of the other text.
  await page.keyboard.type('Typed on. ');
  expect(await words()).toBe('Typed on. Their words');
  // Brings back the person's own words as they were when the conflict showed, including the "!"
  // whose save was refused.
  await button(composer, 'Back to my version').click();
  expect(await words()).toContain('First thought, saved!');
});

/** As from another device, with a file, once the draft is stored. Gives its id. */
async function writeElsewhere(composer: Locator, before: string, words: string) {
  // Before the first save there is no stored draft to change and no id to give back.
  await composer.getByText('Draft saved').waitFor();
  const id = mailIn('manager', before)[0]?.id ?? '';
  const file = { id: randomUUID(), filename: 'plan.txt', contentType: 'text/plain', inline: false };
  const changes = {
    version: 50,
    bodyHtml: `<p>${words}</p>`,
    attachments: [{ uploadId: file.id }],
  };
  // The file's bytes and the draft that refers to them are stored in one transaction. The changes
  // are spread after the stored draft, so the new version, text and attachment replace the old
  // ones and the rest stays.
  await service().store.transaction(() => {
    const uploads = [{ ...file, content: company().bytes.keep(Buffer.from('A plan')) }];
    saveDraft(company(), { ...draftsOf(company()).get(id), ...changes, uploads });
  });
  return id;
}

test('what another device has written on is not sent unseen, and then goes with its file', async () => {
  const page = await newVisitor({ as: 'manager' });
  // The writer has to be the manager, because `writeElsewhere` looks for the draft in that
  // mailbox.
  const composer = await startMail(page, 'employee@sample.example', 'Our price is 42,000');
  await writeElsewhere(composer, 'Our price is', 'Maybe 39,000, ask Sarah');
  // The page still holds the old price. Send has to stop and show the newer text, and nothing may
  // have reached the recipient by then.
  await button(composer, 'Send').click();
  await composer.getByText('This draft was changed elsewhere').waitFor();
  expect(await composer.locator('.mb-editor-text').innerText()).toBe('Maybe 39,000, ask Sarah');
  expect(mailIn('employee', '39,000')).toEqual([]);
  await composer.getByText('plan.txt').waitFor();
  // Now the other text and its file are on show, so the same button may send them.
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
  expect(mailIn('employee', '39,000')).toMatchObject([{ attachments: [{ filename: 'plan.txt' }] }]);
});

// Without the version that was shown, no service can refuse it.
test.skipIf(STRICTNESS)('nor discarded', async () => {
  const page = await newVisitor({ as: 'manager' });
  const composer = await startMail(page, 'employee@sample.example', 'A first line');
  const id = await writeElsewhere(composer, 'A first line', 'An hour of work');
  const discard = async () => {
    await button(composer, 'Discard').click();
    await button(page.getByRole('dialog', { name: 'Discard this message?' }), 'Discard').click();
  };
  // The first attempt must fail, because it would remove an hour of work that was not on show.
  // Once those words have been seen, the second attempt goes through.
  await discard();
  await composer.getByText('An hour of work').waitFor();
  await discard();
  await composer.waitFor({ state: 'detached' });
  expect(draftsOf(company()).find(id)).toBeUndefined();
});

test('a mail waits for a file that did not arrive, and leaves with it', async () => {
  const page = await newVisitor({ as: 'owner' });
  const composer = await startMail(page, 'employee@sample.example', 'Our dates');
  await page.route('**/attachments', (route) => route.abort());
  await composer.locator('input[type=file]').setInputFiles(FILE);
  await composer.getByText('Not attached').waitFor();
  // Send has to try the failed upload again before the mail may leave. The wait is set up first so
  // that this second failure is not missed, and the route is removed only after it.
  const refused = page.waitForEvent('requestfailed');
  await button(composer, 'Send').click();
  await refused;
  await page.unroute('**/attachments');
  await composer.getByText('The message was not sent.').waitFor();
  // The third attempt at the upload succeeds, and the mail goes together with its file.
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
  expect(mailIn('employee', 'Our dates')).toMatchObject([
    { attachments: [{ filename: 'dates.txt' }] },
  ]);
});

test('a forward carries its file, cleaned pasted text and a link', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(`${MAIL}/m/${sampleId('mailbox hello')}/t/${sampleId('mail thread villa')}`));
  // The attachments have to be on the page before the forward begins, so that the test does not
  // depend on how fast they load.
  await page.locator('.mb-attachments').waitFor();
  await button(page, 'Forward').first().click();
  const composer = page.locator('.mb-composer');
  await composer.getByRole('combobox', { name: 'To' }).fill('employee@sample.example');
  await composer.locator('.mb-editor-text').evaluate((editor) => {
    const clipboardData = new DataTransfer();
    const table = '<table><tr><td>4,100</td></tr></table>';
    // Carries a handler in an attribute and a script beside harmless text. Both contain "spy", so
    // one search of the sent markup shows whether either survived.
    const html = `<b onclick="spy()">Pasted note</b><script>spy()</script>${table}`;
    clipboardData.setData('text/html', html);
    editor.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
  });
  await button(composer, 'Link').click();
  await composer.getByLabel('Link address').click();
  // Inserts the address as a whole, without single key presses.
  await page.keyboard.insertText('https://plans.example/villa');
  await button(composer, 'Apply').click();
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
  const [mail] = mailIn('employee', 'Pasted note');
  expect(mail?.attachments).toHaveLength(1);
  expect(mail?.html).toContain('href="https://plans.example/villa"');
  expect(mail?.html).not.toContain('spy');
  // What follows a table does not stand in its last cell.
  expect(mail?.html).toContain('<td>4,100</td>');
});

test('photos in the text are listed, and all pictures go along when the mail is forwarded', async () => {
  const threadId = sampleId('mail thread photos');
  const from = { address: 'site@x.example', name: 'Site' };
  // The source repeats the file's name behind "cid:", which is how the pictures in the mail's
  // markup refer to it.
  const photo = (filename: string, content: Buffer) => {
    const file = { filename, contentType: 'image/png', inline: true, source: `cid:${filename}` };
    return { ...file, content: company().bytes.keep(content) };
  };
  await service().store.transaction(() =>
    fileMessage(company(), sampleId('mailbox manager'), {
      threadId,
      from,
      to: [],
      subject: 'Site photos',
      text: '9 photos. There is the site: here, for 9 8',
      html: '<p>9 photos. There is the site: <a href="https://site.example/map">here</a>, for <strike>9</strike> 8</p><img src="cid:plan.png"><img src="cid:logo.png">',
      attachments: [photo('plan.png', Buffer.alloc(50_000)), photo('logo.png', Buffer.alloc(900))],
      folder: 'inbox',
    }),
  );
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(`${MAIL}/m/${sampleId('mailbox manager')}/t/${threadId}`));
  const listed = page.locator('.mb-attachments li');
  // Waits for the large picture before counting. Of the two, only the one with 50,000 bytes is
  // listed; the one with 900 bytes is left out as too small to offer.
  await listed.getByText('plan.png').waitFor();
  expect(await listed.count()).toBe(1);
  await button(listed, 'Save to company files').click();
  await page.locator('.mb-thread').getByText('Saved').waitFor();
  await button(page, 'Forward').click();
  const composer = page.locator('.mb-composer');
  await composer.getByRole('combobox', { name: 'To' }).fill('employee@sample.example');
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
  // Both pictures go along, the small one too, and the large one becomes an ordinary attachment.
  // The struck-out price keeps its line under a different tag.
  expect(mailIn('employee', 'There is the site')).toMatchObject([
    {
      // A small one may be the code on a ticket.
      attachments: [{ filename: 'plan.png', inline: false }, { filename: 'logo.png' }],
      // Nor does the address of a link stay behind, or an old price look like the new one.
      html: expect.stringContaining(
        '>9 photos. There is the site: <a href="https://site.example/map">here</a>, for <s>9</s> 8',
      ),
    },
  ]);
});

test('a mail whose draft was discarded elsewhere is written on and sent, with its file', async () => {
  const page = await newVisitor({ as: 'owner' });
  const composer = await startMail(page, 'employee@sample.example', 'Kept');
  await composer.locator('input[type=file]').setInputFiles(FILE);
  await composer.getByText('Draft saved').waitFor();
  // Removes the owner's drafts that have not been sent and leaves the records of sent mails alone,
  // as if they had been discarded on another device.
  const discard = () =>
    service().store.transaction(() => {
      const drafts = draftsOf(company());
      const own = drafts.where({ mailboxId: sampleId('mailbox owner') });
      for (const { id, hasLeft } of own) if (!hasLeft) drafts.remove(id);
    });
  await discard();
  // The stored draft is gone, so saving these words has to store the mail anew, together with the
  // file that was attached before.
  await write(page, ' words');
  await composer.getByText('Draft saved').waitFor();
  // Takes the draft away once more, this time right before Send, which must manage without a
  // stored one.
  await discard();
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
  expect(mailIn('employee', 'Kept')).toMatchObject([
    { text: expect.stringContaining('Kept words'), attachments: [{ filename: 'dates.txt' }] },
  ]);
});

test('in the office’s sheet, closing keeps the words and the typed recipient as a draft', async () => {
  const page = await newVisitor({ as: 'employee' });
  const sheet = await openInSheet(page, url(), 'email');
  await button(sheet, 'New message').click();
  await write(page, 'Half a thought');
  const composer = page.locator('.mb-composer');
  // The address is only typed and not confirmed. Closing has to take it over as a recipient
  // instead of dropping it.
  await composer.getByRole('combobox', { name: 'To' }).fill('grace@far.example');
  await button(composer, 'Close').click();
  // Looks up the draft behind each stored mail with these words. The expected value is one draft
  // with one recipient, so a second copy would fail as well.
  const savedTo = () =>
    mailIn('employee', 'Half a thought').map(({ id }) => draftsOf(company()).get(id).to);
  await expect.poll(savedTo).toEqual([[{ address: 'grace@far.example', name: '' }]]);
});

test('on a phone, a draft that was filed elsewhere is taken up again with its file, and leaves once', async () => {
  const page = await newVisitor({ as: 'manager', viewport: { width: 390, height: 844 } });
  const composer = await startMail(page, 'employee@sample.example', 'Begun early\n\nLate');
  await composer.locator('input[type=file]').setInputFiles(FILE);
  await composer.getByText('Draft saved').waitFor();
  await button(composer, 'Close').click();
  const mailboxId = sampleId('mailbox manager');
  const folderIds = [folderFor(company(), mailboxId, 'archive').id];
  const [{ threadId = '' } = {}] = mailIn('manager', 'Begun early');
  await service().store.transaction(() => {
    const thread = threadsOf(company()).get(threadId);
    // Replaces the folders of every message in the thread, so the draft is in the archive and
    // nowhere else.
    const messages = thread.messages.map((one) => ({ ...one, folderIds }));
    saveThread(company(), thread, messages);
  });
  await page.goto(url(`${MAIL}/m/${mailboxId}/v/archive`));
  const row = page.locator('.mb-row-open', { hasText: 'Begun early' });
  await row.click();
  await button(page, 'Continue writing').click();
  await composer.getByText('dates.txt').waitFor();
  // The caret has to be at the end of the draft when it is taken up again: the expected last line
  // is "Late, finished".
  await write(page, ', finished');
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
  // The draft has to leave the archive when the mail is sent, although that is not where drafts
  // usually lie.
  await row.waitFor({ state: 'detached' });
  expect(mailIn('employee', 'Begun early')).toMatchObject([
    { text: 'Begun early\n\nLate, finished', attachments: [{ filename: 'dates.txt' }] },
  ]);
});

test('continuing a draft that is still open, or just closed, keeps the newest words', async () => {
  const page = await newVisitor({ as: 'manager' });
  const composer = await startMail(page, 'employee@sample.example', 'One');
  await composer.getByText('Draft saved').waitFor();
  await page.getByRole('link', { name: 'Drafts' }).click();
  const openDraft = () => page.locator('.mb-row-open', { hasText: 'One' }).click();
  const goOn = button(page, 'Continue writing');
  const text = composer.locator('.mb-editor-text');

  // Shows the stored draft in the reader while its composer is still open, so two views of one
  // mail exist at the same time.
  await openDraft();
  await goOn.waitFor();
  await text.press('End');
  await page.keyboard.type(' two');
  await button(composer, 'Minimize').click();
  // Has to bring back the minimized composer. Loading the stored draft instead could miss the word
  // typed a moment ago.
  await goOn.click();
  await text.getByText('One two').waitFor();

  await openDraft();
  await goOn.waitFor();
  await text.press('End');
  await page.keyboard.type(' three');
  // The save on closing fails once. Whoever continues right then has to get the words from the
  // page, since the store does not have them yet.
  await page.route('**/drafts/*', (route) => route.abort(), { times: 1 });
  await button(composer, 'Close').click();
  await goOn.click();
  await text.getByText('One two three').waitFor();
  await button(composer, 'Send').click();
  await page.getByText('Your message was sent.').waitFor();
  // One hit shows that all this opening and closing made neither a second mail nor an older
  // version of it.
  expect(mailIn('employee', 'One two three')).toHaveLength(1);
});

test('a member connects through the consent page, and by password', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(`${MAIL}/accounts`));
  await button(page, 'Other provider (IMAP)').click();
  await page.getByLabel('Email address').fill('sarah@studio.test');
  await page.getByLabel('Password').fill('wrong');
  await button(page, 'Continue').click();
  // The servers are asked for only after the first step. The wrong password is noticed once they
  // are known and the connection is tried.
  await page.getByLabel('IMAP server').fill('imap.studio.test');
  await page.getByLabel('SMTP server').fill('smtp.studio.test');
  await button(page, 'Connect').click();
  await page.getByText(refusalText('did not accept this password')).waitFor();
  // Only the password is entered again, so the refusal must have left the address and both servers
  // in the form.
  await page.getByLabel('Password').fill('right');
  await button(page, 'Connect').click();
  await page.getByText('sarah@studio.test is connected').waitFor();

  await button(page, 'Google account').click();
  await page.locator('input[name=name]').fill('Sarah at home');
  await page.locator('input[type=email]').fill('sarah@home.example');
  await page.keyboard.press('Enter');
  // The new mailbox has to be the selected one, not merely appear in the list.
  await page.locator('.mb-nav [aria-current=true]', { hasText: 'Sarah at home' }).waitFor();
});

test('who was only asked to connect a mailbox does so, and lands among their accounts', async () => {
  const id = sampleId('mailbox press');
  const connectUserId = samplePerson('employee').accountId;
  // Names the person who may connect the mailbox, without making them a member of it.
  await service().store.transaction(() => mailboxesOf(company()).update(id, { connectUserId }));
  const page = await newVisitor({ as: 'employee' });
  await page.goto(url(`${MAIL}/connect/${id}`));
  await page.getByRole('button', { name: /^Connect with/ }).click();
  await page.getByRole('button', { name: /press@/ }).click();
  await page.locator('.mb-accounts').waitFor();
  // Read once and without polling: when the accounts are on show, the mailbox must already be
  // active.
  expect(mailboxesOf(company()).get(id).status).toBe('active');
});

test('a company mailbox is shared with a viewer, who reads, and a member, who writes', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/admin/email/mailboxes'));
  await button(page, 'Add mailbox').click();
  const drawer = page.getByRole('dialog');
  await drawer.getByLabel('Address').fill('tenders@sample.example');
  await drawer.getByRole('checkbox', { name: /^Yusuf/ }).click();
  await drawer.getByLabel(/^Role of Yusuf/).selectOption('viewer');
  // The role of this second person is left as the form suggests it. The check below that they may
  // write rests on that default.
  await drawer.getByRole('checkbox', { name: /^Sarah/ }).click();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(drawer, 'Add mailbox').click();
  const row = page.getByRole('row', { name: /tenders@/ });
  await button(row, 'Connect').click();
  await page.getByRole('button', { name: /tenders@/ }).click();
  // Exact, because a loose match would also accept a longer text that contains the word.
  await row.getByText('Connected', { exact: true }).waitFor();

  for (const [as, composeButtons] of [
    ['employee', 0],
    ['manager', 1],
  ] as const) {
    const theirs = await newVisitor({ as });
    await theirs.goto(url(MAIL));
    await theirs.getByRole('link', { name: /tenders@/ }).click();
    await theirs.locator('.mb-nav [aria-current=true]', { hasText: 'tenders@' }).waitFor();
    // Counted after the mailbox is shown as selected, so the zero for the viewer does not come
    // from a page that is still loading.
    expect(await button(theirs.locator('.mb-nav'), 'New message').count()).toBe(composeButtons);
  }
});

test('whoever stands in the field gets the mail, and nobody else', async () => {
  const page = await newVisitor({ as: 'owner' });
  // Answers the search for recipients in the test itself, so the hits and their order are known. A
  // person is found by any part of name and address.
  await page.route('**/recipients?*', async (route) => {
    const q = new URL(route.request().url()).searchParams.get('q') ?? '';
    const people = [
      { name: 'Joann Price', address: 'joann@acme.example' },
      { name: 'Ann Lee', address: 'ann@acme.example' },
    ];
    const items = people.filter((one) => `${one.name} ${one.address}`.toLowerCase().includes(q));
    await route.fulfill({ json: { items } });
  });
  await page.goto(url(MAIL));
  await button(page, 'New message').first().click();
  const field = page.getByRole('combobox', { name: 'To' });
  const offered = page.locator('.mb-suggestions').getByRole('option');
  const chips = page.locator('.mb-recipient-line', { has: field }).locator('.mb-recipient');
  // Backspace in the empty field takes back the recipient. Waiting until it is gone lets the next
  // case start from an empty line.
  const remove = async () => {
    await field.press('Backspace');
    await chips.waitFor({ state: 'detached' });
  };

  await field.fill('ann@acme.example');
  await offered.waitFor();
  await field.press('Enter');
  expect(await chips.textContent()).toBe('Ann Leeann@acme.example');
  await remove();

  // What is typed on leaves the former suggestion behind at once.
  await field.fill('joann');
  await offered.waitFor();
  await field.pressSequentially('a.lee@newclient.example');
  await field.press('Enter');
  expect(await chips.textContent()).toBe('joanna.lee@newclient.example');
  await remove();

  // "ann" is also part of "Joann", so both people are offered and the arrow key has something to
  // choose from.
  await field.fill('ann');
  await offered.nth(1).waitFor();
  await field.press('ArrowDown');
  await field.press('Enter');
  expect(await chips.textContent()).toContain('ann@acme.example');
  await remove();

  // Three ways to write a recipient, divided by two kinds of line break. The comma in "Doe, Cy"
  // belongs to the name and must not split it. The event can be cancelled, so the page may take
  // the text over before the one-line field joins the lines.
  await field.evaluate((input) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData(
      'text',
      'ann@a.example\nBob Ray <bob@b.example>\r\nDoe, Cy <cy@c.example>',
    );
    input.dispatchEvent(
      new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
    );
  });
  await field.press('Enter');
  // Name and address stand in separate elements, so their texts run together without a space.
  expect(await chips.allTextContents()).toEqual([
    'ann@a.example',
    'Bob Raybob@b.example',
    'Doe, Cycy@c.example',
  ]);
});

test('"Reply" pressed again shows the answer that was begun, and what is put away says where', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${MAIL}/m/${sampleId('mailbox owner')}/t/${sampleId('mail thread lobby')}`));
  await button(page, 'Reply').first().click();
  const composer = page.getByRole('dialog', { name: 'Reply' });
  await composer.getByText('Kind regards').waitFor();
  await write(page, 'Half an answer');
  await button(composer, 'Minimize').click();
  // The same button must show the minimized answer again and not begin a second one beside it.
  await button(page, 'Reply').first().click();
  await composer.locator('.mb-editor-text').getByText('Half an answer').waitFor();

  await button(page, 'New message').first().click();
  // A new mail takes the place of the begun answer, and the notice has to say where that one went.
  await page.getByText('What you were writing is in Drafts.').waitFor();
  if (STRICTNESS) return;

  // On another device, or after a reload, only the drafts know it.
  await page.reload();
  await button(page, 'Reply').first().click();
  await composer.getByText('You began this earlier.').waitFor();
  // Typed without a click, so the caret has to stand right behind the words that were begun
  // earlier.
  await page.keyboard.type(' goes on');
  await composer.locator('.mb-editor-text').getByText('Half an answer goes on').waitFor();
  // An answer to everybody is a different one and must begin afresh. The count is taken only after
  // the new quote is on show, when the earlier words would be visible if they had been carried
  // over.
  await button(page, 'Reply all').first().click();
  await composer.getByText('Kind regards').waitFor();
  expect(await composer.getByText('Half an answer').count()).toBe(0);
});
