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
