/*
 * Enters VR with a pretended headset in two offices and photographs three views from where the
 * wearer arrives. Each office has its own page, and the headset is connected before the office
 * loads. The head is turned once the office has reported itself revealed.
 */
import { join } from 'node:path';
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import { connectHeadset } from '#tests/support/headset/headset.ts';
import { button } from '#tests/support/in-office.ts';
import { signInAs } from '#tests/support/sign-in.ts';

/** Two eyes, side by side. */
const VIEWPORT = { width: 1280, height: 640 };
const PREFERENCES = { quality: 'medium', shadows: false, reducedMotion: true };

/** What a wearer sees from the entrance, to the left and to the right of it. */
export async function draw(folder: string): Promise<void> {
  await using app = await startApp();
  await using browser = await launchBrowser();
  for (const office of ['studio', 'hq']) {
    const page = await openPage(browser, { viewport: VIEWPORT, preferences: PREFERENCES });
    page.setDefaultTimeout(300_000);
    await connectHeadset(page);
    await signInAs(page, app.origin, 'owner');
    await page.goto(`${app.origin}/sample/${office}`);
    await button(page, 'Enter VR').click();
    // The length is 0 until the entry exists, which counts as not yet.
    await page.waitForFunction(() => performance.getEntriesByName('velkari:xr-revealed').length);
    // These are half angles in radians, as a quaternion takes them: 0.7 turns the head by 1.4,
    // about 80 degrees, to the left around the upright axis, and -0.7 as far to the right.
    for (const [name, turn] of Object.entries({ ahead: 0, left: 0.7, right: -0.7 })) {
      await page.evaluate(async (half) => {
        headset.quaternion.set(0, Math.sin(half), 0, Math.cos(half));
        // Lets ten frames pass, so the picture shows the new direction and not the one before.
        for (let frame = 0; frame < 10; frame++) await new Promise(requestAnimationFrame);
      }, turn);
      await page.screenshot({ path: join(folder, `${office}-${name}.png`) });
    }
    await page.context().close();
  }
}
