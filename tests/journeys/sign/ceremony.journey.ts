/*
 * Walks signers through the whole ceremony in a browser, from opening a link to checking the
 * sealed copy. A test seeds its request straight into the service with sendRequest or
 * addPublicLink, then a visitor from newVisitor opens the link and works the pages by their
 * visible labels. Codes, later links and the seal come from the service again, so they can be read
 * only after the page has shown that the step producing them is over. Requests are aborted, held
 * back or robbed of their answer at chosen moments, to show that the page recovers without losing
 * input or signing twice.
 */
import { readFile } from 'node:fs/promises';
import type { Route } from 'playwright';
import { expect, test } from 'vitest';
import { newRecipient } from '#service/areas/sign/envelope/drafts.ts';
import { findSeal } from '#service/areas/sign/envelope/seal.ts';
import {
  addPublicLink,
  lastCodeTo,
  lastLinkTo,
  sendRequest,
} from '#service/areas/sign/testing/sent-request.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { hashPassword } from '#service/frame/secrets.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { type SignTextKey, signTextFor } from '#sign/texts/sign-texts.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { typeSignature } from '#tests/support/areas/signing.ts';
import { firstButton as button } from '#tests/support/controls.ts';
import { watchScripts } from '#tests/support/figures/loaded-scripts.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, clock, company } = prepareVisits({ strictness: 'specified' });

// The gates come in a fixed order: the access code, the code sent by email, then the consent box.
// A field can be reached only after all three.
test('an outsider passes three gates and signs on a phone in Arabic; the copy verifies', async () => {
  const s = signTextFor('ar');
  // The request holds just the hash of the access code, so the plain word has to be typed again
  // further down.
  const { link, email, envelope } = await sendRequest(service(), {
    signer: { locale: 'ar', authMethod: 'email_otp', accessCodeHash: hashPassword('palm-7') },
    fields: [
      { type: 'company' },
      { type: 'checkbox', width: 0.04 },
      { type: 'signature', label: 'Overtime', required: false },
    ],
  });
  // Set before the first page load, so the accessibility check below already runs against a
  // company with this accent.
  await service().store.transaction(() =>
    companiesIn(service()).update(SAMPLE_COMPANY_ID, { accent: '#e8730c' }),
  );
  const page = await newVisitor({ viewport: { width: 390, height: 844 } });
  // Labels are looked up by text key in Arabic, so a page that falls back to another language
  // fails at the click.
  const press = (key: SignTextKey) => button(page, s(key)).click();
  // The textbox is not named, and Playwright refuses to fill when several match. Each step that
  // uses this must therefore show exactly one textbox.
  const enter = async (text: string) => {
    await page.getByRole('textbox').fill(text);
    await page.keyboard.press('Enter');
  };
  // Watching has to begin before the page is opened, or the first scripts would be missed.
  const scripts = await watchScripts(page);
  await page.goto(link);
  await page.getByText(s('c_accessTitle')).waitFor();
  await expectAddress(page, '/sign');
  // A wrong code comes first: it must raise an alert and still leave room for another try.
  await enter('cedar');
  await page.getByRole('alert').getByText(s('err_SIGN_ACCESS_CODE_INVALID')).waitFor();
  // The last character is the Arabic-Indic digit seven. It has to count as the 7 in the code that
  // was hashed, since Arabic keyboards may produce it.
  await enter('palm-٧');
  await press('c_sendCode');
  // Waiting for the label does two things: the code has been sent by then, and the textbox is the
  // one for the code and no longer the one for the access code.
  await page.getByLabel(s('c_codeLabel')).waitFor();
  await enter(lastCodeTo(service(), email));
  await page.getByRole('checkbox').click();
  // GlobalWorkerOptions is a name from PDF.js. Its absence here shows that the PDF renderer is not
  // loaded before consent, and finding it after the page is drawn proves that the search works.
  expect((await scripts()).text).not.toContain('GlobalWorkerOptions');
  await press('c_continue');

  await page.locator('canvas[data-state="drawn"]').waitFor();
  expect((await scripts()).text).toContain('GlobalWorkerOptions');
  expect(await accessibilityFaults(page)).toEqual([]);
  // The window is 390 wide, so a scroll width of 391 or more would mean that the page can be
  // pushed sideways.
  expect(await page.locator('.sign-public').evaluate((root) => root.scrollWidth)).toBeLessThan(391);
  await press('c_nextField');
  const pad = page.getByRole('img', { name: s('c_drawHint') });
  // One stroke across the pad is the drawing. It is made once, although adopting it takes two
  // tries.
  await pad.dragTo(pad, { sourcePosition: { x: 20, y: 80 }, targetPosition: { x: 250, y: 20 } });
  // The first upload of the signature fails. After the alert, "Next field" leads back to the pad,
  // and adopting must work without drawing again.
  await page.route('**/public/signature', (route) => route.abort(), { times: 1 });
  await press('c_adopt');
  await page.getByRole('alert').waitFor();
  await press('c_nextField');
  await press('c_adopt');
  await pad.waitFor({ state: 'detached' });
  await press('c_nextField');
  // The same for a text field: its first save fails, and the typed value has to be there when the
  // field is opened again.
  await page.route('**/public/fields/*', (route) => route.abort(), { times: 1 });
  await enter('شركة النخيل');
  await page.getByRole('alert').waitFor();
  await press('c_nextField');
  expect(await page.getByRole('textbox').inputValue()).toBe('شركة النخيل');
  await press('c_confirm');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // Measured now because the button is gone once the required fields are filled. The position is
  // compared with that of "Finish" below.
  const next = await button(page, s('c_nextField')).boundingBox();
  await press('c_nextField');
  // It leads to the box, and leaves the tick to who has read beside it.
  const box = page.getByRole('button', { name: s('ft_checkbox'), pressed: false });
  // Matches only if the box is unticked and has the focus, which proves that "Next field" moved
  // the focus there. The click then ticks it.
  await box.and(page.locator(':focus')).click();
  // One tap too many on "Next field" must not sign.
  await button(page, s('c_nextField')).waitFor({ state: 'detached' });
  const finish = await button(page, s('c_finish')).first().boundingBox();
  // The right edge of "Finish" may not pass the left edge that "Next field" had. If that one began
  // at 200, "Finish" must end at 200 or before, so a repeated tap in the same place cannot hit it.
  expect((finish?.x ?? 0) + (finish?.width ?? 0)).toBeLessThanOrEqual(next?.x ?? 0);
  // This signature is not required: "Next field" has gone although it is still open. Pressing it
  // adopts the signature drawn before, and pressing it again takes it out.
  const byChoice = page.getByRole('button', { name: /Overtime/ });
  expect(await byChoice.getAttribute('data-done')).toBe('false');
  await byChoice.click();
  await press('c_adopt');
  await expect.poll(() => byChoice.getAttribute('data-done')).toBe('true');
  await byChoice.click();
  await expect.poll(() => byChoice.getAttribute('data-done')).toBe('false');
  // "Finish" is pressed once and its answer is lost, so the page has to find its own way to the
  // closing screen.
  await loseNextAnswer(page, '**/public/finish');
  await press('c_finish');
  await page.getByText(s('c_doneTitle')).waitFor();

  // The seal is not part of finishing itself. The clock is nudged without moving time, and the
  // seal is polled for before the copy is asked for.
  await clock().advance(0);
  await expect.poll(() => findSeal(service(), envelope.id)).toBeDefined();
  // The signer's access has to survive a reload, or the download would not be offered.
  await page.reload();
  // Listening starts before the click, since a quick download could otherwise be over before
  // anyone waits for it.
  const saving = page.waitForEvent('download');
  await press('c_downloadCopy');
  const sealed = await readFile(await (await saving).path());

  // The document was in the signer's Arabic; their device stays in English.
  const verify = signTextFor('en');
  await page.goto(url(`/sign/verify/${findSeal(service(), envelope.id)?.id}`));
  const check = (buffer: Buffer) =>
    page
      .locator('input[type="file"]')
      .setInputFiles({ name: 'copy.pdf', mimeType: 'application/pdf', buffer });
  await check(sealed);
  await page.getByText(verify('v_matches')).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  // Flips the lowest bit of one byte and keeps the length, so 65 would become 64. The copy must be
  // longer than 900 bytes for this to change anything.
  await check(Buffer.from(sealed.map((byte, at) => (at === 900 ? byte ^ 1 : byte))));
  await page.getByText(verify('v_noMatch')).waitFor();
  // When the lookup itself fails, the page may not call the copy false. The earlier verdict is
  // still on the page when this begins, so the final count also shows that it was cleared.
  await page.route('**/hash', (route) => route.abort());
  await check(sealed);
  await page.getByRole('alert').waitFor();
  expect(await page.getByText(verify('v_noMatch')).count()).toBe(0);
});

test('the second signer reads the first one’s price before signing', async () => {
  const person = { name: 'Omar Aziz', email: 'omar@outside.example', role: 'signer' } as const;
  // Built before the request because the signature field has to name its owner by id. Order 2 puts
  // this person after the first signer.
  const next = newRecipient(company(), { ...person, routingOrder: 2 });
  const { link } = await sendRequest(service(), {
    next,
    fields: [
      { type: 'text', label: 'Price' },
      { type: 'signature', recipientId: next.id },
    ],
  });
  // Each signer gets a visitor of their own and is taken past consent.
  const open = async (address: string) => {
    const page = await newVisitor();
    await page.goto(address);
    await page.getByRole('checkbox').click();
    await button(page, 'Continue').click();
    return page;
  };
  const first = await open(link);
  await typeSignature(first);
  await button(first, 'Next field').click();
  await first.getByRole('textbox').fill('90,000 per year');
  const opened = first.getByRole('dialog', { name: /^Decline/ });
  // Holds the save of the price until the Decline dialog is open. The answer thus arrives while
  // another dialog is showing, and must not close it.
  const answerLate = (route: Route) => opened.waitFor().then(() => route.continue());
  await first.route('**/public/fields/*', answerLate, { times: 1 });
  // The press does not wait for the held request. The next steps close the field's dialog and open
  // the one that lets the request go.
  await first.keyboard.press('Enter');
  await button(first.getByRole('dialog'), 'Back').first().click();
  await button(first, 'Decline').click();
  // The price showing on the page means that the late answer has arrived. Only now does counting
  // the dialog prove anything.
  await first.getByText('90,000 per year').waitFor();
  expect(await opened.count()).toBe(1);
  await first.keyboard.press('Escape');
  await button(first, 'Finish').click();
  await first.getByText('You are done').waitFor();

  // Read after the first signer is done, because the second one's turn comes only then.
  const second = await open(lastLinkTo(service(), person.email));
  // Looked for inside the page of the document and before signing, so the second signer sees what
  // they agree to.
  await second.getByRole('group', { name: 'Page 1' }).getByText('90,000 per year').waitFor();
  await typeSignature(second);
  await button(second, 'Finish').click();
  await button(second, 'Download the signed copy').waitFor();
});

test('a link outlasts a start without network, and a second one takes over the tab', async () => {
  const first = await sendRequest(service());
  const second = await sendRequest(service(), { envelope: { title: 'Second thoughts' } });
  const page = await newVisitor();
  // The first attempt to exchange the link fails on the network. "Try again" must succeed with the
  // same link, so the failure may not use it up.
  await page.route('**/public/exchange', (route) => route.abort(), { times: 1 });
  await page.goto(first.link);
  await button(page, 'Try again').click();
  await page.getByRole('heading', { name: first.envelope.title }).waitFor();

  // Opened in the same tab while the first request is still showing, which the second one has to
  // replace.
  await page.goto(second.link);
  await page.getByRole('heading', { name: 'Second thoughts' }).waitFor();
  await expectAddress(page, '/sign');
  await page.getByRole('checkbox').click();
  await button(page, 'Continue').click();
  await button(page, 'Decline').click();
  // Searched inside the dialog, as the page behind it has a button with the same name.
  await button(page.getByRole('dialog'), 'Decline').click();
  await page.getByText('You declined this request').waitFor();
  await button(page, 'Exit').click();
  // After "Exit" a reload may not bring the request back; the visitor needs the link again.
  await page.reload();
  await page.getByText('Open the link from your invitation to sign.').waitFor();
});

test('a visitor signs through a public link, which is then full', async () => {
  // One submission is the limit, so the signing below fills the link and the second visit is
  // turned away.
  const address = url(`/sign/p/${await addPublicLink(service(), { maxSubmissions: 1 })}`);
  const page = await newVisitor();
  await page.goto(address);
  await page.getByRole('textbox', { name: 'Name' }).fill('Dana Karim');
  await page.getByRole('textbox', { name: 'Email' }).fill('dana@outside.example');
  await page.getByRole('checkbox').click();
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Continue').click();
  await page.getByText('Check your email').waitFor();
  await page.getByRole('textbox').fill(lastCodeTo(service(), 'dana@outside.example'));
  await page.keyboard.press('Enter');
  // Named, to tell the consent apart from the box that was ticked on the opening form.
  await page.getByRole('checkbox', { name: /^I consent/ }).click();
  await button(page, 'Continue').click();
  await typeSignature(page);
  await button(page, 'Finish').click();
  await page.getByText('You are done').waitFor();

  await page.goto(address);
  await page.getByText('This signing link has reached its limit.').waitFor();
});

test('a member signs in their own language, also over the office, whose page is then up to date', async () => {
  const { accountId: userId, name, email } = samplePerson('manager');
  // The request asks for Arabic, but the labels below are English: for a member, their own
  // language goes before that of the request.
  const signer = { userId, name, email, locale: 'ar' } as const;
  const { envelope } = await sendRequest(service(), { signer });
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(`/app/sample/sign/envelopes/${envelope.id}`));
  await button(page, 'Review and sign').click();
  await expectAddress(page, '/sign');
  // The first visit stops before consent, which leaves the request unsigned for the round through
  // the office.
  await button(page, 'Continue').waitFor();

  await openInSheet(page, url(), `sign/envelopes/${envelope.id}`);
  const panel = page.getByRole('dialog', { name: envelope.title });
  await button(panel, 'Review and sign').click();
  const layer = page.getByRole('dialog', { name: 'Velkari Sign' });
  // What it holds fills the window; the layer itself has no height.
  await layer.and(page.locator(':focus')).waitFor({ state: 'attached' });
  await layer.getByRole('checkbox').click();
  await button(layer, 'Continue').click();
  await button(layer, 'Next field').click();
  // "Next field" has opened the signature dialog. Escape may close that one only, and the steps
  // below still need the layer beneath it.
  await page.keyboard.press('Escape');
  await typeSignature(page);
  await button(layer, 'Finish').click();
  await layer.getByText('You are done').waitFor();
  await button(layer, 'Back').click();
  // The panel was opened before the signing and is not reloaded. Either status will do, as sealing
  // may still be under way.
  await panel
    .getByText(/^(Finalizing|Completed)$/)
    .first()
    .waitFor();
  expect(page.url()).toContain('studio');
});
