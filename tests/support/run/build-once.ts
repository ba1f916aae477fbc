import { buildWeb } from '#scripts/build-web.ts';

/** Journeys run side by side; building first keeps them from building over each other. */
export async function setup(): Promise<void> {
  process.env.VELKARI_BUILT_WEB = await buildWeb();
}
