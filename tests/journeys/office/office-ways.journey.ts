/*
 * Runs two journeys against one service that prepareOffice starts and closes. In the first, an
 * admin takes the lift, then uses the palette for a room on the floor just left and for another
 * office. In the second, a manager's first snapshot request fails, and a retry still leads to the
 * room that the address asked for. Both read the result from the page and from the address bar.
 */
import { expect, test } from 'vitest';
import { SAMPLE_STUDIO_ID } from '#service/areas/worlds/first-offices.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { accessibilityFaults } from '#tests/support/accessibility.ts';
import { button, seesPlace } from '#tests/support/in-office.ts';
import { expectAddress } from '#tests/support/visits.ts';

import { prepareOffice } from './stage.ts';
import { chooseInPalette } from './steps.ts';

const { url, computer } = prepareOffice();

test('in the headquarters the lift leads to another floor, and the palette to another office', async () => {
  const page = await computer('admin');
  await page.goto(url('/sample?room=lifts-ground'));
  await seesPlace(page, 'Ground floor lifts');
  // The walk that the address began has to end before the lift is pressed.
  await page.getByText('Walking to your destination').waitFor({ state: 'hidden' });
  await button(page, /Go there · Lift/).click();
  await page.getByRole('img', { name: /^Map · (First|Second) floor$/ }).waitFor();

  // The wait starts together with the choice, so that a message shown briefly is not missed.
  await Promise.all([
    page.getByText('That is on another floor (Ground floor)').waitFor(),
    chooseInPalette(page, 'Ground floor lifts'),
  ]);

  await page.keyboard.press('Control+k');
  await page.getByRole('combobox').fill('studio');
  await page.getByRole('group', { name: 'Other offices' }).getByRole('option').click();
  await page.getByRole('img', { name: 'Map · Ground floor' }).waitFor();
  await seesPlace(page, 'Corridor');
  await expectAddress(page, '/sample/studio');
});

test('the long address becomes the short one, and a failure says what to do', async () => {
  const page = await computer('manager');
  // One request fails and the next goes through, so that "Try again" can succeed below.
  await page.route('**/snapshot', (route) => route.abort(), { times: 1 });
  await page.goto(url(`/app/${SAMPLE_COMPANY_ID}/world/${SAMPLE_STUDIO_ID}?room=meeting`));
  await page.getByRole('alert').getByText('Check your connection and try again').waitFor();
  // The address is already short while the office has failed to load, and it keeps the room for
  // the retry.
  await expectAddress(page, '/sample/studio?room=meeting');
  expect(await accessibilityFaults(page)).toEqual([]);
  await button(page, 'Try again').click();
  await seesPlace(page, 'Meeting Room');

  // Without a world the address leads to the office that was visited last.
  await page.goto(url('/app/sample/world'));
  await expectAddress(page, '/sample/studio');
});
