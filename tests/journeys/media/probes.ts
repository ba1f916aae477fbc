import type { Page } from 'playwright';
import { expect } from 'vitest';
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';

/** Each look into a page costs both sides work. */
const SPARINGLY = { interval: 100 };

/** From inside the page, which is the only way in the desktop application. */
export async function signInOn(page: Page, who: SampleKey): Promise<void> {
  await page.waitForFunction(() => globalThis.media !== undefined);
  await page.evaluate(({ email, password }) => media.productApi.auth.signIn(email, password), {
    email: samplePerson(who).email,
    password: SAMPLE_PASSWORD,
  });
}

export const inPage = <Value>(page: Page, read: () => Value | Promise<Value>) =>
  expect.poll(() => page.evaluate(read), SPARINGLY);

export const arrivingAt = (page: Page) => inPage(page, () => media.arrivingKinds());

/** Waits for sound that is decoded from now on: the fake microphone beeps twice a second. */
export async function expectSound(page: Page): Promise<void> {
  const heard = () => page.evaluate(() => media.soundEnergyHeard());
  let before = await heard();
  await expect
    .poll(async () => {
      const now = await heard();
      // The sum falls when a connection is replaced.
      before = Math.min(before, now);
      return now - before;
    }, SPARINGLY)
    .toBeGreaterThan(1e-5);
}

/** Not one packet leaves, for as long as it takes to hear somebody else twice. */
export async function expectNoSoundLeaves(page: Page): Promise<void> {
  const sent = () => page.evaluate(() => media.soundPacketsSent());
  await expectSound(page);
  const before = await sent();
  await expectSound(page);
  await expectSound(page);
  expect(await sent()).toBe(before);
}

export const expectNothingLeft = (page: Page) => inPage(page, () => media.leftovers()).toEqual({});
