/*
 * Has a test page animate a crowd of one hundred twice, first assembled and then bare, and reports
 * script time, draw calls, triangles and assembly time, each with the bare crowd as its baseline.
 */
import { startApp } from '#tests/support/app.ts';
import { launchBrowser, openPage } from '#tests/support/browser.ts';
import type { Figure } from '#tests/support/figures/figure.ts';

/** A hundred dressed people walking, all in view. */
export async function measure(): Promise<Figure[]> {
  await using app = await startApp({ page: 'tests/pages/avatar-crowd.ts' });
  await using browser = await launchBrowser();
  const page = await openPage(browser);
  await page.goto(app.origin);
  // `measureCrowd` is a global that the page's script defines, so calling it earlier would fail.
  await page.waitForFunction(() => 'measureCrowd' in globalThis);
  const ours = await page.evaluate(() => measureCrowd('assembled', 100, 80));
  // Fewer frames: drawn in software, each of these takes seconds.
  const bare = await page.evaluate(() => measureCrowd('bare', 100, 8));
  // The 100 in a name is the size of the crowd and has to follow the second argument above.
  return [
    { name: 'people.frame.100', value: ours.scriptMs, unit: 'ms', baseline: bare.scriptMs },
    { name: 'people.draws.100', value: ours.drawCalls, unit: 'calls', baseline: bare.drawCalls },
    {
      name: 'people.triangles.100',
      value: ours.triangles,
      unit: 'triangles',
      baseline: bare.triangles,
    },
    { name: 'people.assemble', value: ours.assemblyMs, unit: 'ms', baseline: bare.assemblyMs },
  ];
}
