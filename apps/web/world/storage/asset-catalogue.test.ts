/*
 * Runs a real asset registry, preloaded with one local pack, through the catalogue while `fetch`
 * is stubbed to answer from a table of paths. Each test calls one discovery method, then looks at
 * what the registry holds and which warning lines were logged. Index failures must reject, while a
 * bad manifest, a refused item or a silent service only leaves something out.
 */
import { expect, test, vi } from 'vitest';
import { logger } from '#core/kit/logger.ts';
import { AssetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import { anAsset, aPack } from '#rules/office/testing/fixtures.ts';
import { AssetCatalogue } from './asset-catalogue.ts';

const PUBLISHED = '/api/v1/product/content/catalogs/assets';

/**
 * Any path absent from `files` answers 404. The mocked logger keeps the message and drops the
 * error passed after it, so tests compare plain lines.
 */
function serving(files: Record<string, unknown>) {
  const warnings: string[] = [];
  vi.spyOn(logger, 'warn').mockImplementation((line) => warnings.push(line));
  vi.stubGlobal('fetch', async (path: string) =>
    path in files ? Response.json(files[path]) : new Response(null, { status: 404 }),
  );
  const registry = new AssetRegistry();
  registry.registerPack(aPack('local', [anAsset('kept'), anAsset('renewed')]));
  return { registry, warnings, catalogue: new AssetCatalogue(registry) };
}

test.each([
  [{}, 'Asset pack index unavailable'],
  [{ '/index': [1, 2] }, 'Asset pack index must be an array of manifest URLs'],
])('an unusable index stops the start (%#)', async (files, message) => {
  await expect(serving(files).catalogue.discover('/index')).rejects.toThrow(message);
});

test('a host that answers the index with a page of its own is told apart from a list', async () => {
  const { catalogue } = serving({});
  // Replaces the stub that `serving` installed. The page arrives with status 200, so it passes the
  // status check and fails only when parsed as JSON.
  vi.stubGlobal('fetch', async () => new Response('<!doctype html>'));
  await expect(catalogue.discover('/index')).rejects.toThrow('must be an array of manifest URLs');
});

test('a broken manifest is left out and the rest load', async () => {
  const { catalogue, registry, warnings } = serving({
    '/index': ['/missing', '/broken', '/good'],
    '/broken': {},
    '/good': aPack('good', [anAsset('new')]),
  });
  expect(await catalogue.discover('/index')).toEqual(['/missing', '/broken']);
  expect(warnings).toEqual(['Invalid asset pack: /missing', 'Invalid asset pack: /broken']);
  expect(registry.get('new')).toBeDefined();
});

test('published assets are merged into their packs, from this origin only', async () => {
  const item = (id: string, packId: string, file = '/a.glb', deprecated = false) => ({
    definition: anAsset(id, { packId }),
    file,
    deprecated,
  });
  // `null` and the three foreign addresses fail the item schema and vanish without a warning.
  // `kept` belongs to `local`, so `thief` cannot have it; `fresh` goes to `made-up`, which asked
  // first, so the later claim by `local` is refused.
  const items = [
    null,
    item('renewed', 'local', '/renewed.glb', true),
    item('kept', 'thief'),
    item('fresh', 'made-up'),
    item('fresh', 'local'),
    ...['//evil.test/a.glb', '/\\evil.test/a.glb', 'https://evil.test/a.glb'].map((file) =>
      item('foreign', 'local', file),
    ),
  ];
  const { catalogue, registry, warnings } = serving({ [PUBLISHED]: { items } });
  await catalogue.discoverPublished();
  expect(registry.getPacks()).toMatchObject([
    {
      id: 'local',
      version: '3.0.0',
      assets: [{ id: 'kept' }, { id: 'renewed', model: '/renewed.glb', tags: ['legacy'] }],
    },
    { id: 'made-up', version: '1.0.0', assets: [{ id: 'fresh' }] },
  ]);
  expect(warnings).toEqual([
    'Published asset ownership conflict: kept',
    'Published asset ownership conflict: fresh',
  ]);
});

test('a service that hangs is given up, and the local packs stay', async () => {
  const { catalogue, registry, warnings } = serving({});
  const deadline = new AbortController();
  vi.spyOn(AbortSignal, 'timeout').mockReturnValue(deadline.signal);
  vi.stubGlobal(
    'fetch',
    (_: string, { signal }: RequestInit) =>
      new Promise((_, reject) => signal?.addEventListener('abort', reject)),
  );
  // Not awaited yet, because the stubbed request settles only on abort. The call runs
  // synchronously as far as `fetch`, so the abort listener is attached before the next line fires
  // it.
  const discovery = catalogue.discoverPublished();
  deadline.abort();
  await discovery;
  expect([registry.size, warnings]).toEqual([
    2,
    ['Published assets unavailable; keeping local packs'],
  ]);
});
