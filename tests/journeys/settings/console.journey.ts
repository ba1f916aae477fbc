/*
 * Walks through the company administration, both as pages of its own and inside the office's
 * sheet. Most journeys change something through a form, check what another page or person then
 * sees, and finish in the audit log, where the newest entries must name the steps just taken. Lost
 * answers, cut requests and two pages open at once show that retries make no duplicates and that
 * stale pages overwrite nothing. The last two journeys take their pages from the administration's
 * own list of sections, so a page added there is visited as well.
 */
import type { Locator, Page } from 'playwright';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { ADMIN_SECTIONS } from '#core/administration/admin-sections.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button } from '#tests/support/controls.ts';
import { enterUndrawnOffice, openInSheet } from '#tests/support/in-sheet.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { expectAddress, prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor } = prepareVisits({ strictness: 'specified' });

const ADMIN = '/app/sample/admin';
const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name });

async function openAs(as: string, path: string): Promise<Page> {
  const page = await newVisitor({ as });
  await page.goto(url(`${ADMIN}/${path}`));
  return page;
}

/**
 * The menu is searched for on the whole page, not inside the row or entry that opens it.
 */
async function choose(page: Page, within: Locator, item: string) {
  await within.locator('[aria-haspopup=menu]').click();
  await page.getByRole('menu').getByText(item, { exact: true }).click();
}

/**
 * Leaves the current page for the audit log, so whatever is open there has to be checked before.
 * The visitor needs the right to read that log.
 */
async function expectLogged(page: Page, kind: string, ...newestFirst: string[]) {
  await page.goto(url(`${ADMIN}/company/audit`));
  await page.getByLabel('Kind of event').selectOption({ label: kind });
  // Compares as many entries as names were given: with two names, the two newest. Older entries of
  // the same kind do not matter.
  const newest = async () =>
    (await page.locator('tbody b').allTextContents()).slice(0, newestFirst.length);
  await expect.poll(newest).toEqual(newestFirst);
}

test('a role is made once, edited and given, and its holder’s pages follow', async () => {
  const page = await openAs('admin', 'access');
  await button(page, 'New role').click();
  await page.getByLabel('Name').fill('Auditor');
  await page.getByLabel('Start from').selectOption('restricted');
  // The role is created although the answer is lost. The second click must not add another, and
  // the choice of roles below holds the name once.
  await loseNextAnswer(page, '**/admin/roles');
  await button(page, 'Create').click();
  await page.getByRole('dialog').getByRole('alert').waitFor();
  await button(page, 'Create').click();

  const box = (name: string) => page.getByRole('checkbox', { name, exact: true });
  await box('Read the audit log').click();
  await box('Open company administration').click();
  expect(await box('View Payroll').isDisabled()).toBe(true);
  const roles = page.getByRole('combobox', { name: 'Role' });
  expect(await roles.getByText('Auditor').count()).toBe(1);
  // Looks at another role while the ticked boxes are still unsaved. They must survive that, as the
  // question on reloading and the later saving show.
  await roles.selectOption('employee');
  await button(page, 'Copy as a custom role').waitFor();
  await roles.selectOption({ label: 'Auditor · Custom' });
  // Listens before the reload starts. Dismissing the question keeps the page, and the reload is
  // started inside the page because Playwright's own would wait for a navigation that does not
  // come.
  const isAsked = page.waitForEvent('dialog').then((question) => question.dismiss());
  await page.evaluate(() => location.reload());
  await isAsked;
  await button(page, 'Save changes').click();
  await page.getByRole('button', { name: 'Save changes', disabled: true }).waitFor();

  await page.goto(url(`${ADMIN}/people/members`));
  await choose(page, row(page, 'Tom Becker'), 'Auditor');
  await button(page.getByRole('dialog'), 'Change role').click();
  await row(page, 'Tom Becker').getByText('Auditor').waitFor();

  // The person who was just given the role signs in: the administration opens for them, but the
  // company's name cannot be edited. Reading the log next depends on the box ticked above.
  const tom = await openAs('restricted', 'company/profile');
  expect(await tom.getByLabel('Company name').isDisabled()).toBe(true);
  await expectLogged(tom, 'Roles', 'Role changed', 'Role created');
  await tom.goto(url(ADMIN));
  await tom.getByText('Open invitations').waitFor();
  // The figure is shown, but not as a link, to somebody with this role.
  expect(await tom.getByRole('link', { name: 'Open invitations' }).count()).toBe(0);
});

test('a page that was opened earlier does not undo what a colleague has saved since', async () => {
  // Both pages are opened before either saves, so each starts from the same rights.
  const [mine, theirs] = [
    await openAs('owner', 'access/permissions'),
    await openAs('admin', 'access/permissions'),
  ];
  const box = (page: Page, name: string) => page.getByRole('checkbox', { name, exact: true });
  await box(mine, 'View roles').check();
  await box(theirs, 'Manage visitors').uncheck();
  // The order matters: mine saves last, after the colleague's change was stored. If it sent back
  // its whole list as first loaded, the unticked box would be ticked again.
  for (const page of [theirs, mine]) {
    await button(page, 'Save changes').click();
    await page.getByRole('button', { name: 'Save changes', disabled: true }).waitFor();
  }
  expect(await box(mine, 'View roles').isChecked()).toBe(true);
  expect(await box(mine, 'Manage visitors').isChecked()).toBe(false);

  // The same for the profile, with two different fields of one form: the name and the country must
  // both be kept.
  for (const page of [theirs, mine]) await page.goto(url(`${ADMIN}/company/profile`));
  await mine.getByLabel('Company name').fill('Cedar & Palm Interiors');
  await theirs.getByLabel('Country').selectOption('JO');
  for (const page of [theirs, mine]) {
    await button(page, 'Save').click();
    await button(page, 'Saved').waitFor();
  }
  await expect.poll(() => mine.getByLabel('Country').inputValue()).toBe('JO');
  expect(await mine.getByLabel('Company name').inputValue()).toBe('Cedar & Palm Interiors');
});

test('the company’s address changes under one’s feet, and a domain is proven', async () => {
  // The query is there to be carried along: after the address changes, the page must be at the
  // same place with the same query.
  const page = await openAs('owner', 'company/addresses?from=mail');
  await button(row(page, 'Studio'), 'Change address').click();
  const officeAddress = page.getByRole('dialog').getByRole('textbox');
  await officeAddress.fill('hq');
  await button(page, 'Save').click();
  await page.getByText('This address is already taken').waitFor();
  // A refused address stays in the field, so that it can be corrected.
  expect(await officeAddress.inputValue()).toBe('hq');
  await button(page, 'Cancel').click();

  await button(page, 'Change address').first().click();
  await page.getByLabel('Company address').fill('admin');
  await button(page, 'Save').click();
  await page.getByText('This address is reserved').waitFor();
  // Capitals are accepted and lowered: Cedar-HQ becomes cedar-hq in the path.
  await page.getByLabel('Company address').fill('Cedar-HQ');
  await button(page, 'Save').click();
  await expectAddress(page, '/app/cedar-hq/admin/company/addresses?from=mail');
  await page.getByText('The address was changed').waitFor();
  await button(page, 'Change address').first().click();
  // Takes the first address back, which has to be free for the company again. The steps after this
  // need it, since ADMIN is built on that address.
  await page.getByLabel('Company address').fill('sample');
  await button(page, 'Save').click();
  await expectAddress(page, `${ADMIN}/company/addresses?from=mail`);

  await page.getByRole('link', { name: 'Domains' }).click();
  await button(page, 'Add domain').click();
  // Spaces and capitals are typed on purpose; the row is then found by the trimmed name in small
  // letters.
  await page.getByLabel('Host name').fill(' Team.Example.com ');
  await page.keyboard.press('Enter');
  const domain = row(page, 'team.example.com');
  await domain.getByText('_velkari.team.example.com').waitFor();
  await button(domain, 'Verify').click();
  await domain.getByText('Its CNAME record was not found yet').waitFor();
  // The record is missing at the first check and found at the second, so a failed check must leave
  // the domain in place to be tried again.
  await button(domain, 'Verify').click();
  await domain.getByText('Active', { exact: true }).waitFor();
  await choose(page, domain, 'Make primary');
  await domain.getByText('Primary', { exact: true }).waitFor();

  await expectLogged(page, 'Domains', 'Domain made primary', 'Domain checked');
  // Two equal entries, one for the change away and one for the change back.
  await expectLogged(page, 'Addresses', 'Company address changed', 'Company address changed');
});

test('logo and colour are set from inside the office, and seen there', async () => {
  const page = await newVisitor({ as: 'owner' });
  const sheet = await openInSheet(page, url(), 'admin');
  await sheet.getByRole('link', { name: 'Add your logo' }).click();
  // The colour is left unsaved while the logo is uploaded. The upload must not reset it, as it is
  // this value that is saved afterwards.
  await sheet.getByLabel('Accent colour').fill('#AA3366');

  const create = { width: 64, height: 32, channels: 3, background: '#aa3366' } as const;
  const buffer = await sharp({ create }).png().toBuffer();
  const chooser = sheet.locator('input[type=file]');
  // The bytes are a PNG both times; only the name and the declared type differ, and those alone
  // get the first file refused.
  await chooser.setInputFiles({ name: 'logo.gif', mimeType: 'image/gif', buffer });
  await sheet.getByText('Choose a PNG, JPEG or WebP picture.').waitFor();
  await chooser.setInputFiles({ name: 'logo.png', mimeType: 'image/png', buffer });
  await button(sheet, 'Replace the logo').waitFor();
  const logo = page.locator('.velkari-hud img[src*="/brand/"]').first();
  // The natural width is 0 until the picture has loaded, so 64 shows that the logo has arrived in
  // the office itself, outside the sheet.
  await expect.poll(() => logo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBe(64);

  await button(sheet, 'Save').click();
  await button(sheet, 'Saved').waitFor();
  // Waits for the response before the office is entered, otherwise it could pass unseen.
  const snapshot = page.waitForResponse('**/snapshot').then((answer) => answer.json());
  await enterUndrawnOffice(page, url());
  expect((await snapshot).snapshot.companyTheme.primaryColor).toBe('#AA3366');
  await expectLogged(page, 'Branding', 'Branding changed', 'Logo uploaded');
});

test('a company rule shows in each member’s row, and a failed choice is not kept', async () => {
  const page = await openAs('hr', 'people/notifications');
  const meetings = page.getByRole('combobox', { name: 'Meetings' });
  // Cuts off the saving alone; reading goes on to the service, so the page itself still loads.
  await page.route('**/notification-policies', (route) =>
    route.request().method() === 'PUT' ? route.abort() : route.fallback(),
  );
  // The first select is the rule for everyone and the last one belongs to a member's row.
  await meetings.first().selectOption('off');
  await page.getByRole('alert').waitFor();
  expect(await meetings.first().inputValue()).toBe('');

  await page.unrouteAll();
  await meetings.first().selectOption('off');
  // A row without a choice of its own names the rule that it inherits, so its first option has to
  // change with the company's choice.
  await expect
    .poll(() => meetings.last().locator('option').first().textContent())
    .toBe('As everyone (Off)');
  await expectLogged(
    await newVisitor({ as: 'admin' }),
    'Notifications',
    'Notification rule changed',
  );
});

test('a channel is added once and tested, and its address never comes back', async () => {
  const page = await openAs('admin', 'integrations');
  await button(page.locator('[data-key=slack]'), 'Manage').click();
  await button(page, 'Add channel').click();
  const form = page.locator('.app-dialog');
  await form.getByLabel('Name', { exact: true }).fill('Launches');
  await form.getByLabel('Webhook address').fill('https://hooks.example/s3cr3t');
  await form.getByRole('switch', { name: 'Task completed' }).check();
  await loseNextAnswer(page, '**/integrations/destinations');
  await button(form, 'Save').click();
  await form.getByRole('alert').waitFor();
  await button(form, 'Save').click();

  // Choosing from this entry's menu needs a single match, so a second channel left by the repeated
  // saving would make the step below fail.
  const channel = page.locator('.ad-channels > li').filter({ hasText: 'Launches' });
  await button(channel, 'Send a test').click();
  await channel.getByText('The channel accepted the test (200).').waitFor();
  await choose(page, channel, 'Manage');
  // The stored address is not handed back to the form, even to the administrator who typed it.
  expect(await form.getByLabel('Webhook address').inputValue()).toBe('');
  expect(await accessibilityFaults(page)).toEqual([]);
  await form.getByLabel('Posts per hour').fill('10');
  const saving = page.waitForRequest((request) => request.method() === 'PUT');
  await button(form, 'Save').click();
  // An address that was not typed again is left out of the request altogether, rather than sent as
  // an empty value.
  expect((await saving).postDataJSON()).not.toHaveProperty('webhookUrl');
  await form.waitFor({ state: 'detached' });
  await expectLogged(page, 'Integrations', 'Chat channel changed', 'Chat channel added');
});

/**
 * Leaves out sections that are marked with a service, and the visitors. A page's path can be
 * empty, which stands for the administration's own address.
 */
const OWN_PAGES = ADMIN_SECTIONS.filter(({ id, service }) => !service && id !== 'visitors').flatMap(
  ({ pages }) => pages.map(({ path }) => path),
);

/**
 * The order counts: first a card, then no loading sign, and only then the faults, since counting
 * does not wait. The path is passed as the message, to tell which page failed.
 */
async function expectLoaded(within: Locator, path: string) {
  const content = within.locator('.app-admin-page').first();
  await content.locator('.app-card').first().waitFor();
  await expect.poll(() => content.locator('.vk-loading').count()).toBe(0);
  expect(await content.locator('[role=alert], [data-state=not-permitted]').count(), path).toBe(0);
}

test('every page loads without a fault, in Arabic', async () => {
  const page = await newVisitor({ as: 'owner', language: 'ar', theme: 'dark' });
  for (const path of OWN_PAGES) {
    await page.goto(url(`${ADMIN}/${path}`));
    await expectLoaded(page.getByRole('main'), path);
    // A soft check lets the loop go on, so one run reports the faults of each page instead of
    // stopping at the first.
    expect.soft(await accessibilityFaults(page), path).toEqual([]);
  }
});

test('every page opens in the office’s sheet, and an office is deleted there by its name', async () => {
  const page = await newVisitor({ as: 'owner' });
  // An unknown path must lead to the overview rather than to an empty sheet.
  const sheet = await openInSheet(page, url(), 'admin/nothing/here');
  await sheet.getByText('Active members').waitFor();
  for (const path of OWN_PAGES.filter(Boolean)) {
    // The sheet stays while its content changes, so the old page's element is held and awaited
    // until it is hidden. Without that, the check could pass on the page before.
    const before = await sheet.locator('.app-admin-page').first().elementHandle();
    await openInSheet(page, url(), `admin/${path}`);
    await before?.waitForElementState('hidden');
    await expectLoaded(sheet, path);
  }

  await openInSheet(page, url(), 'admin/workspace');
  await choose(page, row(page, 'Cedar & Palm HQ'), 'Delete office');
  // The name must match in its capitals, while spaces around it are forgiven, as the second try
  // shows.
  await page.getByLabel('to confirm').fill('cedar & palm hq');
  expect(await button(page, 'Delete office').isDisabled()).toBe(true);
  await page.getByLabel('to confirm').fill(' Cedar & Palm HQ ');
  await page.keyboard.press('Enter');
  await sheet.getByText('was deleted.').waitFor();
  await expect.poll(() => sheet.locator('tbody b').allTextContents()).toEqual(['Studio']);
});
