/*
 * Plays whole journeys through the people directory and its administration in the browser, each
 * with visitors of different roles. What the pages show is checked against the service's own
 * state: mails in the outbox, members, live sessions and guest links. Rights and roles are changed
 * either through the pages or directly in the store while a page is open, to see that it follows.
 * Several steps lose one answer on purpose and then check that the work was done once, or that the
 * page says it may have been done.
 */
import type { Locator, Page } from 'playwright';
import { expect, test } from 'vitest';
import { guestLinksOf } from '#service/areas/guests/guest-links.ts';
import { outboxIn } from '#service/areas/outbox/outbox.ts';
import { membersOf, saveMember } from '#service/directory/members.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, service, clock, company } = prepareVisits({ strictness: 'specified' });

const PEOPLE = '/app/sample/people';
const ADMIN = '/app/sample/admin/people';

/**
 * Takes a page or a part of one, so the same lookup serves the dashboard and the office's sheet.
 */
const row = (within: Page | Locator, name: string) =>
  within.getByRole('row').filter({ hasText: name });
/**
 * Reads the outbox at each call, so call it after the step that sends the mail.
 */
const mailsTo = (address: string) => outboxIn(service()).filter(({ to }) => to === address);

async function choose(page: Page, name: string, item: string) {
  // The menu is opened from the row but looked up on the whole page. The exact text keeps a short
  // role name from matching a longer entry.
  await row(page, name).locator('[aria-haspopup=menu]').click();
  await page.getByRole('menu').getByText(item, { exact: true }).click();
}

test('somebody is invited, joins by the mailed link, gets another role and is removed', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${PEOPLE}?invite=1&tab=invitations`));
  // The markup in the name has to be treated as plain text; the label of the role field further
  // down is expected to contain it letter by letter.
  await page.getByLabel('Full name').fill('Rana <b>Aziz');
  await page.getByLabel('Work email').fill('rana@acme.example');
  const role = page.getByRole('dialog').getByRole('combobox');
  await role.focus();
  await role.selectOption('owner');
  await button(page, 'Send invitation').click();
  // Inviting an owner asks for confirmation first. Cancelling leads back to the form with its
  // entries, and the single mail counted below shows that nothing was sent at this point.
  await page.getByText(/Rana.* gets the role “Owner”/).waitFor();
  await button(page, 'Cancel').click();
  await role.selectOption('employee');
  // The first sending appears to fail, so the same form is sent again. One mail in the outbox
  // proves that the repetition did not make a second invitation.
  await loseNextAnswer(page, '**/members/invitations');
  await button(page, 'Send invitation').click();
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  await button(page, 'Send invitation').click();
  await page.getByText('Invitation created.').waitFor();
  expect(mailsTo('rana@acme.example')).toHaveLength(1);
  await page.keyboard.press('Escape');
  // Closing the dialog also clears the query from the address, yet the list of invitations stays
  // in view, as the next wait shows.
  await expectAddress(page, PEOPLE);
  await row(page, 'Rana').waitFor();
  // Moves the service's clock on instead of waiting in real time for the delivery to be noted.
  await clock().advance(5000);
  await row(page, 'Rana').getByText('Delivered').waitFor();

  const rana = await newVisitor();
  await rana.goto(mailsTo('rana@acme.example')[0]?.link ?? '');
  await button(rana, 'Continue with email').click();
  await rana.locator('[type=email]').fill('rana@acme.example');
  // Fills whatever password fields the form has, whether it asks once or twice.
  for (const field of await rana.locator('[type=password]').all()) await field.fill('long enough');
  await rana.keyboard.press('Enter');
  await rana.waitForURL(({ pathname }) => pathname !== '/join');

  // The owner's page was not reloaded: the invitation has to leave the open list by itself once it
  // is accepted.
  await row(page, 'Rana').waitFor({ state: 'detached' });
  await page.getByRole('navigation').getByText('Members', { exact: true }).click();
  // Capitals must find the name too. The search stays filled in, which is why the removal below
  // ends in the message that nobody matches.
  await page.getByRole('searchbox', { name: 'Search people' }).fill('RANA');
  await row(page, 'Rana').click();
  await page.getByLabel('Role for Rana <b>Aziz').selectOption('Manager');
  await button(page, 'Change role').click();
  await row(page, 'Rana').getByText('Manager').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  await button(page, 'Remove from company').click();
  await button(page.getByRole('dialog'), 'Remove from company').click();
  await page.getByText('Nobody matches this search.').waitFor();
  // The request goes out with the cookies of the removed person's own browser, so it shows that a
  // session from before the removal no longer reads the members.
  expect(
    (await rana.request.get(url(`/api/v1/organizations/${SAMPLE_COMPANY_ID}/members`))).status(),
  ).toBe(403);
});

test('a new right shows without a reload, and a withdrawn one takes nothing typed along', async () => {
  const { memberId } = samplePerson('support');
  const priya = await newVisitor({ as: 'support' });
  async function give(role: string) {
    const member = membersOf(company()).get(memberId);
    // The wait is set up before saving, since the page may ask for its rights again before the
    // transaction returns. Nothing here reloads the page, so a page that does not hear of the
    // change makes this time out.
    const refreshed = priya.waitForResponse((answer) => answer.url().endsWith('/product/me'));
    await company().store.transaction(() => saveMember(company(), { ...member, role }));
    await refreshed;
  }
  // A page counts as open only once its stream has answered as well. A role changed before that
  // could go unnoticed by the page, and the wait in give would not end.
  const open = (path: string) =>
    Promise.all([priya.waitForResponse(/communications\/stream/), priya.goto(url(path))]);
  const finance = priya.getByRole('navigation').getByRole('link', { name: 'Finance' });
  await open('/app/sample');
  // Counting does not wait, so a count of zero means something only after the page has been drawn.
  await priya.locator('.ws-enter:enabled').waitFor();
  expect(await finance.count()).toBe(0);
  await give('finance');
  await finance.waitFor();

  await give('sales');
  await open('/app/sample/customers?new=1');
  // A locator is resolved at each use, so this one also finds the field of the second form, opened
  // in the sheet further down.
  const name = priya.getByRole('dialog').getByRole('textbox').first();
  await name.fill('Harbour Books');
  await give('employee');
  // Waits until the page knows of the lost right before looking at the field. Either wording will
  // do, and as one contains the other, the first match is taken.
  await priya.getByText('Organization Employee').or(priya.getByText('Employee')).first().waitFor();
  expect(await name.inputValue()).toBe('Harbour Books');
  // The form is still open and can be sent, but the service refuses it and the refusal is shown
  // there.
  await priya.keyboard.press('Enter');
  await priya.getByRole('alert').getByText('permission').waitFor();

  await give('sales');
  await openInSheet(priya, url(), 'customers?new=1');
  // The office must be connected before the role changes, and the session count tells that from
  // the service's side.
  await expect.poll(() => liveChannelOf(service()).sessions().length).toBe(1);
  await name.fill('Harbour Books');
  await give('employee');
  await priya.keyboard.press('Enter');
  await priya.getByRole('alert').getByText('permission').waitFor();
  expect(await name.inputValue()).toBe('Harbour Books');
  // Leaves the office at once; a closed tab may be waited for.
  await priya.goto('about:blank');
});

test('a chosen tab outlasts a reload, a closed panel and the way back and forward', async () => {
  const page = await newVisitor({ as: 'owner' });
  const tab = (name: string) => page.getByRole('navigation').getByRole('button', { name });
  // Demands that the very button with this name is marked as the current page, not merely that
  // both exist somewhere.
  const shows = (name: string) => tab(name).and(page.locator('[aria-current=page]')).waitFor();
  const panel = page.getByRole('complementary', { name: 'Priya Nair' });
  await page.goto(url(`${PEOPLE}?member=${samplePerson('support').accountId}`));
  await panel.waitFor();
  // Choosing a tab also leaves the panel, and going forward again must bring back the tab without
  // it.
  await tab('Departments').click();
  await page.goBack();
  await shows('Members');
  await page.goForward();
  await shows('Departments');
  expect(await panel.count()).toBe(0);

  await page.goto(url(`${PEOPLE}?tab=departments&member=${samplePerson('support').accountId}`));
  await panel.getByRole('button', { name: 'Close' }).click();
  // After closing the panel the address names no tab any more, so the reload that follows has to
  // find Departments by other means.
  await expectAddress(page, PEOPLE);
  await page.reload();
  await shows('Departments');
  await tab('Leave').click();
  await page.reload();
  await button(page, 'Request leave').first().click();
  await page.getByRole('dialog').waitFor();
  // One step back leads from the open dialog straight to the former tab, so the dialog adds no
  // step of its own to the history. Going forward does not open it again.
  await page.goBack();
  await shows('Departments');
  await page.goForward();
  await shows('Leave');
  expect(await page.getByRole('dialog').count()).toBe(0);
});

test('the directory shows who is in the office and where, in the sheet as on the dashboard', async () => {
  const yusuf = await newVisitor({ as: 'employee' });
  // By opening the sheet this visitor is in the office, and so is listed as available there, while
  // a colleague who has not come in is offline.
  const sheet = await openInSheet(yusuf, url(), 'people');
  await row(sheet, 'Yusuf Karim').getByText('Available').waitFor();
  await row(sheet, 'Tom Becker').getByText('Offline').waitFor();
  await openInSheet(yusuf, url(), `people?member=${samplePerson('owner').accountId}`);
  // In the sheet the profile is a dialog, whereas on the dashboard it is a complementary region.
  // An employee is offered the message, but neither the search in the office nor the removal.
  const panel = yusuf.getByRole('dialog', { name: 'Layla Haddad' });
  await button(panel, 'Send a message').waitFor();
  expect(await panel.getByRole('button', { name: /Find in the office|Remove/ }).count()).toBe(0);

  await yusuf.goto(url('/sample/studio?room=open-area'));
  const roomIds = () =>
    liveChannelOf(service())
      .sessions()
      .map(({ state }) => state.roomId);
  // Expecting exactly one room also waits for the session of the sheet to be gone, so the other
  // visitor does not see a stale place.
  await expect.poll(roomIds).toEqual(['open-area']);
  const page = await newVisitor({ as: 'sales' });
  await page.goto(url(PEOPLE));
  await row(page, 'Yusuf Karim')
    .getByText(/^In \S/)
    .waitFor();
});

test('a colleague is written to and called from the directory, which then says so', async () => {
  // The two visitors are made one after the other, as each element awaits in turn; their pages
  // then load side by side.
  const [page, priya] = [await newVisitor({ as: 'sales' }), await newVisitor({ as: 'support' })];
  await Promise.all([page, priya].map((one) => one.goto(url(PEOPLE))));
  await button(page, 'Send a message: Priya Nair').click();
  await page.getByRole('textbox', { name: /message/i }).fill('Got a minute?');
  await page.keyboard.press('Enter');
  await page.getByText('Got a minute?').first().waitFor();

  await page.goto(url(`${PEOPLE}?member=${samplePerson('support').accountId}`));
  await button(page, 'Call').click();
  await button(priya, 'Answer').click();
  await page.getByText('2 people connected').waitFor();
  // A third person, who takes no part in the call, must see it in the directory too.
  const owner = await newVisitor({ as: 'owner' });
  await owner.goto(url(PEOPLE));
  await row(owner, 'Priya Nair').getByText('In a meeting').waitFor();
});

test('a guest link is never issued with a mistyped limit, nor with rights that the host lacks', async () => {
  const page = await newVisitor({ as: 'manager' });
  await page.goto(url(`${PEOPLE}?tab=guests`));
  const create = button(page, 'Create guest link');
  // This kind of guest would get rights that a manager lacks, so the page refuses before anything
  // is sent.
  await page.getByRole('radio', { name: 'Collaborator' }).check();
  await page.getByText('You cannot grant this').waitFor();
  expect(await create.isDisabled()).toBe(true);

  await page.getByRole('radio', { name: 'Workspace visitor' }).check();
  await page.getByLabel('Guest name').fill('Mina');
  await button(page, 'Advanced').click();
  // The second character is the letter O, not a zero. It must be reported and must not be read as
  // a limit of 1.
  await page.getByLabel('Maximum uses').fill('1O');
  await page.getByRole('alert').getByText('whole number').waitFor();
  expect(await create.isDisabled()).toBe(true);
  expect(await accessibilityFaults(page)).toEqual([]);

  // Arabic-Indic digits are a valid number: these two read 12, and the stored policy below holds
  // the number 12.
  await page.getByLabel('Maximum uses').fill('١٢');
  await loseNextAnswer(page, '**/guest-links');
  await create.click();
  await page.getByRole('alert').getByText('could not be reached').waitFor();
  await create.click();
  await page.getByText('Guest link created.').waitFor();
  const links = guestLinksOf(company());
  // Matching against a list also compares its length, so a second link from the repeated click
  // would fail here.
  expect(links.where({ displayName: 'Mina' })).toMatchObject([
    { policy: { validity: { maxUses: 12 } } },
  ]);
});

test('who manages guests but may not invite any is shown the links, to revoke them', async () => {
  const page = await newVisitor({ as: 'hr' });
  await page.goto(url('/app/sample/admin/access/guest-policies'));
  const link = page.getByRole('listitem').filter({ hasText: 'Jonas Weber' });
  await button(link, 'Revoke').click();
  await link.getByText('Revoked').waitFor();
  // The count comes after the revoking, when the page has surely been drawn, so that zero means
  // the button is withheld.
  expect(await button(page, 'Create guest link').count()).toBe(0);
});

test('the administration changes a role, deactivates a member and revokes an invitation', async () => {
  const page = await newVisitor({ as: 'admin' });
  await page.goto(url(`${ADMIN}/members`));
  // This member is the owner, whose role an administrator may not change; the refusal comes only
  // after the dialog is confirmed.
  await choose(page, 'Layla Haddad', 'Employee');
  await button(page.getByRole('dialog'), 'Change role').click();
  await page.getByRole('alert').getByText('do not have permission').waitFor();
  // Only the answer is lost. The page cannot know the outcome and says so, and the row then shows
  // the new role without a second try.
  await loseNextAnswer(page, '**/role');
  await choose(page, 'Hana Saleh', 'Manager');
  await button(page.getByRole('dialog'), 'Change role').click();
  await page.getByRole('alert').getByText('may have been done').waitFor();
  await row(page, 'Hana Saleh').getByText('Manager').waitFor();
  // The removal loses its answer as well, and still the row has to go without another click.
  await loseNextAnswer(page, '**/remove');
  await choose(page, 'Hana Saleh', 'Deactivate');
  await button(page, 'Deactivate').click();
  await row(page, 'Hana Saleh').waitFor({ state: 'detached' });
  expect(await accessibilityFaults(page)).toEqual([]);

  await page.goto(url(`${ADMIN}/invitations`));
  await choose(page, 'Karim Mansour', 'Renew');
  await page.getByText('Invitation created.').waitFor();
  // Revoking what was just renewed must also clear the earlier message of success, which the last
  // check looks for.
  await choose(page, 'Karim Mansour', 'Revoke');
  await button(page, 'Revoke invitation').click();
  await row(page, 'Karim Mansour').getByText('Revoked').waitFor();
  expect(await page.getByText('Invitation created.').count()).toBe(0);
});

test('departments are made, nested without loops and archived; the company week is saved', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url(`${PEOPLE}?tab=departments`));
  await button(page, 'New department').click();
  // Typed at the keyboard without choosing a field, so this works only if the dialog puts the
  // focus on the name when it opens.
  await page.keyboard.type('Logistics');
  await page.keyboard.press('Enter');
  // Does not wait for the dialog to close, because the caller may expect the saving to be refused.
  async function place(name: string, label: string) {
    await choose(page, name, 'Edit');
    await page.getByLabel('Part of').selectOption({ label });
    await button(page, 'Save').click();
  }
  await place('Logistics', 'Design Studio');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // The first department already sits inside this one, so the reverse would close a loop. The
  // dialog stays open with the reason.
  await place('Design Studio', 'Logistics');
  await page.getByRole('dialog').getByText('A department cannot sit inside itself.').waitFor();
  // The refused choice still counts as an unsaved change, so closing asks first and has to be
  // answered.
  await page.keyboard.press('Escape');
  await button(page, 'Discard').click();
  await loseNextAnswer(page, '**/archive');
  await choose(page, 'Logistics', 'Archive');
  await button(page, 'Archive').click();
  await page.getByRole('alert').getByText('may have been done').waitFor();
  await row(page, 'Logistics').waitFor({ state: 'detached' });

  await page.goto(url(`${ADMIN}/working-hours`));
  await page.getByRole('checkbox', { name: 'Saturday' }).check();
  // An end at 08:00 is not after the start of that day and is reported at once. With 13:15 the
  // same row can be saved.
  await page.getByLabel('Saturday To').selectOption('08:00');
  await page.getByRole('alert').getByText('end after it starts').waitFor();
  await page.getByLabel('Saturday To').selectOption('13:15');
  await button(page, 'Save').click();
  await button(page, 'Saved').waitFor();
  // The reload makes sure that the time comes from what was saved and not from the form's own
  // state.
  await page.reload();
  expect(await page.getByLabel('Saturday To').inputValue()).toBe('13:15');
  expect(await accessibilityFaults(page)).toEqual([]);
});
