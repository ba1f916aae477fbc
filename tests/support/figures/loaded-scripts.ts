import { gzipSync } from 'node:zlib';
import type { Page } from 'playwright';

/** A page that was used before has much at hand. One whose requests are routed has no cache. */
export const loadAllAnew = (page: Page) => page.route('**', (route) => route.fallback());

/** Notes every script that the page loads from now on; the returned function tells of them. */
export async function watchScripts(page: Page) {
  await loadAllAnew(page);
  const bodies: Promise<Buffer>[] = [];
  page.on('response', (response) => {
    if (new URL(response.url()).pathname.endsWith('.js')) bodies.push(response.body());
  });
  return async () => {
    const scripts = await Promise.all(bodies);
    const bytes = scripts.reduce((sum, script) => sum + gzipSync(script).length, 0);
    return { text: scripts.join('\n'), compressedKB: bytes / 1000 };
  };
}
