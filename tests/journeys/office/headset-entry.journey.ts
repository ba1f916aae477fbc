/*
 * Follows people who are not signed in from the headset's entry page into the office, by a code
 * approved on a phone or by an email and password typed in VR. The code passes from the service's
 * pairing response to the phone's page, and the approval there lets the headset go on. Both
 * journeys also take the headset off midway, since a waiting code, an entered office and a changed
 * account each need their own way back.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { connectHeadset } from '#tests/support/headset/headset.ts';
import { pressInVr, typeInVr } from '#tests/support/headset/in-headset.ts';
import { button } from '#tests/support/in-office.ts';
import { signInAs } from '#tests/support/sign-in.ts';
import { refusalText } from '#tests/support/strict-answers.ts';
import { prepareOffice } from './stage.ts';

const { app, computer, url } = prepareOffice({ page: 'tests/pages/headset-app.ts' });

/**
 * The headset is connected before the page is opened, so the page finds it from the start. Nobody
 * is signed in, as `computer` is given no person.
 */
async function openHeadset(path: string): Promise<Page> {
  const page = await computer();
  await connectHeadset(page);
  await page.goto(url(path));
  return page;
}

/** Gives the code that the headset then shows. */
async function enterAsStranger(headset: Page): Promise<string> {
  // Listening has to begin before the click, or a quick response would be missed. The pattern ends
  // at `pairing`, so the answer to a cancellation does not match.
  const started = headset.waitForResponse(/xr\/pairing$/);
  await button(headset, 'Enter VR').click();
  return (await (await started).json()).userCode;
}

/**
 * Goes through `globalThis` because the parameter `headset`, which is the Playwright page, hides
 * the global of the same name.
 */
const takeOff = (headset: Page) => headset.evaluate(() => globalThis.headset.activeSession?.end());

/**
 * The marks add up for as long as the page lives, so a second entry is awaited with 2. The count
 * must match exactly.
 */
const seesOffice = (headset: Page, times = 1) =>
  headset.waitForFunction(
    (count) => performance.getEntriesByName('velkari:xr-revealed').length === count,
    times,
  );

test('a headset is let in by a code, entered, left and entered again, and signed out', async () => {
  const [headset, phone] = await Promise.all([openHeadset('/xr'), computer('employee')]);
  const code = await enterAsStranger(headset);
  await phone.goto(url('/xr/pair'));
  // Typed as people might copy it: a code like `AB-CD` is entered as `ab cd` and still has to be
  // found.
  await phone.getByLabel('Headset code').fill(code.toLowerCase().replace('-', ' '));
  await button(phone, 'Check code').click();
  await button(phone, 'Approve and sign the headset in').click();
  await phone.getByText('Approved.').waitFor();

  await pressInVr(headset, 'offices', `choose:${SAMPLE_STUDIO_ID}`);
  await seesOffice(headset);
  await pressInVr(headset, 'onboarding', 'guide-next');
  // It comes under the same ray, where a press at once would count for the one before.
  await headset.waitForTimeout(500);
  await pressInVr(headset, 'onboarding', 'gotit');

  await takeOff(headset);
  await button(headset, 'Open on a flat screen').waitFor();
  await button(headset, 'Enter VR').click();
  await seesOffice(headset, 2);
  // The guide was finished on the first visit, so coming back must not open it again.
  expect(await headset.evaluate(() => headsetMode?.uiHost?.openIds)).not.toContain('onboarding');

  // The headset is signed out from the phone while its wearer is still in VR; what it then offers
  // is checked once it is off.
  await button(phone, 'Sign out').click();
  await phone.getByText('No headset is signed in to your account.').waitFor();
  await takeOff(headset);
  await headset.getByText('or sign in with your email in the browser').waitFor();
  // The next wearer has to sign in, and does not find the office of the one before.
  expect(await enterAsStranger(headset)).not.toBe(code);
});

test('who leaves while a code is shown can come back, and sign in by typing', async () => {
  const [headset, phone] = await Promise.all([
    openHeadset(`/xr?world=${SAMPLE_STUDIO_ID}`),
    computer('employee'),
  ]);
  // Awaited further down, after the headset is off. The phone may approve only when the
  // cancellation has been answered, or the approval could come first and succeed.
  const cancelled = headset.waitForResponse(/xr\/pairing\/cancel$/);
  // Here the code comes in the address, so the phone goes straight to checking it without typing.
  await phone.goto(url(`/xr/pair#code=${await enterAsStranger(headset)}`));
  await button(phone, 'Check code').click();
  await button(phone, 'Approve and sign the headset in').waitFor();
  await takeOff(headset);
  await cancelled;
  await button(phone, 'Approve and sign the headset in').click();
  await phone.getByText(refusalText('No headset is waiting with this code.')).waitFor();
  await phone.getByLabel('Headset code').waitFor();

  await enterAsStranger(headset);
  await pressInVr(headset, 'pairing', 'email');
  await pressInVr(headset, 'signin', 'field:email');
  await typeInVr(headset, 'employee@sample.example');
  await pressInVr(headset, 'signin', 'field:password');
  await typeInVr(headset, SAMPLE_PASSWORD);
  await pressInVr(headset, 'signin', 'signin');
  // One is right here, as the entry that was broken off ended before the office was shown.
  await seesOffice(headset);

  await takeOff(headset);
  await headset.getByText('You left VR.').waitFor();
  // Another tab signs in as somebody else, who must not enter under this name.
  await signInAs(headset, app().origin, 'manager');
  // Switching tabs is imitated by this event, upon which the page has to notice that the account
  // has changed.
  await headset.evaluate(() => dispatchEvent(new Event('focus')));
  await headset.getByText('Put on your headset').waitFor();
});
