/*
 * Follows agreements from invitation to completion, as seen by the owner and by a colleague:
 * correcting a recipient, copying links, downloading proofs, reusing a template, voiding and
 * sharing. The browser does what the visitor would do, while the service or a second client makes
 * changes from outside that an open page has to pick up. Sample agreements are found by ids
 * derived from their names. The mailbox and the link reader confirm what the page alone cannot
 * show.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { AgreementCalls } from '#contracts/sign/agreement-calls.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { takeStep } from '#service/areas/sign/sending/envelope-steps.ts';
import { readLink } from '#service/areas/sign/sending/signing-links.ts';
import { sendRequest } from '#service/areas/sign/testing/sent-request.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { clientOf } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, company } = prepareVisits();

const SIGN = '/app/sample/sign';

/**
 * Takes what follows the mark in the fragment: "/sign#t=abc" gives "abc". A missing link, or one
 * without the mark, gives an empty string instead of throwing.
 */
const tokenOf = (link = '') => link.split('#t=')[1] ?? '';

/**
 * The menu has to be opened before its item exists. The item is looked up on the whole page, so
 * this works wherever the menu is drawn.
 */
async function choose(page: Page, menu: string, item: string) {
  await button(page, menu).click();
  await page.getByRole('menuitem', { name: item }).click();
}

test('a failed invitation is corrected once, and a copied link replaces the mailed one', async () => {
  const page = await newVisitor({ as: 'owner' });
  const id = sampleId('envelope northlight');
  await page.goto(url(`${SIGN}/envelopes/${id}?x=1`));
  // The address of a single envelope leads to the list with that envelope open, and other
  // parameters such as x=1 are carried along.
  await expectAddress(page, `${SIGN}/documents?x=1&envelope=${id}`);
  const panel = page.getByRole('complementary', { name: /Northlight/ });
  await panel.getByRole('alert').getByRole('button').first().waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await choose(page, 'Dr Amelia Grant', 'Correct recipient');
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Email').fill('amelia@northlight.example');
  await dialog.getByLabel('Reason').fill('Old address');
  // The correction is sent twice because its first answer is lost, yet the outbox must hold a
  // single mail to the new address.
  await loseNextAnswer(page, '**/correct');
  await button(dialog, 'Correct recipient').click();
  await dialog.getByRole('alert').waitFor();
  await button(dialog, 'Correct recipient').click();
  await panel.getByText('Delivered').waitFor();
  const mails = outboxIn(service()).filter(({ to }) => to === 'amelia@northlight.example');
  expect(mails).toHaveLength(1);

  await button(panel, 'Remind now').click();
  await panel.getByText('less than a minute ago').waitFor();

  await choose(page, 'Dr Amelia Grant', 'Copy signing link');
  await button(dialog, 'Copy signing link').click();
  const fresh = await dialog.getByRole('textbox').inputValue();
  // The copied link has to lead to this very envelope. It is read by the service itself, without
  // opening the signing page.
  expect(readLink(service(), tokenOf(fresh)).envelopeId).toBe(id);
  // Making the new link ends the mailed one. The call is wrapped in a function so that toThrow can
  // catch the error, and only its code is compared.
  expect(() => readLink(service(), tokenOf(mails[0]?.link))).toThrow(
    expect.objectContaining({ code: 'SIGN_LINK_REPLACED' }),
  );
  await page.keyboard.press('Escape');
  await button(panel, 'Activity').click();
  await panel.getByText('New link copied').waitFor();

  // A second client of the same owner voids the request, so the open page knows nothing of it yet.
  const elsewhere = (await clientOf(url(), 'owner')).calls<AgreementCalls>();
  await elsewhere('POST sign/envelopes/:id/void')(id, { reason: 'Sent anew' });
  // A focus event stands for the return to the window. It has to make the panel fetch the new
  // state without a reload.
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await panel.getByText('Reason for voiding: Sent anew').waitFor();
});

test('a completed agreement gives its proofs, and becomes a template for the next', async () => {
  const page = await newVisitor({ as: 'owner' });
  // An unknown view in the address must not break the list: the search below still has to work.
  await page.goto(url(`${SIGN}/documents?view=nonsense`));
  await page.getByRole('searchbox', { name: 'Search', exact: true }).fill('lobby');
  await expect.poll(() => page.locator('.sign-row').count()).toBe(1);
  await page.getByRole('button', { name: /Marina Bay lobby/ }).click();
  const panel = page.getByRole('complementary', { name: /Marina/ });
  await button(panel, 'Files').click();
  // The const assertion keeps each pair a tuple, so the ending is typed as a pattern and not as
  // either a string or a pattern.
  for (const [name, ending] of [
    ['Download', /-signed\.pdf$/],
    ['Certificate of completion', /-certificate\.pdf$/],
    ['Evidence package', /-evidence\.zip$/],
  ] as const) {
    // Each download is awaited before its click, and one is finished with before the next begins,
    // so a file cannot be matched with the wrong button.
    const saving = page.waitForEvent('download');
    await button(panel, name).click();
    expect((await saving).suggestedFilename()).toMatch(ending);
  }
  expect(await accessibilityFaults(page)).toEqual([]);

  await choose(page, 'More actions', 'Save as template');
  await page.getByLabel('Template name').fill('Lobby terms');
  await page.keyboard.press('Enter');
  await button(page.locator('li', { hasText: 'Lobby terms' }), 'Use template').click();
  const roles = page.getByRole('dialog').getByRole('group');
  // The first role goes to an outsider typed in by hand, the other two to people picked from a
  // list. "Next" has to stay disabled as long as one of the three is open.
  await roles.nth(0).getByLabel('Name').fill('Ann');
  await roles.nth(0).getByLabel('Email').fill('ann@outside.example');
  await roles.nth(1).getByRole('combobox').selectOption({ index: 1 });
  expect(await button(page, 'Next').isDisabled()).toBe(true);
  await roles.nth(2).getByRole('combobox').selectOption({ index: 2 });
  await button(page, 'Next').click();
  await page.waitForURL(/\/prepare$/);
});

test("in the office's sheet a request is voided, and the list follows", async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'sign/documents');
  const row = sheet.getByRole('button', { name: /change order for the lighting/ });
  await row.click();
  await choose(page, 'More actions', 'Void');
  await page.getByLabel('Reason').fill('The client withdrew');
  await button(page, 'Void').click();
  await page.getByText('Reason for voiding: The client withdrew').waitFor();
  await page.keyboard.press('Escape');
  // The locator is resolved anew, so this reads the row as it is now: the list has to show the
  // change made in the panel.
  await row.getByText('Voided').waitFor();
});

test('an agreement that is open shows a signature as soon as it is given', async () => {
  const { envelope } = await sendRequest(service());
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${SIGN}/documents?envelope=${envelope.id}`));
  const panel = page.getByRole('complementary', { name: envelope.title });
  await panel.getByText('0 of 1 done').waitFor();
  // The defaults in the pattern satisfy the type checker for an empty list; the request has one
  // recipient, as "0 of 1 done" shows.
  const [{ id: recipientId = '' } = {}] = envelope.recipients;
  // The signature is given straight in the service. The test neither reloads nor focuses the page
  // afterwards, so the panel has to learn of it by itself, for which it gets up to 30 seconds.
  await service().store.transaction(() =>
    takeStep(company(), envelope, { kind: 'finish', recipientId }),
  );
  await panel.getByText('1 of 1 done').waitFor({ timeout: 30_000 });
});

test('a shared draft is shown to the colleague, not opened for editing', async () => {
  const id = sampleId('envelope saffron');
  const owner = (await clientOf(url(), 'owner')).calls<AgreementCalls>();
  // Sharing names the colleague by account id, not by member id.
  await owner('POST sign/envelopes/:id/share')(id, { userId: samplePerson('employee').accountId });
  const page = await newVisitor({ as: 'employee' });
  await page.goto(url(`${SIGN}/documents`));
  await page.getByRole('button', { name: /Saffron Café: second branch/ }).click();
  await page
    .getByRole('complementary', { name: /Saffron/ })
    .getByText('Anika Rao')
    .waitFor();
  // The address has to stay that of the list with the envelope open; an editable draft would be at
  // one ending in /prepare.
  await expectAddress(page, `${SIGN}/documents?envelope=${id}`);
});

test("Home leads to what waits, and a person's panel starts their contract", async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample'));
  const card = page.getByRole('region', { name: 'Waiting for your signature' });
  // One of two signatures is given already, and the one still missing is the visitor's own.
  await card.getByText('1 of 2 done').waitFor();
  await button(card, 'Review and sign').click();
  await expectAddress(page, '/sign');

  await page.goto(url('/app/sample/people'));
  await page.getByText('Hana Saleh').first().click();
  // The panel lists the agreement this person already has, and waiting for it makes sure the panel
  // is drawn before a new one is started.
  await page.getByRole('button', { name: /Employment agreement: Hana Saleh/ }).waitFor();
  await button(page, 'New contract').click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('combobox').first().selectOption('Employment agreement');
  await button(dialog, 'Create draft').click();
  // The new draft opens where it is prepared, just as one made from a template does.
  await page.waitForURL(/\/prepare$/);
});
