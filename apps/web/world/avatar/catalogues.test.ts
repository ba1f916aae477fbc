/*
 * Checks how the wardrobe, the complete outfit and the presets are loaded, and what stands in when
 * a service fails. A stubbed `fetch` replies from `answers` and notes every path in `asked`, so a
 * test sets up replies first and can then count the requests. The loaders remember their results
 * at module level, which is why the tests import them dynamically, after the module registry has
 * been reset.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { toCharacterRecipe } from './conversions.ts';

const RELEASE = '/api/v1/product/content/catalogs/avatars';
const STATIC_INDEX = '/characters/velkari-v1/wardrobe/index.json';
const PRESETS = '/api/v1/product/content/character-presets';

/**
 * JSON replies by path. A path that is not in here is answered with 503, so an empty object means
 * that every service is down.
 */
let answers: Record<string, unknown>;
let asked: string[];

// Both lists are kept for the life of the page, so every test gets the modules anew.
beforeEach(() => {
  vi.resetModules();
  answers = {};
  asked = [];
  vi.stubGlobal('fetch', async (path: string) => {
    asked.push(path);
    return path in answers ? Response.json(answers[path]) : new Response(null, { status: 503 });
  });
});

describe('the wardrobe catalogue', () => {
  const definition = { id: 'top-polo', slot: 'top', file: '/polo.glb', tintable: true };

  test('is the released items of this rig, loaded once', async () => {
    // Only the first item survives: the second is for another rig and the third has no file. A
    // deprecated item stays in the catalogue, with the flag moved onto its definition.
    const items = [
      { rigId: 'velkari-v1', deprecated: true, definition },
      { rigId: 'other', definition },
      { rigId: 'velkari-v1', definition: { id: 'no-file', slot: 'top' } },
    ];
    answers[RELEASE] = { version: 7, items };
    const { loadWardrobeCatalog } = await import('./wardrobe.ts');
    // Both calls start before either has an answer, so the single entry in `asked` shows that they
    // share one request.
    const [catalogue] = await Promise.all([loadWardrobeCatalog(), loadWardrobeCatalog()]);
    expect(catalogue).toEqual({
      pack: 'release:7',
      rigId: 'velkari-v1',
      bones: 53,
      items: [{ ...definition, deprecated: true }],
    });
    expect(asked).toEqual([RELEASE]);
  });

  test('falls back to the static index, and starts over when that fails too', async () => {
    const { loadWardrobeCatalog } = await import('./wardrobe.ts');
    await expect(loadWardrobeCatalog()).rejects.toThrow(`${STATIC_INDEX}: 503`);
    // The same module is used after its failure, so this also proves that a failed load is not
    // remembered. The release has nothing for this rig, which counts as no catalogue and leads on
    // to the static index.
    answers[RELEASE] = { version: 1, items: [{ rigId: 'other', definition }] };
    answers[STATIC_INDEX] = { pack: 'static', items: [] };
    expect((await loadWardrobeCatalog()).pack).toBe('static');
  });
});

describe('the complete outfit', () => {
  const outfit = (id: string, more = {}) => ({
    id,
    slot: 'outfit',
    kind: 'complete-avatar',
    ...more,
  });
  // The deprecated default comes first on purpose: taking simply the first default would give
  // `old`.
  const items = [
    outfit('old', { isDefault: true, deprecated: true }),
    outfit('usual', { isDefault: true }),
  ];

  // An absent `outfitId` lets `business` have the usual outfit, while null declines it.
  // `developer` gets none by default, but an outfit chosen by id is found even when deprecated.
  test.each([
    [{ presetId: 'business' }, 'usual'],
    [{ presetId: 'business', outfitId: null }, undefined],
    [{ presetId: 'developer' }, undefined],
    [{ presetId: 'developer', outfitId: 'old' }, 'old'],
  ] as const)('of %j is %s', async (appearance, id) => {
    answers[STATIC_INDEX] = { items };
    const { findOutfit } = await import('./outfit-choice.ts');
    expect((await findOutfit(toCharacterRecipe(appearance)))?.id).toBe(id);
  });

  test('is missed without a catalogue only by whoever chose one', async () => {
    const { findOutfit } = await import('./outfit-choice.ts');
    const chosen = toCharacterRecipe({ presetId: 'business', outfitId: 'gone' });
    expect(await findOutfit(toCharacterRecipe({ presetId: 'business' }))).toBeUndefined();
    await expect(findOutfit(chosen)).rejects.toThrow('503');
    answers[STATIC_INDEX] = { items };
    // The catalogue loads now but lacks `gone`, so the error changes from the failed request to
    // the missing outfit.
    await expect(findOutfit(chosen)).rejects.toThrow('Selected complete outfit is unavailable');
  });
});

describe('the presets', () => {
  const preset = (key: string, presetId: string) => ({
    key,
    name: key,
    nameAr: key,
    appearance: { presetId },
  });

  test('are the built-in looks while the service fails, then its valid ones', async () => {
    const { fetchCharacterPresets } = await import('./presets.ts');
    expect(await fetchCharacterPresets()).toHaveLength(14);
    // `pirate` is no known preset, so that entry is dropped and the other one kept. Its thumbnail
    // is filled in, as the reply has none.
    answers[PRESETS] = { items: [preset('gulf', 'gulf'), preset('broken', 'pirate')] };
    expect(await fetchCharacterPresets()).toMatchObject([
      { key: 'gulf', thumbnail: '/characters/velkari-v1/thumbnails/look/gulf.webp' },
    ]);
  });

  test('are not asked for again after an answer without a valid one', async () => {
    answers[PRESETS] = { items: [preset('broken', 'pirate')] };
    const { fetchCharacterPresets } = await import('./presets.ts');
    await fetchCharacterPresets();
    // A reply with nothing valid still counts as an answer: the 14 built-in looks are used and no
    // second request goes out, unlike after a failure.
    expect(await fetchCharacterPresets()).toHaveLength(14);
    expect(asked).toEqual([PRESETS]);
  });
});
