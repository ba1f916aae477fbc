import { createHash } from 'node:crypto';
import { readdir, readFile, rm, stat, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { InlineConfig } from 'vite';
import { putInPlace } from './put-in-place.ts';
import { DATA_DIRECTORY, PROJECT_ROOT, WEB_ROOT } from './settings.ts';

export const VITE_CONFIG = join(PROJECT_ROOT, 'vite.config.ts');

/** Builds the web application unless the last build is still current; gives its folder. */
export async function buildWeb(): Promise<string> {
  const folder = join(DATA_DIRECTORY, 'web');
  const stamp = join(folder, '.built-from');
  const sources = await fingerprintSources();
  if ((await readFile(stamp, 'utf8').catch(() => '')) !== sources) {
    // Whatever stops this build, the folder may hold some of it.
    await rm(stamp, { force: true });
    await buildInto(folder);
    await writeFile(stamp, sources);
  }
  return folder;
}

/** People may have the former build open, also while this one is made. */
export async function buildInto(
  folder: string,
  options: InlineConfig['build'] = {},
): Promise<void> {
  const outDir = join(folder, '.next');
  try {
    await buildWithVite({ build: { ...options, outDir } });
    await putInPlace(outDir, folder);
  } finally {
    await rm(outDir, { recursive: true, force: true });
  }
}

export async function buildWithVite(overrides: InlineConfig): Promise<void> {
  const { build } = await import('vite');
  // Vite follows NODE_ENV, which test runners set: tests must see the bundle that people get.
  const { NODE_ENV = '' } = process.env;
  process.env.NODE_ENV = 'production';
  try {
    await build({ configFile: VITE_CONFIG, logLevel: 'warn', ...overrides });
  } finally {
    process.env.NODE_ENV = NODE_ENV;
  }
}

async function fingerprintSources(): Promise<string> {
  const files = [
    VITE_CONFIG,
    join(PROJECT_ROOT, 'package-lock.json'),
    ...(await filesBelow(join(PROJECT_ROOT, 'packages'))),
    // With the public files, whose fingerprints are built in.
    ...(await filesBelow(WEB_ROOT)),
  ];
  const marks = await Promise.all(
    files.sort().map(async (file) => `${file} ${(await stat(file)).mtimeMs}`),
  );
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_'));
  return createHash('sha256')
    .update([...marks, ...settings.sort()].join('\n'))
    .digest('hex')
    .slice(0, 16);
}

async function filesBelow(folder: string): Promise<string[]> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  return entries.filter((entry) => entry.isFile()).map((file) => join(file.parentPath, file.name));
}
