/*
 * Photographs the first steps of a newcomer, from trying an office out to claiming it and setting
 * up a team, and then the welcome. Both walks share one page and get a wrapped shoot, which holds
 * each picture back until the images in sight are decoded.
 */
import type { Page } from 'playwright';
import { drawScreens, type Shoot } from '#tests/support/screens.ts';

export function draw(folder: string): Promise<void> {
  return drawScreens(folder, '/start', async (page, shoot) => {
    const shootLoaded: Shoot = async (screen) => {
      await page.evaluate(() => {
        // Images further down are left out, as a lazy one may not load before it is scrolled to,
        // and decode would wait for it. A broken image in sight makes decode fail and stops the
        // run.
        const inSight = [...document.images].filter((image) => image.y < innerHeight);
        return Promise.all(inSight.map((image) => image.decode()));
      });
      await shoot(screen);
    };
    await tryOut(page, shootLoaded);
    await welcome(page, shootLoaded);
  });
}

const goOn = (page: Page) => page.locator('.vk-btn-primary').last().click();
const visit = (page: Page, path: string) => page.goto(new URL(path, page.url()).href);
/**
 * Steps count from one here, unlike with nth.
 */
const reach = (page: Page, step: number) =>
  page.locator(`.app-first-steps li:nth-child(${step})[aria-current]`).waitFor();

async function tryOut(page: Page, shoot: Shoot) {
  await page.getByRole('textbox').fill('Rana');
  await shoot('name');
  await goOn(page);
  // Without this wait the next press could still hit the button of the step being left.
  await reach(page, 2);
  await goOn(page);
  await page.locator('.app-device-states').waitFor();
  await shoot('devices');
  await goOn(page);
  await page.getByRole('combobox').nth(2).selectOption('11-25');
  await shoot('questions');
  await goOn(page);
  await page.locator('.is-accent').first().waitFor();
  await shoot('offices');
  await visit(page, '/claim');
  await page.locator('form').waitFor();
  await shoot('claim');
  await visit(page, '/app/sample/team-setup');
  await page.locator('form').waitFor();
  await shoot('team');
}

async function welcome(page: Page, shoot: Shoot) {
  await visit(page, '/app/sample/welcome');
  await goOn(page);
  await reach(page, 2);
  await shoot('welcome-character');
  await goOn(page);
  await reach(page, 3);
  await goOn(page);
  await page.getByRole('radiogroup').waitFor();
  await shoot('welcome-office');
}
