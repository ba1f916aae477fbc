/*
 * Walks people through the ways into a company, from sign-up, Google, invitation and forgotten
 * password to sign-out, by the labels they see. Many steps are broken on purpose:
 * `pressWithoutNetwork` presses a button while the network is away, and `pressAndLoseAnswer` lets
 * the service act but hides its answer. The next press on the same page must then still lead to
 * the right end. Invitations and reset links are taken from the mails the service sent, by the
 * address they went to, so most tests use an address of their own.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { passWelcome } from '#tests/support/areas/welcome.ts';
import { press, sees } from '#tests/support/controls.ts';
import { clientOf, mailedLink } from '#tests/support/sign-in.ts';
import { expectAddress, prepareVisits, pressWithoutNetwork } from '#tests/support/visits.ts';

const { url, test } = prepareVisits({ strictness: 'specified' });

const UNREACHABLE = 'Velkari could not be reached';

/** By the beginning of each field's label. */
async function fill(page: Page, fields: Record<string, string>) {
  for (const [label, value] of Object.entries(fields)) {
    // A plain string would match anywhere in a label and in either case, so `Password` would find
    // `Confirm password` too. The label becomes a pattern, and signs with a meaning there would
    // need escaping.
    await page.getByLabel(new RegExp(`^${label}`)).fill(value);
  }
}

/** The service does what it is asked, and the page never hears of it. */
async function pressAndLoseAnswer(page: Page, name: string, operation: string) {
  await page.route(
    `**/product/auth/${operation}`,
    async (route) => {
      // Awaited, so that the service has finished its work by the time the page sees the request
      // fail. The route serves one request, and a retry gets through.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  // The failure is listened for together with the press, or it could pass unseen.
  await Promise.all([
    page.waitForEvent('requestfailed', (request) => request.url().endsWith(operation)),
    press(page, name),
  ]);
  await sees(page, UNREACHABLE);
}

/**
 * Sends an invitation as the owner and returns the mailed link, with a `revoke` that remembers the
 * invitation's id.
 */
async function invite(email: string, role = 'sales') {
  const owner = await clientOf(url(), 'owner');
  const invitations = `organizations/${SAMPLE_COMPANY_ID}/members/invitations`;
  const { id } = await owner.post<{ id: string }>(invitations, {
    email,
    name: 'Invited Person',
    role,
  });
  return {
    link: await mailedLink(url(), email),
    revoke: () => owner.post(`${invitations}/${id}/revoke`),
  };
}

async function companiesOf(page: Page) {
  // `page.request` shares the page's cookies, so the answer is about whoever is signed in there.
  const me: SignedInUser = await (await page.request.get(url('/api/v1/product/me'))).json();
  return me.memberships.map(({ name }) => name);
}

test('a founder signs up and lands in the new company, though the network fails on the way', async ({
  newVisitor,
}) => {
  const page = await newVisitor();
  // The campaign arrives on the sign-in page and must still be known when the sign-up is sent from
  // another one.
  await page.goto(url('/sign-in?utm_campaign=spring'));
  await page.getByRole('link', { name: 'Create your company' }).click();
  await fill(page, {
    'Your name': 'Rana Aziz',
    'Work email': 'rana@tigris.example',
    Password: 'a long password',
    'Company name': 'Tigris',
  });
  await press(page, 'Change');
  await page.getByLabel(/^Country/).selectOption('SA');
  await pressWithoutNetwork(page, 'Create company');

  // Set up after the failed attempt, so it catches the request of the second press.
  const sent = page.waitForRequest('**/product/auth/signup');
  await press(page, 'Create company');
  // Nobody chose a currency: `SAR` follows from the country `SA`.
  expect((await sent).postDataJSON()).toMatchObject({
    country: 'SA',
    baseCurrency: 'SAR',
    attribution: { utmCampaign: 'spring' },
  });
  await expectAddress(page, '/app/tigris/welcome');
  const name = page.locator('[name=displayName]');
  await name.fill('Rana of Tigris');
  await press(page, 'Next');
  await page.getByRole('radiogroup').locator('img').first().waitFor();
  // A page that is loaded again begins anew, and leaves nothing of the steps behind it.
  await page.reload();
  await name.waitFor();
  await press(page, 'Next');
  await page.getByRole('radio').first().waitFor();
  // One step back must reach the name step. Had the reload left the earlier steps in the history,
  // this could land among them.
  await page.goBack();
  expect(await name.inputValue()).toBe('Rana of Tigris');
  await passWelcome(page);
  await page.locator('.app-shell').waitFor();
  // Going back after the welcome must not open it again; the company's home stays.
  await page.goBack();
  await page.locator('.app-shell').waitFor();
  await expectAddress(page, '/app/tigris');
  // Whoever is signed in and has a company gets no sign-up form.
  await page.goto(url('/sign-up'));
  await page.locator('.app-shell').waitFor();
  await expectAddress(page, '/app/tigris');
});

test('somebody new comes through Google and gets one company, even when its answer is lost', async ({
  newVisitor,
}) => {
  const page = await newVisitor();
  await page.goto(url('/sign-up'));
  await press(page, 'Continue with Google');
  await fill(page, { Name: 'Sami Noor', Email: 'sami@oasis.example' });
  await press(page, 'Continue · متابعة');
  // Google has said who it is, but there is no company yet; that state must survive the new visit
  // below.
  await sees(page, 'Signed in as Sami Noor');

  await page.goto(url('/sign-up?product=mail'));
  await sees(page, 'Signed in as Sami Noor');
  await fill(page, { 'Business or brand name': 'Oasis' });
  // The first press does create Oasis, though the page reports a failure. The second must come
  // upon that company and not make another, which the list of memberships shows.
  await pressAndLoseAnswer(page, 'Create company', 'signup/company');
  await press(page, 'Create company');
  // `product=mail` from the sign-up address has become `next=mail`.
  await expectAddress(page, '/app/oasis/welcome?next=mail');
  expect(await companiesOf(page)).toEqual(['Oasis']);
});

test('a founder who comes back by Google before the welcome is done sets a new password after it', async ({
  newVisitor,
}) => {
  const email = 'huda@basalt.example';
  const visitor = await clientOf(url(), 'employee');
  // Signed up through the API, so the account exists with a password and an unfinished welcome,
  // while the browser knows nothing of it.
  await visitor.post('product/auth/signup', {
    ...{ name: 'Huda Salem', email, password: 'a long password', companyName: 'Basalt' },
    ...{ locale: 'en', country: 'US', baseCurrency: 'USD', timezone: 'UTC' },
  });
  const page = await newVisitor();
  await page.goto(url('/sign-in'));
  await press(page, 'Continue with Google');
  await fill(page, { Name: 'Huda Salem', Email: email });
  await press(page, 'Continue · متابعة');
  await passWelcome(page);
  // Asked for after the welcome. Once it is set, the page offers to change the password, as it
  // does for an account that has one.
  await fill(page, { 'New password': 'another password' });
  await press(page, 'Set password');
  await sees(page, 'Change password');
});

test('an invited person reads the mail in the outbox and joins, through two breaks of the network', async ({
  newVisitor,
}) => {
  const { link } = await invite('nour@guest.example');
  const page = await newVisitor();
  await page.goto(url('/local/outbox'));
  await page.getByRole('link', { name: link }).click();
  // The page shows the invited address masked: of `nour` just the first letter is left.
  await sees(page, 'n***@guest.example');
  await expectAddress(page, '/join');

  await page.reload();
  // The address is a plain `/join` by now, and the page must still know after a reload which
  // invitation it is about.
  await press(page, 'Continue with email');
  await fill(page, {
    'Work email': 'nour@guest.example',
    Password: 'my own password',
    'Confirm password': 'another one',
  });
  await press(page, 'Accept and continue');
  await sees(page, 'The passwords do not match.');
  await fill(page, { 'Confirm password': 'my own password' });
  // The first break keeps the request from the service; the second lets the service accept and
  // loses the answer. So the third press repeats something already done and must still lead in.
  await pressWithoutNetwork(page, 'Accept and continue');
  await pressAndLoseAnswer(page, 'Accept and continue', 'accept-invitation');
  await press(page, 'Accept and continue');
  await expectAddress(page, '/app/sample/welcome');

  await page.goto(link);
  await sees(page, 'This invitation was already accepted.');
});

test('an invitation opened under another account offers to switch; a withdrawn one says so', async ({
  newVisitor,
}) => {
  const { link, revoke } = await invite('zaid@guest.example');
  const page = await newVisitor({ as: 'employee' });
  // The link's fragment is put on the sign-in page, where the invitation has to be recognised as
  // well.
  await page.goto(url(`/sign-in${new URL(link).hash}`));
  await press(page, 'Switch account');
  await sees(page, 'Continue with email');
  // Withdrawn while the page is open; it is the reload that brings the news.
  await revoke();
  await page.reload();
  await sees(page, 'This invitation was withdrawn.');
});

test('a member who is refused somebody else’s invitation is refused at every press', async ({
  newVisitor,
}) => {
  // Masked, this address looks like the member's own.
  const { link } = await invite('esam@sample.example');
  const page = await newVisitor({ as: 'employee' });
  await page.goto(link);
  for (let count = 0; count < 2; count++) {
    // The response is awaited at each press, because the alert from the first may still be there
    // during the second and would prove nothing.
    await Promise.all([page.waitForResponse(/with-session$/), press(page, 'Join company')]);
    await page.getByRole('alert').waitFor();
  }
  await expectAddress(page, '/join');
});

test('an owner joins a second company with one click, and can then choose between both', async ({
  newVisitor,
}) => {
  const page = await newVisitor();
  await page.goto(url('/sign-up'));
  await fill(page, {
    'Your name': 'Dana Saleh',
    'Work email': 'dana@dune.example',
    Password: 'a long password',
    'Company name': 'Dune',
  });
  await press(page, 'Create company');
  await expectAddress(page, '/app/dune/welcome');

  // Invited under the address that is signed in already, so one press is enough and no form comes
  // between.
  await page.goto((await invite('dana@dune.example')).link);
  await press(page, 'Join company');
  await expectAddress(page, '/app/sample/welcome');
  await passWelcome(page);
  await page.getByRole('button', { name: 'Account' }).click();
  await page.getByRole('menu').getByText('Dune', { exact: true }).click();
  // Whoever is not onboarded is sent on from a company's home to its welcome page.
  await expectAddress(page, '/app/dune/welcome');
  await page.goto(url('/companies'));
  await press(page, 'Cedar & Palm');
  await expectAddress(page, '/app/sample');
  // With two companies, `/` leads to the one just chosen.
  await page.goto(url('/'));
  await expectAddress(page, '/app/sample');
});

test('a forgotten password is replaced by a link that works once, and other sessions end', async ({
  newVisitor,
}) => {
  // A second session of the same account, open before the password changes. Its page is loaded, so
  // the click further down happens in a page that does not yet know its session is over.
  const elsewhere = await newVisitor({ as: 'finance' });
  await elsewhere.goto(url('/app/sample'));
  const files = elsewhere.getByRole('link', { name: 'Files' });
  await files.waitFor();
  const page = await newVisitor();
  await page.goto(url('/sign-in'));
  await fill(page, { 'Work email': 'finance@sample.example' });
  // The address typed on the sign-in page goes along: nothing is filled in before the link is
  // asked for.
  await page.getByRole('link', { name: 'Forgot your password?' }).click();
  // The heading must have the focus after the change of page, so that keyboard and screen reader
  // start there.
  await page.locator('h1:focus', { hasText: 'Reset your password' }).waitFor();
  await pressWithoutNetwork(page, 'Send reset link');
  await press(page, 'Send reset link');
  await sees(page, 'a reset link is on its way');

  const link = await mailedLink(url(), 'finance@sample.example');
  const newPassword = { 'New password': 'something new', 'Confirm password': 'something new' };
  await page.goto(link);
  await fill(page, newPassword);
  await expectAddress(page, '/reset-password');
  await pressWithoutNetwork(page, 'Save new password');
  await press(page, 'Save new password');
  await sees(page, 'Your password was changed.');

  await files.click();
  await sees(elsewhere, 'Your session has ended.');
  await press(elsewhere, 'Sign in');
  // The password alone is enough, as the page still knows whose session it was.
  await fill(elsewhere, { Password: 'something new' });
  await elsewhere.keyboard.press('Enter');
  await elsewhere
    .getByText(/^Your session has ended/)
    .first()
    .waitFor({ state: 'detached' });
  // The click that met the ended session is not lost: signing in leads on to Files.
  await expectAddress(elsewhere, '/app/sample/files');

  // A used link still shows its form; the refusal comes with the attempt to save.
  await elsewhere.goto(link);
  await fill(elsewhere, newPassword);
  await press(elsewhere, 'Save new password');
  await elsewhere.getByRole('alert').waitFor();
});

test('a link to an office under the company’s former name leads through sign-in to that office', async ({
  newVisitor,
}) => {
  const page = await newVisitor();
  // The first look-up of the company's name fails, which brings up the button pressed next.
  await page.route('**/product/resolve?*', (route) => route.abort(), { times: 1 });
  await page.goto(url('/cedar-studio/studio'));
  await press(page, 'Try again');
  // The former name has been replaced before sign-in: `/cedar-studio/studio` is carried along as
  // `/sample/studio`, encoded.
  await expectAddress(page, '/sign-in?next=%2Fsample%2Fstudio');

  await fill(page, { 'Work email': 'manager@sample.example', Password: 'not the password' });
  await press(page, 'Sign in');
  await sees(page, 'The email or password is not correct.');
  // Only the password is typed again, so the email must have outlived the refusal.
  await fill(page, { Password: SAMPLE_PASSWORD });
  await pressWithoutNetwork(page, 'Sign in');
  await press(page, 'Sign in');
  await expectAddress(page, '/sample/studio');
});

test('the sign-in page works by keyboard alone, and a change of language keeps what was typed', async ({
  newVisitor,
}) => {
  const page = await newVisitor({ language: 'ar' });
  // `lang=en` wins over the visitor's Arabic, so the change of language below has something to
  // change.
  await page.goto(url('/sign-in?lang=en&next=/app/sample/files'));
  await sees(page, 'Continue with Google');
  const { keyboard } = page;
  const pressKeys = async (...keys: string[]) => {
    for (const key of keys) await keyboard.press(key);
  };
  // The stops are counted: language, Google, email, password. Three tabs reach the email, two back
  // reach the language, and three more from there reach the password. A new control that takes the
  // focus among them shifts these counts.
  await pressKeys('Tab', 'Tab', 'Tab');
  await keyboard.type('sales@sample.example');
  await pressKeys('Shift+Tab', 'Shift+Tab', 'Enter');
  await page.locator('html[dir="rtl"][lang="ar"]').waitFor();
  await pressKeys('Tab', 'Tab', 'Tab');
  // The line break presses Enter and sends the form. The email was typed before the change of
  // language, so arriving shows that it was kept.
  await keyboard.type(`${SAMPLE_PASSWORD}\n`);
  await expectAddress(page, '/app/sample/files');
});

test('a sign-out that did not reach the service is not passed off as done', async ({
  newVisitor,
}) => {
  const page = await newVisitor({ as: 'hr' });
  await page.goto(url('/companies'));
  await sees(page, 'Choose a company');
  // The request never reaches the service, so the session lives on and the page has to say so.
  await page.route('**/product/auth/logout', (route) => route.abort(), { times: 1 });
  await press(page, 'Sign out');
  await sees(page, 'Signing out did not finish');
  // As from another tab: this page's CSRF token is stale afterwards.
  const data = { email: 'hr@sample.example', password: SAMPLE_PASSWORD };
  // Shares the page's cookies, so the browser now holds a new session, and the second sign-out
  // must cope with that.
  await page.request.post(url('/api/v1/product/auth/login'), { data });
  await press(page, 'Sign out again');
  await page.getByRole('alert').waitFor({ state: 'detached' });
  await page.goto(url('/companies'));
  // A page for members leads to sign-in, which shows that the session has really ended.
  await expectAddress(page, '/sign-in');
});

test.for(['/app/sample', '/companies'])(
  '%s asks a service in trouble once, and says so',
  async (path, { newVisitor }) => {
    const page = await newVisitor({ as: 'admin' });
    let asked = 0;
    // The count goes up with each request, and the first alone gets the 503. A silent second try
    // would succeed and make `asked` 2.
    await page.route('**/product/auth/session', (route) =>
      asked++ === 0 ? route.fulfill({ status: 503 }) : route.continue(),
    );
    await page.goto(url(path));
    await sees(page, 'Something went wrong.');
    expect(asked).toBe(1);
    await press(page, 'Try again');
    await sees(page, 'Cedar & Palm');
  },
);
