/*
 * Runs the whole application for a test: it builds the page, copies the sample company into a
 * temporary folder and starts the service there on a clock of its own. `close` undoes this in
 * order and hands its port to the next `startApp` through `freePorts`. `buildPage` replaces the
 * application's build when a test names its own script.
 */
import { mkdir, mkdtemp, realpath, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, relative } from 'node:path';
import { buildWeb, buildWithVite } from '#scripts/build-web.ts';
import { PROJECT_ROOT, PUBLIC_DIRECTORY, SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { skipNextCheckins } from '#service/areas/assistant/testing/skip-next-checkins.ts';
import { SAMPLE_COMPANY_ID } from '#service/sample/ids.ts';
import { startServer } from '#service/server.ts';
import { copySampleTo } from '#service/testing/finished-sample.ts';
import type { Strictness } from '#service/testing/strict/strict-border.ts';
import { serveStaticFiles } from '#service/web/static-files.ts';
import { SkippingClock } from './skipping-clock.ts';
import { borderFor, STRICTNESS } from './strict-answers.ts';

/** The next application takes the port over: pages then have its code already. */
const freePorts: number[] = [];

export type RunningApp = Awaited<ReturnType<typeof startApp>>;

interface AppOptions {
  page?: string;
  minify?: boolean;
  strictness?: Strictness | undefined;
}

/**
 * The built page and a local service with a fresh sample company, on a free port. With `page`,
 * that script (a path from the project's root) runs in place of the application.
 */
export async function startApp({ page, minify = false, ...options }: AppOptions = {}) {
  // A set `STRICTNESS` wins over what the caller asks for. With neither there is no border.
  const strictness = STRICTNESS ?? options.strictness;
  // The temporary directory can be a symbolic link, as on macOS. `buildPage` counts relative steps
  // up from this folder, which hold only for its real path.
  const folder = await realpath(await mkdtemp(join(tmpdir(), 'velkari-')));
  // A build named in the environment saves building the application again. `minify` counts only
  // for a page of the test's own.
  const built = page
    ? await buildPage(page, join(folder, 'page'), minify)
    : (process.env.VELKARI_BUILT_WEB ?? (await buildWeb()));
  await copySampleTo(folder);
  const clock = new SkippingClock();
  const border = strictness && (await borderFor(strictness));
  const start = (port: number) =>
    startServer({
      port,
      clock,
      dataDirectory: folder,
      samplePassword: SAMPLE_PASSWORD,
      border,
      serveWeb: serveStaticFiles({ built, publicFiles: PUBLIC_DIRECTORY }),
    });
  // Another process may have taken the port since it was freed. Only then does port 0 let the
  // system choose; other failures go to the caller.
  const server = await start(freePorts.pop() ?? 0).catch((failure) => {
    if (failure.code !== 'EADDRINUSE') throw failure;
    return start(0);
  });
  await skipNextCheckins(sampleCompanyOf(server));
  async function close() {
    await server.close();
    // Only after the server has closed, or the next application could be given a port still in
    // use.
    freePorts.push(Number(new URL(server.origin).port));
    await rm(folder, { recursive: true, force: true });
  }
  // `close` stands after the spread to replace the server's own, which would leave the folder
  // behind.
  return { ...server, built, clock, close, [Symbol.asyncDispose]: close };
}

export function sampleCompanyOf({ service }: Pick<RunningApp, 'service'>) {
  return { ...service, organizationId: SAMPLE_COMPANY_ID };
}

async function buildPage(script: string, root: string, minify: boolean): Promise<string> {
  await mkdir(root);
  await writeFile(
    join(root, 'index.html'),
    `<!doctype html><html lang="en"><meta charset="utf-8"><title>Velkari</title>
     <style>@layer reset, tokens, kit, page, areas, paper;</style>
     <body style="margin:0"><div id="root"></div>
     <script type="module" src="${relative(root, join(PROJECT_ROOT, script))}"></script>`,
  );
  // Inside the application's temporary folder, so `close` removes the build as well.
  const outDir = join(root, 'built');
  await buildWithVite({ root, publicDir: PUBLIC_DIRECTORY, build: { outDir, minify } });
  return outDir;
}
