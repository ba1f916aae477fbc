/*
 * Takes one wearer from the ordinary office page into VR, through a lost network, and out and in
 * again, in a single run where each step builds on the one before. Her doings are checked mostly
 * on the colleague's page: the map shows her walking, the plate whether she speaks, and the number
 * of people whether she is there.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { connectHeadset } from '#tests/support/headset/headset.ts';
import { pressButtonInVr } from '#tests/support/headset/in-headset.ts';
import { button, plateOf, seesPeople } from '#tests/support/in-office.ts';
import { prepareOffice } from './stage.ts';
import { LAYLA } from './steps.ts';

const { computer, url, loseNetwork } = prepareOffice();

/** How far south the others have come, on the map. */
async function southOf(page: Page): Promise<number> {
  return Number(await page.locator('.velkari-map .other').getAttribute('cy'));
}

const pressMicrophone = (page: Page) => pressButtonInVr(page, 'left', 'x-button');

test('Layla puts on her headset in the office, and her colleague sees and hears her', async () => {
  const [layla, colleague] = await Promise.all([computer('owner'), computer('employee')]);
  await connectHeadset(layla);
  await Promise.all([layla, colleague].map((page) => page.goto(url('/sample/studio'))));
  await Promise.all([layla, colleague].map((page) => seesPeople(page, 2)));
  const start = await southOf(colleague);

  await button(layla, 'Enter VR').click();
  await layla.waitForFunction(() => headset.activeSession !== undefined);
  await expect(button(layla, 'Enter VR').isDisabled()).resolves.toBe(true);
  await layla.evaluate(() => headset.controllers.left?.updateAxes('thumbstick', 0, 1));
  await expect.poll(() => southOf(colleague)).toBeGreaterThan(start + 1);

  // Without this the stick would stay pushed, and she would walk on through the rest of the
  // journey.
  await layla.evaluate(() => headset.controllers.left?.updateAxes('thumbstick', 0, 0));

  // Her microphone is a button of the controller.
  await pressMicrophone(layla);
  await plateOf(colleague, LAYLA.name, 'Speaking').waitFor();
  await loseNetwork(layla, () => colleague.getByText('Reconnecting to the office').waitFor());
  // She has not pressed anything since, so her microphone has to come back by itself with the
  // connection, and VR has to have stayed open meanwhile.
  await plateOf(colleague, LAYLA.name, 'Speaking').waitFor();
  expect(await layla.evaluate(() => headset.activeSession !== undefined)).toBe(true);
  await pressMicrophone(layla);
  await plateOf(colleague, LAYLA.name, 'Online').waitFor();

  // Taken off by the system's own button, and put on again.
  await layla.evaluate(() => headset.activeSession?.end());
  await layla.getByText('You left VR. Your office is still open.').waitFor();
  await button(layla, 'Enter VR').click();
  await layla.waitForFunction(() => headset.activeSession !== undefined);
  await seesPeople(colleague, 2);
});
