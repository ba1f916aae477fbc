import { expect, test } from 'vitest';
import { toCharacterRecipe } from '#world/avatar/conversions.ts';
import { effectiveWardrobe, lookPresetAppearance } from '#world/avatar/looks.ts';
import { figureOf } from '#world/avatar/outfit-choice.ts';
import { wearHair } from './look-changes.ts';

test.each([
  ['business-woman', 'feminine'],
  ['business', 'masculine'],
])('%s stays %s and dressed alike after trying a bob and then curls', (lookId, figure) => {
  const before = lookPresetAppearance(lookId);
  const after = wearHair({ hair: 'curls' })(wearHair({ hair: 'bob' })(before));
  expect(figureOf(toCharacterRecipe(after))).toBe(figure);
  expect(effectiveWardrobe(after)).toEqual(effectiveWardrobe(before));
});
