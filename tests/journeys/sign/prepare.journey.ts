/*
 * Takes drafts through the steps of the wizard, from choosing a PDF to sending, and checks what
 * the store holds afterwards. The page under test is one writer; the tests play a colleague by
 * calling saveEnvelope inside a transaction, often while the page holds unsaved input. The rule
 * behind most of the checks is that both sides' work survives, and that nothing unseen is sent.
 * Since the store is read directly, each test first waits for a sign on the page that its save is
 * over.
 */
import { degrees, PDFDocument } from '@cantoo/pdf-lib';
import type { Page, Route } from 'playwright';
import { expect, test } from 'vitest';
import {
  envelopesOf,
  type StoredEnvelope,
  type StoredRecipient,
  saveEnvelope,
} from '#service/areas/sign/envelopes.ts';
import { membersOf } from '#service/directory/members.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { samplePdf } from '#service/sample/sample-pdf.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, company } = prepareVisits();

/**
 * Returns a list on purpose. toMatchObject compares the lengths of arrays, so expecting one entry
 * also proves that no second draft was made.
 */
const stored = (title: string) => envelopesOf(company()).where({ title });
const pdfFile = (name: string, buffer: Buffer) => ({ name, mimeType: 'application/pdf', buffer });
const paperOf = (page: Page) => page.locator('.sign-editor-desk .sign-pdf-sheet');
const goTo = (page: Page, step: string) => button(page.locator('.sign-steps'), step).click();

/**
 * Does not wait for the answer, so callers can use it when that answer is going to be lost.
 */
async function addPerson(page: Page, name: string) {
  await page.getByLabel('Name', { exact: true }).fill(name);
  await page.getByRole('textbox', { name: /^Email/ }).fill(`${name}@outside.example`);
  await button(page, 'Add recipient').click();
}

async function placeByKeyboard(page: Page, type: string) {
  // Keys don't reach it before a save has ended.
  await button(page.locator('.sign-palette:not([inert] *)'), type).press('Enter');
  // The focus has to follow from the palette to the spot and on to the new field. Keys pressed
  // after this helper therefore act on the field just placed.
  await page.locator('.sign-placing:focus').press('Enter');
  await page.locator('.sign-field-box:focus').waitFor();
}

test('from a turned PDF to a sent request, its fields placed by pointer and keyboard', async () => {
  const pdf = await PDFDocument.load(samplePdf('Lease'));
  // The quarter turn makes the upright page lie on its side. The sheet is checked for that below:
  // 842 / 595, about 1.42.
  pdf.getPage(0).setRotation(degrees(90));
  const page = await newVisitor({ as: 'owner', viewport: { width: 1440, height: 900 } });
  await page.goto(url('/app/sample/sign?new=1'));
  const chooser = page.getByRole('dialog').locator('[type=file]');
  await chooser.setInputFiles(pdfFile('Lease.pdf', Buffer.from(await pdf.save())));
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Next').click();
  await page.getByRole('heading', { name: 'Lease' }).waitFor();
  // A file that merely calls itself a PDF is refused, and the draft goes on with the document it
  // has.
  await page.locator('[type=file]').setInputFiles(pdfFile('False.pdf', Buffer.from('<html>')));
  await page.getByRole('alert').getByText('could not be read as a PDF').waitFor();

  await button(page, 'Next').click();
  await button(page, 'I sign first').waitFor();
  // With nobody else in the list, first and last would be the same, so only one of the two is
  // offered.
  expect(await button(page, 'I sign last').count()).toBe(0);
  await addPerson(page, 'ann');
  await button(page, 'I sign last').waitFor();
  await button(page, 'Verification').click();
  await page.getByRole('textbox', { name: /^Access code/ }).fill('open-42');
  await button(page, 'Save').click();
  await page.locator('.sign-recipient').getByText('Access code').waitFor();
  await button(page, 'I sign first').click();
  await page.getByText('You are now a signer').waitFor();
  // The lookahead leaves out labels with a colon, which belong to people already in the list. What
  // remains is the form for the next person, and with two people listed it proposes 3.
  const orderOfNext = page.getByRole('textbox', { name: /^Signing order(?!:)/ });
  await expect.poll(() => orderOfNext.inputValue()).toBe('3');
  expect(await accessibilityFaults(page)).toEqual([]);

  // Nothing saves this number except "Next". It turns up as routingOrder 4 in the final check.
  await page.getByRole('textbox', { name: /^Signing order: .*ann/ }).fill('4');
  await button(page, 'Next').click();
  await paperOf(page).locator('canvas[data-state=drawn]').waitFor();
  // The pointer positions below are all worked out from this box, so the sheet must be drawn first
  // and may not move afterwards.
  const { x, y, width, height } = (await paperOf(page).boundingBox()) ?? expect.unreachable();
  expect(width / height).toBeCloseTo(842 / 595, 2);
  // The field's settings open next to the sheet. The button is measured before and after, as it
  // may not slip away under the pointer.
  const placeOfNext = await button(page, 'Next').boundingBox();
  await button(page, 'Signature').click();
  await page.mouse.click(x + width * 0.25, y + height * 0.25);
  await page.getByRole('heading', { name: 'Signature' }).waitFor();
  expect(await button(page, 'Next').boundingBox()).toEqual(placeOfNext);
  // Two drags, each gripping the field by its middle. Undo takes back the second, so the middle
  // stays at 0.5 across and 0.2 down. The stored corner of 0.37 and 0.17 fits a field about 0.26
  // wide and 0.06 high; without the undo, x would be near 0.62.
  for (const across of [0.5, 0.75]) {
    await page.locator('.sign-field-box').hover();
    await page.mouse.down();
    await page.mouse.move(x + width * across, y + height * 0.2, { steps: 4 });
    await page.mouse.up();
  }
  await button(page, 'Undo').click();
  // There and back again, each time waiting until the draft has been read anew. The fields placed
  // so far must outlast both.
  for (const otherLanguage of ['التبديل إلى العربية', 'Switch to English']) {
    const reloaded = page.waitForResponse(/envelopes\/[\w-]+$/);
    await button(page, otherLanguage).click();
    await reloaded;
  }
  await goTo(page, 'Review');
  // The dots stand for the quotation marks around the name. The field placed so far is not ann's,
  // so sending is blocked.
  await page.getByText(/^No signature field yet for .ann.\.$/).waitFor();
  expect(await button(page, 'Send').isDisabled()).toBe(true);

  await button(page.locator('.sign-wizard-foot'), 'Back').click();
  await page.getByLabel('Fields for').selectOption({ label: 'ann · Signer' });
  await placeByKeyboard(page, 'Signature');
  // Moves the field that has just been placed; its expected y of 0.49 includes this step. The new
  // position is also announced, in an element that need not be visible.
  await page.keyboard.press('Shift+ArrowDown');
  await page.getByRole('status').getByText('from the top').waitFor({ state: 'attached' });
  await placeByKeyboard(page, 'Dropdown');
  await page.getByLabel('Options').fill('');
  // Typed key by key into the focused box. Each line becomes one option.
  await page.keyboard.type('One year\nTwo years');
  expect(await accessibilityFaults(page)).toEqual([]);

  await goTo(page, 'Recipients');
  await button(page, 'Remove: ann').click();
  // Counts the signature and the dropdown placed for ann. "Back" leaves both in place, as the
  // final check shows.
  await page.getByText('Fields that are deleted too: 2').waitFor();
  await button(page.getByRole('dialog'), 'Back').click();
  await button(page, 'Correct recipient: ann').click();
  await page.getByRole('dialog').getByLabel('Name').fill('Anna');
  const email = 'anna@outside.example';
  const corrected = (one: StoredRecipient) => (one.name === 'ann' ? { ...one, email } : one);
  // A colleague changes the address while the dialog is open for the name. Saving the name must
  // not put the old address back, so the result has to carry both changes.
  await service().store.transaction(() =>
    stored('Lease').map((draft) =>
      saveEnvelope(company(), { ...draft, recipients: draft.recipients.map(corrected) }),
    ),
  );
  await button(page.getByRole('dialog'), 'Correct recipient').click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await goTo(page, 'Review');
  await page.getByLabel('Expires after').fill('10');
  await page.getByLabel('What to upload').fill('Passport');
  expect(await accessibilityFaults(page)).toEqual([]);
  // The expiry and the requested file were typed but never saved on their own. "Send" has to take
  // them along.
  await button(page, 'Send').click();
  await page.waitForURL(/sign\/documents\?envelope=/);

  expect(stored('Lease')).toMatchObject([
    {
      status: 'sent',
      expiresInDays: 10,
      attachmentRequests: [{ label: 'Passport' }],
      recipients: [{ name: 'Anna', email, routingOrder: 4 }, { routingOrder: 1 }],
      fields: [
        { x: expect.closeTo(0.37, 2), y: expect.closeTo(0.17, 2) },
        { x: 0.37, y: 0.49 },
        { options: ['One year', 'Two years'] },
      ],
    },
  ]);
});

test('lost answers and a colleague’s change cost nothing, in the office too', async () => {
  const page = await newVisitor({ as: 'sales' });
  const unreached = page.getByRole('alert').getByText('could not be reached');
  const sheet = await openInSheet(page, url(), `files?file=${sampleId('file survey')}`);
  await button(page, 'Send for signature').click();
  await page.getByRole('textbox', { name: 'Title' }).fill('Survey');
  // The draft is created but the page does not learn of it. The second "Next" must find that draft
  // instead of creating another.
  await loseNextAnswer(page, '**/sign/envelopes');
  await button(page, 'Next').click();
  await unreached.waitFor();
  await button(page, 'Next').click();

  await goTo(page, 'Recipients');
  // The same for a person: the service may have added ann while the form still shows her as typed.
  await loseNextAnswer(page, '**/recipients');
  await addPerson(page, 'ann');
  await unreached.waitFor();
  // Whoever is still typed goes along, and is added once.
  await button(sheet, 'Next').click();

  await placeByKeyboard(page, 'Signature');
  // The two saved fields must not double when a save is repeated with one more field. The button
  // disappears once nothing is left to save.
  await loseNextAnswer(page, '**/fields');
  await button(sheet, 'Save draft').click();
  await unreached.waitFor();
  await placeByKeyboard(page, 'Initials');
  await button(sheet, 'Save draft').click();
  await button(sheet, 'Save draft').waitFor({ state: 'detached' });

  await placeByKeyboard(page, 'Text');
  // Changes the saved fields while a third is still unsaved on the page. The outcome has to be two
  // fields with the colleague's label and the new one without.
  await service().store.transaction(() =>
    stored('Survey').map((draft) => {
      const fields = draft.fields.map((field) => ({ ...field, label: 'Theirs' }));
      return saveEnvelope(company(), { ...draft, subject: 'Theirs', fields });
    }),
  );
  await button(sheet, 'Next').click();

  // Nobody sends what a colleague has written in the meantime without having seen it.
  await page.getByRole('textbox', { name: 'Message to the recipients' }).fill('Mine');
  // Writes the colleague's change after the press but before the request reaches the service, so
  // the page cannot have known of it. It runs in the route handler because that is the one moment
  // between the two.
  const writeFirst = (subject: string) => async (route: Route) => {
    await service().store.transaction(() =>
      stored('Survey').map((draft) => saveEnvelope(company(), { ...draft, subject })),
    );
    await route.continue();
  };
  // The pattern ends at the envelope's id, so requests for its fields or recipients pass through
  // untouched.
  await page.route(/envelopes\/[^/]+$/, writeFirst('Newer'), { times: 1 });
  await button(sheet, 'Send').click();
  await button(page, 'Load the latest version').waitFor();
  await expect.poll(() => page.getByLabel('Email subject').inputValue()).toBe('Newer');
  // Neither the sending nor the message went through, and the page shows the newer subject for
  // reading.
  expect(stored('Survey')).toMatchObject([{ status: 'draft', subject: 'Newer', message: '' }]);

  // Nor does a file that is asked for with the same press bring it along.
  await page.getByLabel('What to upload').fill('Passport');
  await page.route('**/attachment-requests', writeFirst('Newest'), { times: 1 });
  await button(sheet, 'Send').click();
  await expect.poll(() => page.getByLabel('Email subject').inputValue()).toBe('Newest');
  // Loading their version keeps what was typed here: the message "Mine" is still sent.
  await button(page, 'Load the latest version').click();

  // One press is enough even though the answer is lost, as the wizard has to close by itself.
  await loseNextAnswer(page, '**/send');
  await button(sheet, 'Send').click();
  await page.locator('.sign-wizard').waitFor({ state: 'detached' });

  const fields = [
    { type: 'signature', label: 'Theirs' },
    { type: 'initials', label: 'Theirs' },
    { type: 'text', label: '' },
  ];
  // One draft, one ann, one request for a file and three fields: none of the repeated steps left a
  // double.
  expect(stored('Survey')).toMatchObject([
    {
      status: 'sent',
      subject: 'Newest',
      message: 'Mine',
      recipients: [{ name: 'ann' }],
      attachmentRequests: [{ label: 'Passport' }],
      fields,
    },
  ]);
});

test('what waits to be saved outlasts a look elsewhere, and ends with the draft', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/sign?new=1'));
  const chooser = page.getByRole('dialog').locator('[type=file]');
  await chooser.setInputFiles(pdfFile('Permit.pdf', samplePdf('Permit')));
  await button(page, 'Next').click();
  await goTo(page, 'Recipients');
  await addPerson(page, 'ann');
  await button(page, 'Remove: ann').waitFor();
  await page.getByLabel('Role').selectOption('approver');
  // The add is lost on its way back, and the typed person has to be there after a visit to another
  // page.
  await loseNextAnswer(page, '**/recipients');
  await addPerson(page, 'bob');
  await page.getByRole('alert').getByText('could not be reached').waitFor();

  // Leaves by a link within the app, without a reload, and waits until the wizard is gone. What
  // was typed must therefore be kept outside of it.
  async function lookElsewhere() {
    await button(page.getByRole('navigation'), 'Templates').click();
    await page.locator('.sign-wizard').waitFor({ state: 'detached' });
  }
  await lookElsewhere();
  await page.goBack();
  await button(page, 'Add recipient').click();
  // The form empties when the add has succeeded. The store then holds this person once, although
  // the add was sent twice.
  await expect.poll(() => page.getByLabel('Name', { exact: true }).inputValue()).toBe('');
  expect(stored('Permit')).toMatchObject([{ recipients: [{ name: 'ann' }, { role: 'approver' }] }]);

  await goTo(page, 'Review');
  const message = page.getByRole('textbox', { name: 'Message to the recipients' });
  await message.fill('Mine');
  await lookElsewhere();
  // Builds on the draft as it is stored at that moment, so earlier saves by the page are kept.
  const change = (changes: Partial<StoredEnvelope>) =>
    service().store.transaction(() =>
      stored('Permit').map((draft) => saveEnvelope(company(), { ...draft, ...changes })),
    );
  await change({ subject: 'Theirs', message: 'Theirs' });
  await page.goBack();
  await goTo(page, 'Documents');
  await button(page, 'Load the latest version').click();
  await button(page, 'Use my changes').click();
  // "Use my changes" only puts them back into the form. The next change of step writes them.
  expect(stored('Permit')).toMatchObject([{ message: 'Theirs' }]);
  await goTo(page, 'Documents');
  await page.getByLabel('Title').waitFor();
  // The two versions are joined by field: the subject, untouched here, stays the colleague's, and
  // the message is the one typed here.
  expect(stored('Permit')).toMatchObject([{ subject: 'Theirs', message: 'Mine' }]);

  await goTo(page, 'Recipients');
  // Two people are listed, so there are two such buttons.
  await button(page, 'Verification').first().click();
  const phone = page.getByRole('textbox', { name: /^Mobile number/ });
  await phone.fill('+447700900123');
  const recipients = stored('Permit').flatMap((draft) => draft.recipients);
  await change({ recipients: recipients.map((one) => ({ ...one, phone: '+971501234567' })) });
  await button(page, 'Save').click();
  // The number was changed by someone else, so the save is held up. Their number is shown first,
  // and the own one returns only by choice.
  await button(page, 'Reload').click();
  expect(await phone.inputValue()).toBe('+971501234567');
  await button(page, 'Use my changes').click();
  await button(page, 'Save').click();
  // The dialog closes when the save is through; reading the store earlier could show the
  // colleague's number.
  await phone.waitFor({ state: 'detached' });
  expect(stored('Permit')).toMatchObject([{ recipients: [{ phone: '+447700900123' }, {}] }]);

  await goTo(page, 'Documents');
  await page.getByLabel('Title').fill('Too late');
  await lookElsewhere();
  await change({ status: 'sent' });
  const known = page.waitForResponse(/envelopes\/[\w-]+$/);
  // Regaining focus makes the page read the draft again. It then learns that the draft was sent,
  // which leaves the unsaved title without a purpose.
  await page.evaluate(() => window.dispatchEvent(new Event('focus')));
  await known;
  // A question would hold the page up.
  await page.reload();
});

test('what was being written stays readable when a colleague sends the draft', async () => {
  const page = await newVisitor({ as: 'owner' });
  // The default is evaluated only if the sample data has no such draft, and then ends the test at
  // once.
  const [draft = expect.unreachable()] = stored('Saffron Café: second branch');
  // Spreads the draft as read at the start, so it would undo anything saved since. Here the
  // message is typed but not saved.
  const save = (changes: Partial<StoredEnvelope>) =>
    service().store.transaction(() => saveEnvelope(company(), { ...draft, ...changes }));
  await page.goto(url(`/app/sample/sign/envelopes/${draft.id}/prepare`));
  await goTo(page, 'Review');
  await page.getByRole('textbox', { name: 'Message to the recipients' }).fill('Dear Ann');
  await save({ status: 'sent' });
  await page.evaluate(() => window.dispatchEvent(new Event('focus')));
  // The draft can no longer be changed, so the text moves to a field of its own, from which it can
  // still be copied.
  const unsent = page.getByRole('textbox', { name: 'Your message, which was not sent' });
  await expect.poll(() => unsent.inputValue()).toBe('Dear Ann');
  await button(page, 'Show what was sent').click();
  await page.waitForURL(/sign\/documents\?envelope=/);
});

test('placed fields outlast a right that is withdrawn and given back', async () => {
  // The role is kept from the start, to be given back later.
  const { memberId, role } = samplePerson('manager');
  const become = (role: string) =>
    service().store.transaction(() => membersOf(company()).update(memberId, { role }));
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url('/app/sample/sign?new=1'));
  const chooser = page.getByRole('dialog').locator('[type=file]');
  await chooser.setInputFiles(pdfFile('Offer.pdf', samplePdf('Offer')));
  await button(page, 'Next').click();
  await goTo(page, 'Recipients');
  await addPerson(page, 'ann');
  await goTo(page, 'Fields');
  // Placed but not yet saved when the right is withdrawn.
  await placeByKeyboard(page, 'Signature');

  await become(samplePerson('restricted').role);
  await button(page, 'Save draft').click();
  await page.getByRole('alert').getByText('permission').waitFor();
  await become(role);
  // The same press on the same page, without a reload: the field must still be waiting there after
  // the refusal.
  await button(page, 'Save draft').click();
  await button(page, 'Save draft').waitFor({ state: 'detached' });
  expect(stored('Offer')).toMatchObject([{ fields: [{ type: 'signature' }] }]);
});
