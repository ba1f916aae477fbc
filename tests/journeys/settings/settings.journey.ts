/*
 * Walks members through their own settings and an owner through those of the company, each journey
 * in a browser with a signed-in visitor. The pages are driven by their labels, while the service
 * behind them is reached directly to prepare an account, read a mailed code or check the audit
 * trail. Several journeys drop an answer or block a script on purpose, to see that typed input and
 * finished work survive. Steps within a journey build on each other, so their order matters.
 */
import { readFile } from 'node:fs/promises';
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import type { MemberCalls } from '#contracts/people/member-calls.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { SAMPLE_DOMAIN } from '#service/areas/companies/domains.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { auditPage } from '#service/records/audit.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { clientOf, signInAs } from '#tests/support/sign-in.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, company } = prepareVisits();

const SETTINGS = '/app/sample/settings';

/**
 * The exact match keeps "Save" from also finding "Saved", and the first hit is taken where several
 * buttons share a name.
 */
const press = (within: Page | Locator, name: string) =>
  within.getByRole('button', { name, exact: true }).first().click();

test('a member changes name, look, address and password', async () => {
  const page = await newVisitor({ as: 'employee' });
  await page.goto(url(`${SETTINGS}?section=connections`));
  // The spaces at both ends are deliberate: after the reload the name has to come back without
  // them.
  await page.getByLabel('Display name').fill(' Yusuf Noor ');
  await page.getByLabel('Character').selectOption({ label: 'Executive' });
  // The wait is set up before the press, as an answer that came in between would otherwise be
  // missed.
  const look = page.waitForResponse('**/me/appearance');
  await press(page, 'Save');
  await page.getByRole('button', { name: 'Saved' }).waitFor();
  expect((await look).ok()).toBe(true);

  await press(page, 'Change email');
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('New email').fill('yusuf@new.example');
  // Escape on a half-filled form asks before discarding. After "Keep editing" the new address is
  // still there, which is why only the password is filled in next.
  await page.keyboard.press('Escape');
  await press(page, 'Keep editing');
  await dialog.getByLabel('Current password').fill('not this one');
  await press(dialog, 'Send code');
  await dialog.getByText('not your current password').waitFor();
  await dialog.getByLabel('Current password').fill(SAMPLE_PASSWORD);
  await press(dialog, 'Send code');
  await dialog.getByText('Tries left: 5').waitFor();
  // Once the code is sent, closing the dialog loses nothing: opening it again has to lead to the
  // code field rather than back to the first step.
  await page.keyboard.press('Escape');
  await press(page, 'Change email');
  // Without the global flag, match returns an array whose only entry is the six digits, and String
  // turns that into the bare code.
  const code = outboxIn(service())
    .find(({ to }) => to === 'yusuf@new.example')
    ?.text.match(/\d{6}/);
  // Only the first digit is swapped for its Arabic-Indic form, so 482913 becomes ٤82913. Typed
  // with a letter and a space in front and a 7 behind, it is accepted only if the field drops the
  // strays, understands the foreign digit and stops after six.
  const asTyped = String(code).replace(/\d/, (digit) => '٠١٢٣٤٥٦٧٨٩'.charAt(Number(digit)));
  await dialog.getByLabel('Six-digit code').pressSequentially(`a ${asTyped}7`);
  // One press has to be enough here: the page must arrive at the new address although the answer
  // to the confirmation is lost.
  await loseNextAnswer(page, '**/email/confirm');
  await press(dialog, 'Confirm');
  await page.getByText(/Emails go to .?yusuf@new/).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await page.reload();
  expect(await page.getByLabel('Display name').inputValue()).toBe('Yusuf Noor');

  await page.goto(url(`${SETTINGS}?section=access`));
  await page.getByLabel('Current password').fill(SAMPLE_PASSWORD);
  await page.getByLabel('New password').fill('another password');
  // This time the loss is reported, and the same fields are sent once more. The repeat must
  // succeed with the old password still in the "Current password" field.
  await loseNextAnswer(page, '**/auth/password');
  await press(page, 'Change password');
  await page.getByText('could not be reached').waitFor();
  await press(page, 'Change password');
  await page.getByText('other devices were signed out').waitFor();

  await press(page, 'Connect');
  await page.getByRole('button', { name: /employee@sample/ }).click();
  await page.getByText('Google is now connected').waitFor();
  await page.getByRole('button', { name: 'Disconnect' }).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
});

test('somebody without a password signs in with Google again, and then sets one', async () => {
  const page = await newVisitor({ as: 'support' });
  const { accountId, email } = samplePerson('support');
  // Removing the hash leaves the account without a password, and the Google address gives it
  // another way to prove who it is. This happens before the page opens, so the section is drawn
  // for that state.
  await service().store.transaction(() =>
    accountsIn(service()).update(accountId, { passwordHash: null, googleEmail: email }),
  );
  await page.goto(url(`${SETTINGS}?section=access`));
  await press(page, 'Continue with Google');
  // Cancelling has to be harmless: the page says so and the same button works again.
  await page.getByRole('button', { name: /^Cancel/ }).click();
  await page.getByText('Google was cancelled').waitFor();
  await press(page, 'Continue with Google');
  await page.getByRole('button', { name: email }).click();
  await page.getByLabel('New password').fill('a first password');
  await press(page, 'Set password');
  // A current password is asked for only when there is one, so the appearance of this field shows
  // that the first one was set.
  await page.getByLabel('Current password').waitFor();
});

test('what was typed is not offered to somebody who has signed in meanwhile', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(SETTINGS));
  const name = page.getByLabel('Display name');
  await name.fill('Not Tom');
  // The session changes hands while an unsaved name stands in the form.
  await signInAs(page, url(), 'restricted');
  await press(page, 'Change email');
  // The typed name has to give way to the name of the person now signed in, otherwise a save would
  // write it to the wrong account. Polling allows for the page needing a moment to notice.
  await expect.poll(() => name.inputValue()).toBe('Tom Becker');
});

test('a member exports their data, closes the account and takes it back', async () => {
  const page = await newVisitor({ as: 'finance' });
  await page.goto(url(`${SETTINGS}?section=privacy`));
  await page.getByLabel('Your password').fill(SAMPLE_PASSWORD);
  await page.getByRole('checkbox').click();
  await press(page, 'Request a copy');
  await page.getByText('We will tell you').waitFor();
  // The download is awaited before the button is pressed, so a quick one is not missed; path()
  // then resolves once the file is complete.
  const download = page.waitForEvent('download');
  await press(page, 'Download');
  expect(await readFile(await (await download).path(), 'utf8')).toContain('Daniel Okafor');
  expect(await accessibilityFaults(page)).toEqual([]);

  // What was typed has outlasted the refreshes.
  await press(page, 'Close my account');
  await press(page, 'Keep my account');
  await page.getByRole('status').getByText('Your account stays open.').waitFor();
});

test('whoever left their last company can still keep an account that is to be closed', async () => {
  // Closure is requested while the person is still a member, and the removal follows. When the
  // page opens, the account therefore has both a pending closure and no company.
  const [tom, owner] = [await clientOf(url(), 'restricted'), await clientOf(url(), 'owner')];
  await tom.post('product/account/privacy/closure', { password: SAMPLE_PASSWORD, confirm: true });
  const { memberId } = samplePerson('restricted');
  await owner.calls<MemberCalls>()('POST members/:id/remove')(memberId);
  const page = await newVisitor({ as: 'restricted' });
  // The pattern matches a script that the page loads separately. Blocking it makes that part of
  // the page fail while the rest stays usable.
  const code = '**/closing-account-*.js';
  await page.route(code, (route) => route.abort());
  await page.goto(url(`${SETTINGS}?section=privacy`));
  await page.getByLabel('Company name').fill('Mine');
  // The block is lifted before "Try again", which has to fetch the script without reloading the
  // page: the company name typed meanwhile must still be there at the end.
  await page.unroute(code);
  await press(page, 'Try again');
  await press(page, 'Keep my account');
  expect(await page.getByLabel('Company name').inputValue()).toBe('Mine');
  await page.getByRole('status').getByText('Your account stays open.').waitFor();
});

test('an owner adds and verifies a domain, and revokes a guest link', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${SETTINGS}?section=workspace`));
  // Maps each host name to the text it should bring up. An address with a scheme and a domain
  // already present are refused; the third name in the loop is accepted and leads to the DNS
  // instructions.
  const refusals = {
    'https://hq.example': 'Enter a host name',
    'office.sample.example': 'added already',
  };
  for (const [hostname, refusal] of Object.entries({
    ...refusals,
    'HQ.Acme.example': 'TXT record',
  })) {
    await page.getByLabel('Host name').fill(hostname);
    await press(page, 'Add domain');
    await page.getByText(refusal).waitFor();
  }
  expect(await accessibilityFaults(page)).toEqual([]);
  // The name was typed as HQ.Acme.example and is looked up in lower case, though hasText ignores
  // case.
  const domain = page.getByRole('listitem').filter({ hasText: 'hq.acme.example' });
  // The first check stops at the missing CNAME record. The second, after the domain is made
  // primary, goes through.
  await press(domain, 'Verify');
  await domain.getByText('CNAME record was not found').waitFor();
  await press(domain, 'Make primary');
  await press(domain, 'Verify');
  await domain.getByText('This domain opens your office.').waitFor();
  // The removal is pressed and confirmed once; the entry has to disappear even though the answer
  // is lost.
  await loseNextAnswer(page, '**/domains/*');
  await press(domain, 'Remove');
  await press(page.getByRole('dialog', { name: /^Remove hq/ }), 'Remove');
  await domain.waitFor({ state: 'detached' });
  const audit = auditPage(company(), { action: 'domain.' });
  // Entries about the sample's own domain are left out. Exactly five must remain, so an action
  // recorded twice, such as a repeated removal, would show up here.
  expect(audit.items.filter(({ resource }) => !resource.endsWith(SAMPLE_DOMAIN))).toHaveLength(5);

  const revocable = page.getByRole('button', { name: 'Revoke' });
  // The number is taken before the press, so the check does not depend on how many links the
  // sample holds: with 3 at first, 2 must remain.
  const before = await revocable.count();
  await revocable.first().click();
  await expect.poll(() => revocable.count()).toBe(before - 1);
});

// Both surfaces run the same steps, each with an address of its own, so one run never asks for the
// address the other took.
test.each(['dashboard', 'sheet'])(
  'an owner changes the company’s address from the %s',
  async (surface) => {
    const page = await newVisitor({ as: 'owner' });
    if (surface === 'sheet') await openInSheet(page, url(), 'settings?section=workspace');
    else await page.goto(url(`${SETTINGS}?section=workspace`));
    await press(page, 'Change address');
    await page.getByLabel('Company address').fill('admin');
    await press(page, 'Save');
    await page.getByText('This address is reserved').waitFor();
    // The capital is deliberate: "Acme-sheet" has to be shown as "/acme-sheet".
    await page.getByLabel('Company address').fill(`Acme-${surface}`);
    await press(page, 'Save');
    await page.getByText('The address was changed').waitFor();
    await page.locator('code', { hasText: `/acme-${surface}` }).waitFor();
    // On the dashboard the company's address is part of the page's own URL, so the browser must
    // move to the new one and keep the open section.
    if (surface === 'dashboard')
      expect(page.url()).toBe(url('/app/acme-dashboard/settings?section=workspace'));
  },
);
