/*
 * Times entering an office twice, each time in a newly launched browser against one shared app, so
 * that nothing cached by the first entry helps the second. The timing itself is left to
 * `timeFirstStep`; what it returns becomes one figure for the total and one per step.
 */
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';
import { timeFirstStep } from '#tests/support/figures/first-step.ts';
import { MODEST } from '#tests/support/in-office.ts';
import { signInAs } from '#tests/support/sign-in.ts';

/** From the click on the dashboard to walking, in a browser that has never shown an office. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp();
  async function enter(name: string, opener: string): Promise<Figure[]> {
    await using browser = await launchBrowser();
    const viewport = { width: 640, height: 400 };
    const page = await openPage(browser, { viewport, preferences: MODEST });
    page.setDefaultTimeout(300_000);
    await signInAs(page, app.origin, 'employee');
    await page.goto(`${app.origin}/app/sample`);
    const { totalMs, steps } = await timeFirstStep(page, opener);
    return [
      { name, value: totalMs, unit: 'ms' },
      ...steps.map(({ step, ms }) => ({ name: `${name}.${step}`, value: ms, unit: 'ms' })),
    ];
  }

  // The two entries run one after the other, so they never compete for the processor. The
  // selectors decide which office is opened; the second takes the button of a list item that
  // follows another.
  return [
    ...(await enter('office.enter', '.ws-enter:enabled')),
    ...(await enter('office.enter.small', '.ws-worlds li + li button')),
  ];
}
