/*
 * Drives a browser through the ways into the product: a trial without an account that is later
 * claimed as a company, the welcome for people who are signed in already, and a further office
 * added from Home. The journeys share one service address and one clock from prepareVisits, while
 * each opens a visitor of its own. They act through visible labels and roles, and several then
 * read the outcome back over the JSON API. The order within a journey matters, because later steps
 * build on earlier state and a network failure has to be planted before the press that should meet
 * it.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import type { CurrencySettings } from '#contracts/finance/finance.ts';
import { SANDBOX_LIFETIME_MS } from '#service/areas/instant/sandboxes.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { startBuilding } from '#tests/support/areas/in-builder.ts';
import { press, sees } from '#tests/support/controls.ts';
import { watchScripts } from '#tests/support/figures/loaded-scripts.ts';
import {
  IN_OFFICE,
  MODEST,
  microphone,
  paceFrames,
  plateOf,
  walk,
} from '#tests/support/in-office.ts';
import { loseNextAnswer } from '#tests/support/lose-answer.ts';
import { expectAddress, prepareVisits, pressWithoutNetwork } from '#tests/support/visits.ts';
import { skipDrawing } from '#world/engine/testing/skip-drawing.ts';

const { url, clock, newVisitor } = prepareVisits({ strictness: 'specified' });

const UNREACHABLE = 'Velkari could not be reached.';
const CLAIM = 'Create my workspace';

/**
 * The filter matches part of the text and ignores case, so a name should occur in one card only: a
 * click or a wait that finds two elements is refused by Playwright.
 */
const officeCard = (page: Page, name: string) =>
  page.getByRole('listitem').filter({ hasText: name });

/**
 * The request shares its cookies with the page's browser context, so the answer is the one for
 * whoever is signed in there. Answer is the caller's claim about the body, and nothing tests it at
 * run time.
 */
async function fetchJson<Answer>(page: Page, path: string): Promise<Answer> {
  return (await page.request.get(url(`/api/v1/${path}`))).json();
}

async function pressAndLoseAnswer(page: Page, name: string, address: string) {
  await loseNextAnswer(page, address);
  // Listening starts together with the press, because the request may fail before a listener that
  // is added afterwards would hear of it.
  await Promise.all([page.waitForEvent('requestfailed'), press(page, name)]);
  await sees(page, UNREACHABLE);
}

/**
 * Stops at the question about microphone and camera, which callers either answer or pass by.
 */
async function startTrial(page: Page, name: string) {
  await page.goto(url('/'));
  await page.getByLabel('Your name').fill(name);
  await press(page, 'Enter Velkari');
  await sees(page, 'Continue without them');
}

async function fillClaim(page: Page, email: string) {
  await page.getByLabel('Work email').fill(email);
  await page.getByLabel(/^Password/).fill('a long password');
}

test('a stranger walks into an office, comes back, keeps it and invites the team', async () => {
  const first = await newVisitor({ preferences: MODEST, viewport: { width: 860, height: 560 } });
  // Both scripts are added to the context instead of the page, so that the second page opened
  // further down gets them too. They have to be in place before the first visit, since they run
  // when a document loads.
  await first.context().addInitScript(skipDrawing);
  await first.context().addInitScript(paceFrames, { ...IN_OFFICE, perSecond: 4 });
  const loaded = await watchScripts(first);
  await startTrial(first, 'Rana');
  await press(first, 'Allow microphone and camera');
  await sees(first, 'Camera: Ready to talk');
  await press(first, 'Next');
  await first.getByLabel('How large is your team?').selectOption('26-50');
  // The press without network must leave this step standing, because the same button is pressed
  // again right after it to move on.
  await pressWithoutNetwork(first, 'Next');
  await press(first, 'Next');
  await officeCard(first, 'Meeting hub').getByText('Recommended').waitFor();
  // GLSL shaders write their colour to gl_FragColor, so its absence from the loaded text shows
  // that no such shader code came before anybody asked for 3D. This has to be read before the walk
  // begins.
  expect((await loaded()).text).not.toContain('gl_FragColor');
  expect(await accessibilityFaults(first)).toEqual([]);

  await press(first, 'Preview: Reception lounge');
  await press(first, 'Walk through it in 3D');
  await sees(first, 'Exploring as Rana');
  await press(first, 'Change character');
  // The wait is set up before the choice is made, as the answer could otherwise arrive unheard. It
  // takes the first PUT to any address, so nothing else may save in between.
  const saved = first.waitForResponse((answer) => answer.request().method() === 'PUT');
  await first.getByRole('complementary').getByRole('combobox').selectOption('gulf');
  expect(await (await saved).json()).toMatchObject({ avatar: { presetId: 'gulf' } });
  await first.locator('.velkari-self').click();
  await first.getByRole('radio', { name: 'Gulf woman' }).check();
  await press(first, 'Save appearance');
  await first.getByRole('dialog').waitFor({ state: 'detached' });

  // A new page in the same context keeps the cookies and local storage but no page state, which
  // makes this the return of the same stranger. The dialog had to be gone before the old page
  // closes, or a save under way could be cut off.
  const page = await first.context().newPage();
  await first.close();
  await page.goto(url('/'));
  // The office walked through earlier must still be marked as the current one, so both conditions
  // have to hold for the same list item.
  const chosen = officeCard(page, 'Reception lounge').and(page.locator('[aria-current]'));
  await chosen.getByRole('button', { name: 'Choose this office' }).click();
  await press(page, 'Keep this office');
  await fillClaim(page, 'rana@tigris.example');
  // The suggestion is built from the name given at the start: Rana becomes "Rana's Workspace".
  // What replaces it below also shows up in the address of the office.
  expect(await page.getByLabel('Company name').inputValue()).toBe("Rana's Workspace");
  await page.getByLabel('Company name').fill('Tigris');
  await pressAndLoseAnswer(page, CLAIM, '**/instant/claim');
  // This stops one request and then lets the rest pass. The second claim therefore has to reach
  // the ready page although the first answer was lost and one look at the account fails.
  await page.route('**/product/me', (route) => route.abort(), { times: 1 });
  await press(page, CLAIM);

  await sees(page, 'Your workspace is ready.');
  await page.getByLabel('Operating currency').selectOption('KWD');
  await page.getByRole('textbox').first().fill('Omar Saleh');
  await page.locator('input[type=email]').fill('omar@tigris.example');
  await page.locator('form button[type=submit]').click();
  await expect
    .poll(async () => (await page.request.get(url('/local/outbox.json'))).text())
    .toContain('omar@tigris.example');
  await press(page, 'Enter your office');
  await microphone(page).waitFor();
  await expectAddress(page, '/tigris');
  const me = await fetchJson<SignedInUser>(page, 'product/me');
  // The later choice wins: 'gulf' was saved from the list during the walk, then Gulf woman in the
  // dialog, and the account must hold the latter as 'gulf-abaya'.
  expect(me.user.appearance).toMatchObject({ presetId: 'gulf-abaya', skinTint: 'tan' });
  // An array is matched with its length, so this also proves that claiming twice left one
  // membership and not two.
  expect(me.memberships).toMatchObject([{ name: 'Tigris', onboarded: true }]);
  const company = `organizations/${me.memberships[0]?.organizationId}/company`;
  const money = await fetchJson<CurrencySettings>(page, `${company}/finance/currencies`);
  expect(money.baseCurrency).toBe('KWD');
});

test('what a stranger builds in the demo can be brought into the company', async () => {
  const page = await newVisitor({ preferences: MODEST, viewport: { width: 1100, height: 700 } });
  await page.addInitScript(skipDrawing);
  await page.addInitScript(paceFrames, IN_OFFICE);
  await startTrial(page, 'Lina');
  await press(page, 'Continue without them');
  await press(page, 'Skip');
  await press(page, 'Start with an empty floor');
  await plateOf(page, 'Tour host').first().waitFor();
  await walk(page, 'east', 1);

  const hand = await startBuilding(page);
  await hand.bring('two-seat sofa', [-2, -2]);
  // Counting does not wait for anything, so it stands after the sofa is placed, when the building
  // view is surely open.
  expect(await page.getByRole('button', { name: /^(Keep this|Change) office/ }).count()).toBe(0);
  const { entities } = await hand.office();
  const built = entities.filter(({ name }) => name !== 'Tour host');
  // A shorter list proves that the host was among the entities and has been taken out. With a host
  // and one sofa, for instance, 2 entities leave 1 built.
  expect(built.length).toBeLessThan(entities.length);
  await press(page, 'Work mode');
  await sees(page, 'Your changes stay in this browser');
  await press(page, 'Keep this office');
  await fillClaim(page, 'lina@reed.example');
  await press(page, CLAIM);
  await press(page, 'Invite people later');

  await startBuilding(page);
  await press(page, 'My worlds');
  await officeCard(page, 'Blank canvas').getByRole('button', { name: 'Edit world' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await press(page, 'Publish');
  await press(page, 'Replace the office');
  await sees(page, 'Published version 2');
  const { lastOrganizationId, lastWorldId } = await fetchJson<SignedInUser>(page, 'product/me');
  const office = `live/organizations/${lastOrganizationId}/worlds/${lastWorldId}/snapshot`;
  // The published list must have the same length and order as the built one, so neither the host
  // nor a second sofa may turn up in it.
  expect(await fetchJson(page, office)).toMatchObject({ snapshot: { entities: built } });
});

test('a newcomer is welcomed once', async () => {
  const page = await newVisitor({ as: 'newcomer' });
  await page.goto(url('/app/sample'));
  await page.getByLabel('The name that colleagues see').fill('Noor H.');
  await pressWithoutNetwork(page, 'Next');
  await press(page, 'Next');
  await page.getByRole('radio', { name: 'Abaya' }).check();
  expect(await accessibilityFaults(page)).toEqual([]);
  await press(page, 'Next');
  await press(page, 'Check microphone and camera');
  await sees(page, 'Microphone: Ready to talk');
  await press(page, 'Finish');
  await page.locator('.app-shell').waitFor();
  // Loading the same address again must lead to the app itself and not back into the welcome.
  await page.reload();
  await page.locator('.app-shell').waitFor();
  const { user } = await fetchJson<SignedInUser>(page, 'product/me');
  expect(user).toMatchObject({ name: 'Noor H.', appearance: { presetId: 'gulf-abaya' } });
});

test('an owner makes one office in the welcome, however the network fails', async () => {
  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/welcome?next=mail'));
  await press(page, 'Next');
  await page.getByRole('radio', { name: 'Casual' }).check();
  await press(page, 'Next');
  await sees(page, 'Not checked yet');
  await press(page, 'Next');
  await page.getByRole('radio', { name: /^Work café/ }).check();
  await page.getByLabel('Office name').fill('Harbour');
  expect(await accessibilityFaults(page)).toEqual([]);
  await pressAndLoseAnswer(page, 'Create office', '**/api/v1/organizations/*/worlds');
  // Unlike the single failure in the first journey, this one lasts for the rest of the visit. The
  // office must be reported as ready all the same.
  await page.route('**/product/me/context', (route) => route.abort());
  await press(page, 'Create office');
  await sees(page, 'Your office is ready.');
  await press(page, 'Next');
  await page.getByLabel('Full name').fill('Omar Saleh');
  // Only the name is filled in, and the step must stay open, since the address is typed into it
  // next. Then follow a press without network and one that succeeds.
  await press(page, 'Finish');
  await page.getByLabel('Work email').fill('omar.saleh@sample.example');
  await pressWithoutNetwork(page, 'Finish');
  await press(page, 'Finish');
  await page.waitForURL(/\/app\/sample\/mail/);
  const outbox = await page.request.get(url('/local/outbox.json'));
  expect(await outbox.text()).toContain('omar.saleh@sample.example');
  const { lastOrganizationId } = await fetchJson<SignedInUser>(page, 'product/me');
  const worlds = await fetchJson<{ name: string }[]>(
    page,
    `live/organizations/${lastOrganizationId}/worlds`,
  );
  // Create office was pressed twice, the first time without an answer, yet only one office of that
  // name may exist.
  expect(worlds.filter(({ name }) => name === 'Harbour')).toHaveLength(1);
});

test('an owner adds an office from Home', async () => {
  const page = await newVisitor({ as: 'owner', preferences: MODEST });
  await page.addInitScript(skipDrawing);
  await page.goto(url('/app/sample'));
  await press(page, 'Add an office');
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('combobox').selectOption({ label: 'Blank canvas' });
  await dialog.getByLabel('Office name').fill('Annex');
  await press(page, 'Create office');
  // Either form of address will do: one made from the office name, or one under world/.
  await page.waitForURL(/\/sample\/(annex|world\/)/);
});

test('a trial outlasts a dropped request, and says when it has ended or was claimed', async () => {
  const page = await newVisitor();
  await startTrial(page, 'Sami');
  await page.goBack();
  await expect.poll(() => page.getByRole('textbox').first().inputValue()).toBe('Sami');
  await page.goForward();
  await sees(page, 'Continue without them');
  await page.route('**/instant/sandbox', (route) => route.abort(), { times: 1 });
  await page.reload();
  await sees(page, 'it is not lost');
  await press(page, 'Try again');
  await press(page, 'Continue without them');
  await press(page, 'Skip');
  await sees(page, 'Start with an empty floor');
  await page.reload();
  await sees(page, 'Start with an empty floor');

  // The lifetime comes from the service's own constant, so the journey keeps up when that value
  // changes.
  await clock().advance(SANDBOX_LIFETIME_MS);
  await page.reload();
  await sees(page, 'Your earlier trial has ended.');

  await startTrial(page, 'Sami');
  await page.goto(url('/claim'));
  await fillClaim(page, 'sami@dune.example');
  await pressAndLoseAnswer(page, CLAIM, '**/instant/claim');
  // Without cookies the browser has no session left, though its local storage remains. The visitor
  // must still learn that the trial became a company, even though the claim's answer never
  // arrived.
  await page.context().clearCookies();
  await page.goto(url('/start/world'));
  await sees(page, 'Your trial is a company now.');
});
