import type { Page } from 'playwright';

/** From the welcome's first step to its end, changing nothing. Members go on to an office, if any. */
export async function passWelcome(page: Page): Promise<void> {
  const steps = page.locator('.app-first-steps li');
  await steps.first().waitFor();
  for (const step of await steps.all()) {
    await step.and(page.locator('[aria-current]')).waitFor();
    await page.getByRole('button', { name: /^(Next|Skip|Finish)$/ }).click();
  }
}

/** Rana Aziz signs Tigris up, whose address is "tigris", and comes to its home. */
export async function signUpTigris(page: Page, url: (path: string) => string): Promise<void> {
  await page.goto(url('/sign-up'));
  await page.getByLabel('Your name').fill('Rana Aziz');
  await page.getByLabel('Work email').fill('rana@tigris.example');
  await page.getByLabel(/^Password/).fill('a long password');
  await page.getByLabel('Company name').fill('Tigris');
  await page.getByRole('button', { name: 'Create company' }).click();
  await passWelcome(page);
  await page.locator('.app-shell').waitFor();
}
