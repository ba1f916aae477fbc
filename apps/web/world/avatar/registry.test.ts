/*
 * Exercises the registry on its own instance, filled anew with the built-in pack before each test,
 * so that packs registered in one test are unknown in the next. Small made-up packs with a vest
 * and a cape show what is refused, replaced or swapped. Discovery runs against a stubbed `fetch`
 * that serves a few files from memory.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { LEGACY_CHARACTER_PACK } from '#rules/avatar/legacy-pack.ts';
import { CharacterRegistry } from './registry.ts';

let registry: CharacterRegistry;

beforeEach(() => {
  registry = new CharacterRegistry();
  registry.registerPack(LEGACY_CHARACTER_PACK);
});

/**
 * Fits slim bodies only, which the tests of body types build on. It names no `recipe`; the schema
 * fills in "model".
 */
const part = (id: string) => ({
  id,
  name: id,
  slot: 'top',
  rigId: 'kari_humanoid_v1',
  bodyTypes: ['slim'],
  layer: 1,
});
const pack = (id: string, parts: unknown[]) => ({ id, version: '1', parts, presets: [] });

/**
 * Swaps only the top of a valid recipe, so a refusal can come only from the top or the body type.
 */
function wearing(top: string, bodyType = 'standard') {
  const recipe = registry.preset('business');
  return { ...recipe, bodyType, parts: { ...recipe.parts, top } };
}

test('every built-in preset is a valid recipe, and is handed out as a copy', () => {
  for (const { appearance } of registry.getPresets()) registry.validate(appearance);
  // The unknown id falls back to the first preset. Changing the height of that copy must not show
  // in the next one, which still says 0.5.
  registry.preset('nobody').body.height = 1;
  expect(registry.preset('nobody')).toMatchObject({ presetId: 'business', body: { height: 0.5 } });
});

// A good vest comes first in each row, so it would be found afterwards if parts were stored before
// all of them were checked.
test.each([
  [[part('vest'), part('vest')], 'Duplicate character part: vest'],
  [[part('vest'), part('top-shirt')], 'Character part is owned by another pack: top-shirt'],
  [[part('vest'), { ...part('cape'), layer: 1.5 }], 'layer'],
])('a refused pack registers nothing (%#)', (parts, message) => {
  expect(() => registry.registerPack(pack('extra', parts))).toThrow(message);
  expect(registry.get('vest')).toBeUndefined();
});

test('a pack can come again without doubling or losing parts', () => {
  registry.registerPack(pack('extra', [part('vest'), part('cape')]));
  registry.registerPack(pack('extra', [{ ...part('vest'), name: 'Waistcoat' }]));
  // The second version leaves out the cape, which stays. The vest is replaced in its old place, so
  // it still comes before the cape.
  expect(registry.options('top').slice(-2)).toMatchObject([
    { name: 'Waistcoat', recipe: 'model' },
    { id: 'cape' },
  ]);
});

// The three reasons in turn: an id nobody registered, a part of another slot, and a part that does
// not fit the standard body.
test.each([
  ['nothing', 'Unknown character part: nothing'],
  ['shoes-formal', 'Incompatible clothing: shoes-formal'],
  ['vest', 'Incompatible clothing: vest'],
])('a recipe with the top %s is refused', (top, message) => {
  registry.registerPack(pack('extra', [part('vest')]));
  expect(() => registry.validate(wearing(top))).toThrow(message);
});

test('another body type swaps only the parts that no longer fit', () => {
  registry.registerPack(pack('extra', [part('vest')]));
  // The vest is slim only and gives way to the first top that fits; the blazer fits the broad body
  // and stays.
  const broad = registry.withBodyType(registry.validate(wearing('vest', 'slim')), 'broad');
  expect(broad.parts).toMatchObject({ top: 'top-shirt', outerwear: 'outerwear-blazer' });
});

// In turn: a missing index, a page that is not JSON, JSON of the wrong shape, and a second pack
// that is missing after the first was registered.
test.each([
  { index: undefined, message: 'Character pack index unavailable', hasVest: false },
  { index: '<!doctype html>', message: 'Invalid character pack index', hasVest: false },
  { index: '[1]', message: 'Invalid character pack index', hasVest: false },
  { index: '["/a.json", "/b.json"]', message: 'Character pack failed: /b.json', hasVest: true },
])('discovery with the index $index fails', async ({ index, message, hasVest }) => {
  const files: Record<string, string | undefined> = {
    '/characters/index.json': index,
    '/a.json': JSON.stringify(pack('a', [part('vest')])),
  };
  // Paths without content answer 404, which stands for both the missing index and the missing
  // pack.
  vi.stubGlobal(
    'fetch',
    async (path: string) => new Response(files[path], { status: files[path] ? 200 : 404 }),
  );
  await expect(registry.discover()).rejects.toThrow(message);
  expect(registry.get('vest') !== undefined).toBe(hasVest);
});
