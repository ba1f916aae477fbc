import { existsSync, readFileSync } from 'node:fs';
import { cp, readdir, writeFile } from 'node:fs/promises';
import { join, relative } from 'node:path';
import type { BuildTarget } from '#desktop/main/build-target.ts';
import { PRODUCT_NAME } from '#desktop/main/platform.ts';
import { formerFilesIn } from './put-in-place.ts';
import { PROJECT_ROOT, PUBLIC_DIRECTORY } from './settings.ts';

const DESKTOP_ROOT = join(PROJECT_ROOT, 'apps/desktop');
export const ELECTRON_PACKAGE = join(PROJECT_ROOT, 'node_modules/electron');

export const PROJECT: { name: string; version: string; description: string } = JSON.parse(
  readFileSync(join(PROJECT_ROOT, 'package.json'), 'utf8'),
);

/** The large public content: fetched from the service when it is needed, and cached. */
const NOT_SHIPPED = ['assets', 'characters', 'worlds', 'textures'];

/** The build that talks to a local service, and trusts the key of that service's update feed. */
export async function localTarget(origin: string): Promise<BuildTarget> {
  const updateFeed = `${origin}/local/desktop/updates/`;
  const key = await fetch(`${updateFeed}public-key.pem`);
  if (!key.ok) throw new Error(`${origin} is not a local Velkari service.`);
  return {
    kind: 'test',
    remote: origin,
    publicContent: origin,
    connect: [],
    updateFeed,
    updatePublicKey: await key.text(),
  };
}

/** Lays out what both runtimes need: the page with its small public files, and the icons. */
export async function stageFiles(builtWeb: string, directory: string): Promise<void> {
  const former = await formerFilesIn(builtWeb);
  const filter = (file: string) => !(relative(builtWeb, file) in former);
  const copy = (from: string, to: string) =>
    cp(from, join(directory, to), { recursive: true, filter });
  await copy(join(DESKTOP_ROOT, 'resources'), 'resources');
  await copy(builtWeb, 'renderer');
  for (const name of await readdir(PUBLIC_DIRECTORY)) {
    if (!NOT_SHIPPED.includes(name)) await copy(join(PUBLIC_DIRECTORY, name), `renderer/${name}`);
  }
}

/** Makes staged files an Electron application, which needs no `node_modules` beside it. */
export async function bundleForElectron(target: BuildTarget, directory: string): Promise<void> {
  const { build } = await import('vite');
  // One at a time: a sandboxed preload script cannot load a shared piece.
  for (const name of ['main', 'preload']) {
    await build({
      configFile: false,
      root: PROJECT_ROOT,
      publicDir: false,
      logLevel: 'warn',
      define: { __VELKARI_TARGET__: JSON.stringify(target) },
      ssr: { noExternal: true, external: ['electron'] },
      build: {
        ssr: join(DESKTOP_ROOT, `runtime/electron/${name}.ts`),
        outDir: directory,
        emptyOutDir: false,
        rolldownOptions: { output: { format: 'cjs', entryFileNames: `${name}.cjs` } },
      },
    });
  }
  const { name, version, description } = PROJECT;
  const identity = { name, productName: PRODUCT_NAME, author: PRODUCT_NAME, version, description };
  await writeFile(
    join(directory, 'package.json'),
    JSON.stringify({ ...identity, main: 'main.cjs' }),
  );
  // Unpackaged, the updater reads from here what the builder writes into a package.
  await writeFile(join(directory, 'dev-app-update.yml'), `updaterCacheDirName: ${name}-updater\n`);
}

/** The path of Electron's binary, if it has been downloaded. Never starts the download. */
export function findElectron(): string | undefined {
  const note = join(ELECTRON_PACKAGE, 'path.txt');
  return existsSync(note) ? join(ELECTRON_PACKAGE, 'dist', readFileSync(note, 'utf8')) : undefined;
}
