import type { Route } from 'playwright';

/** For `page.route`: the service does what was asked, and the page never hears of it. */
export async function loseAnswer(route: Route): Promise<void> {
  await route.fetch();
  await route.abort();
}
