/*
 * Follows one member from signing in through a meeting with a colleague to the dashboard, and
 * checks when the page fetches the office's code. The shared steps do the signing in and the
 * meeting.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button, seesPeople } from '#tests/support/in-office.ts';

import { prepareOffice } from './stage.ts';
import { LAYLA, meetAndWork, signIn, signOut } from './steps.ts';

const stage = prepareOffice();
const { url, computer } = stage;

test('two members meet in the office, work there, outlast the network and leave', async () => {
  const layla = await computer();
  await layla.goto(url('/sign-in'));
  await signIn(layla, LAYLA.email);
  // Matches a list entry that follows another one, so the first office is passed over.
  const office = layla.locator('.ws-worlds li + li button');
  await office.waitFor();
  expect(await hasReadOfficeCode(layla)).toBe(false);
  await office.click();
  const colleague = await meetAndWork(layla, stage);
  expect(await accessibilityFaults(layla)).toEqual([]);

  await button(layla, /^Open the menu/).click();
  await button(layla, 'Dashboard').click();
  await button(layla, 'Return to the office').first().waitFor();
  await seesPeople(colleague, 1);
  // Copied into a plain object, since the live `dataset` cannot leave the page.
  const marks = await layla.evaluate(() => ({ ...document.documentElement.dataset }));
  expect(marks).not.toHaveProperty('worldUi');
  await signOut(colleague);

  await layla.reload();
  // A reload starts the list of resources afresh, so a hit now means that the dashboard itself
  // fetched the code. That happens some time after loading, hence the poll.
  await expect.poll(() => hasReadOfficeCode(layla)).toBe(true);
});

/** Ahead of the next visit. A newcomer's dashboard has better things to fetch. */
function hasReadOfficeCode(page: Page): Promise<boolean> {
  return page.evaluate(() =>
    performance.getEntriesByType('resource').some(({ name }) => name.includes('engine-parts')),
  );
}
