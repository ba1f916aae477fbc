import { gzipSync } from 'node:zlib';
import type { Page } from 'playwright';

/** Notes every script that the page fetches from now on; the returned function tells of them. */
export function watchScripts(page: Page) {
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
