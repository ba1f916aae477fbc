import { readdir } from 'node:fs/promises';
import { extname, join, relative, sep } from 'node:path';
import { expect, test } from 'vitest';
import { folderWith, startShell } from '#desktop/testing/test-shell.ts';
import { stageFiles } from './build-desktop.ts';
import { PUBLIC_DIRECTORY } from './settings.ts';

test('every public file reaches the desktop page: shipped, or fetched from the service', async () => {
  const folder = folderWith();
  await stageFiles(folderWith(), folder);
  // The cache believes a model only with this beginning.
  const shell = await startShell({ folder, network: () => new Response('glTF') });
  const entries = await readdir(PUBLIC_DIRECTORY, { recursive: true, withFileTypes: true });
  // Only a browser installs from a manifest, and its long ending reads as a route.
  const files = entries.filter((entry) => entry.isFile() && !entry.name.endsWith('.webmanifest'));
  // Folder and ending decide the road, so one file of each kind stands for the others.
  const kinds = new Map(files.map((file) => [file.parentPath + extname(file.name), file]));
  const paths = [...kinds.values()]
    .map(({ parentPath, name }) => relative(PUBLIC_DIRECTORY, join(parentPath, name)))
    .map((file) => `/${file.replaceAll(sep, '/')}`);

  const roads = new Map<string, string>();
  for (const path of paths) {
    const { ok, headers } = await shell.fetch(path);
    const road = headers.has('x-velkari-cache') ? 'fetched' : 'shipped';
    roads.set(path, ok ? road : 'missing');
  }
  expect(paths.filter((path) => roads.get(path) === 'missing')).toEqual([]);
  expect(roads.get('/assets/packs/index.json')).toBe('fetched');
  // The start screen needs them without a network.
  const forStart = paths.filter((path) => /^\/(brand|fonts)\//.test(path));
  expect(new Set(forStart.map((path) => roads.get(path)))).toEqual(new Set(['shipped']));
});
