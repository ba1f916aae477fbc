import type { Page } from 'playwright';

/**
 * The service does the next thing that is asked of it there, and the page never hears of it. What a
 * page reads passes: nobody knows when it looks for news.
 */
export async function loseNextAnswer(page: Page, address: string): Promise<void> {
  let isLost = false;
  await page.route(address, async (route) => {
    if (isLost || route.request().method() === 'GET') return route.fallback();
    isLost = true;
    await route.fetch();
    await route.abort();
  });
}
