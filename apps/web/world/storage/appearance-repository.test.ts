/*
 * Checks that saving refuses a look with an unknown part, and that loading falls back to the
 * business preset when the stored value is unusable.
 */
import { expect, test } from 'vitest';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { characterRegistry } from '#world/avatar/registry.ts';
import { AppearanceRepository } from './appearance-repository.ts';
import { MemoryStore } from './testing/memory-store.ts';

const business = toCharacterRecipe({ presetId: 'business' });
const withLostPart = { ...business, parts: { ...business.parts, hair: 'lost' } };

test('a look is kept, and one with an unknown part does not replace it', async () => {
  const looks = new AppearanceRepository(new MemoryStore());
  // Differs from the business fallback, so getting it back proves that it came from the store.
  const broad = characterRegistry.withBodyType(business, 'broad');
  await looks.save(broad);
  await expect(looks.save(withLostPart)).rejects.toThrow('Unknown character part: lost');
  expect(await looks.load()).toEqual(broad);
});

test.each([undefined, 'junk', withLostPart])(
  'an unusable stored look gives the business preset (%#)',
  async (stored) => {
    const store = new MemoryStore();
    // Written past the repository, whose save would reject the lost part; loading therefore has to
    // check for itself.
    await store.write({ 'kari:appearance:v1': stored });
    expect(await new AppearanceRepository(store).load()).toEqual(business);
  },
);
