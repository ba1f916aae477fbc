/*
 * Builds the character pack for the procedural figure from compact tables. PART_ROWS is flattened
 * into parts whose ids join slot and shape, and each preset is the PLAIN recipe with a few changes
 * laid over it. Presets point to parts by those ids, so the tables and the presets have to be
 * changed together. The preset ids match BASE_LOOK_IDS. All of it is computed once, when the
 * module loads, and exported as one constant.
 */
import {
  BODY_TYPES,
  type CharacterPack,
  type CharacterPart,
  type CharacterRecipe,
  type PackPreset,
  type PartSlot,
} from '#rules/avatar/recipe.ts';

/** The shape that the procedural figure draws for the part, and the part's two names. */
type PartRow = readonly [recipe: string, name: string, nameAr: string];

/**
 * Shared by every slot that may stay empty. The slot prefix keeps the ids apart, as in 'hair-none'
 * and 'headwear-none'. The word 'none' is also tested below when hidden regions are set.
 */
const NONE: PartRow = ['none', 'None', 'بدون'];

/** In drawing order, from the skin outwards. */
const PART_ROWS: ReadonlyArray<readonly [PartSlot, readonly PartRow[]]> = [
  [
    'hair',
    [
      ['short', 'Short', 'قصير'],
      ['bob', 'Bob', 'كاريه'],
      ['long', 'Long', 'طويل'],
      ['curly', 'Curly', 'مجعّد'],
      NONE,
    ],
  ],
  ['facialHair', [NONE, ['beard', 'Beard', 'لحية'], ['mustache', 'Moustache', 'شارب']]],
  ['eyebrows', [['natural', 'Natural', 'طبيعية']]],
  [
    'top',
    [
      ['shirt', 'Shirt', 'قميص'],
      ['hoodie', 'Hoodie', 'هودي'],
      ['thobe', 'Thobe', 'ثوب'],
      ['abaya', 'Abaya', 'عباية'],
    ],
  ],
  ['bottom', [['trousers', 'Trousers', 'بنطلون']]],
  ['outerwear', [NONE, ['blazer', 'Blazer', 'سترة رسمية']]],
  [
    'shoes',
    [
      ['formal', 'Formal shoes', 'حذاء رسمي'],
      ['sneakers', 'Sneakers', 'حذاء رياضي'],
      ['sandals', 'Sandals', 'صندل'],
    ],
  ],
  ['headwear', [NONE, ['ghutra', 'Ghutra', 'غترة'], ['hijab', 'Hijab', 'حجاب']]],
  ['accessory', [NONE, ['glasses', 'Glasses', 'نظارة'], ['headphones', 'Headphones', 'سماعات']]],
];

/**
 * The layer is the index of the slot's row, so all parts of a slot share one: hair is 0, top 3,
 * headwear 7 and accessory 8. Moving a row changes the layers of the rows it passes. The shirt
 * becomes 'top-shirt', the id that recipes use, so changing a shape's name also changes its id. A
 * ghutra or hijab hides the hair, while 'headwear-none' hides nothing and leaves it visible.
 */
const parts = PART_ROWS.flatMap(([slot, rows], layer) =>
  rows.map(
    ([recipe, name, nameAr]): CharacterPart => ({
      id: `${slot}-${recipe}`,
      name,
      nameAr,
      slot,
      rigId: 'kari_humanoid_v1',
      bodyTypes: [...BODY_TYPES],
      layer,
      hideRegions: slot === 'headwear' && recipe !== 'none' ? ['hair'] : [],
      offset: [0, 0, 0],
      recipe,
      tags: [],
      colors: [],
    }),
  ),
);

/**
 * The base of every preset, with each proportion at the middle of its 0 to 1 range. It has an
 * accessory colour although no accessory is worn, so a preset can add glasses without naming one.
 * Outerwear and headwear have no colour here; the presets that add such a piece bring their own.
 */
const PLAIN: CharacterRecipe = {
  schemaVersion: '1.0.0',
  rigId: 'kari_humanoid_v1',
  bodyType: 'standard',
  skinColor: '#d9a583',
  hairColor: '#3a2618',
  eyeColor: '#6b4226',
  body: { height: 0.5, build: 0.5, shoulders: 0.5, torso: 0.5, arms: 0.5, legs: 0.5 },
  face: {
    headWidth: 0.5,
    jaw: 0.5,
    chin: 0.5,
    cheeks: 0.5,
    eyeSize: 0.5,
    eyeSpacing: 0.5,
    nose: 0.5,
  },
  parts: {
    hair: 'hair-short',
    facialHair: 'facialHair-none',
    eyebrows: 'eyebrows-natural',
    top: 'top-shirt',
    bottom: 'bottom-trousers',
    outerwear: 'outerwear-none',
    shoes: 'shoes-formal',
    headwear: 'headwear-none',
    accessory: 'accessory-none',
  },
  colors: { top: '#ece9e2', bottom: '#2b3140', shoes: '#3d2a20', accessory: '#26282c' },
};

/**
 * Parts may be given one at a time because preset() merges them. A changed `body` or `face` has to
 * be complete, since it replaces the one in PLAIN as a whole.
 */
type Changes = Partial<Omit<CharacterRecipe, 'parts'>> & {
  parts?: Partial<CharacterRecipe['parts']>;
};

/**
 * Lays the changes over PLAIN. For 'business' one part is given, the blazer, and the other eight
 * come from PLAIN; its colours gain outerwear and keep the top at '#ece9e2'.
 */
function preset(id: string, name: string, nameAr: string, changes: Changes): PackPreset {
  // The order matters. Spreading `changes` first replaces `parts` and `colors` with the partial
  // ones, and the two merges after it restore the missing entries. The id comes last, so it wins
  // over a presetId in the changes.
  const appearance = {
    ...PLAIN,
    ...changes,
    parts: { ...PLAIN.parts, ...changes.parts },
    colors: { ...PLAIN.colors, ...changes.colors },
    presetId: id,
  };
  return { id, name, nameAr, appearance };
}

/** The rigged avatar of a look also takes its hair and eye colour from the look's preset here. */
const presets = [
  preset('business', 'Business', 'رسمي', {
    parts: { outerwear: 'outerwear-blazer' },
    colors: { outerwear: '#2c4168' },
  }),
  preset('developer', 'Developer', 'مطوّر', {
    skinColor: '#eec9b4',
    hairColor: '#6b4423',
    eyeColor: '#4d7a96',
    parts: { top: 'top-hoodie', shoes: 'shoes-sneakers', accessory: 'accessory-headphones' },
    colors: { top: '#3b7a94', bottom: '#3f5878', shoes: '#e8e6e1' },
  }),
  preset('executive', 'Executive', 'تنفيذي', {
    bodyType: 'broad',
    hairColor: '#8a8a8a',
    parts: { outerwear: 'outerwear-blazer', accessory: 'accessory-glasses' },
    colors: { outerwear: '#3c4048' },
  }),
  preset('reception', 'Reception', 'استقبال', {
    bodyType: 'slim',
    skinColor: '#eec9b4',
    hairColor: '#7a4324',
    eyeColor: '#55784f',
    parts: { hair: 'hair-bob' },
    colors: { top: '#2f8577' },
  }),
  preset('gulf', 'Gulf man', 'خليجي', {
    skinColor: '#b98465',
    hairColor: '#241a15',
    parts: {
      facialHair: 'facialHair-beard',
      top: 'top-thobe',
      shoes: 'shoes-sandals',
      headwear: 'headwear-ghutra',
    },
    colors: { top: '#f1efe9', headwear: '#f6f4ef' },
  }),
  preset('gulf-abaya', 'Abaya', 'عباية', {
    bodyType: 'slim',
    hairColor: '#241a15',
    parts: {
      hair: 'hair-none',
      top: 'top-abaya',
      shoes: 'shoes-sandals',
      headwear: 'headwear-hijab',
    },
    colors: { top: '#26232b', headwear: '#c2a08e' },
  }),
  preset('iraqi', 'Iraqi formal', 'عراقي رسمي', {
    skinColor: '#b98465',
    hairColor: '#241a15',
    parts: { facialHair: 'facialHair-mustache' },
  }),
  preset('cafe', 'Café', 'كافيه', {
    hairColor: '#2e1f17',
    parts: { hair: 'hair-curly', shoes: 'shoes-sneakers' },
    colors: { top: '#b9713f', bottom: '#3f5878', shoes: '#e8e6e1' },
  }),
  preset('casual', 'Casual', 'كاجوال', {
    skinColor: '#eec9b4',
    hairColor: '#6b4423',
    eyeColor: '#55784f',
    parts: { hair: 'hair-curly', top: 'top-hoodie', shoes: 'shoes-sneakers' },
    colors: { top: '#d99a3d', bottom: '#3f5878', shoes: '#e8e6e1' },
  }),
  preset('creative', 'Creative', 'إبداعي', {
    bodyType: 'slim',
    skinColor: '#8a5c45',
    hairColor: '#241a15',
    parts: { hair: 'hair-long', shoes: 'shoes-sneakers', accessory: 'accessory-glasses' },
    colors: { top: '#c8553d', bottom: '#3f5878', shoes: '#e8e6e1' },
  }),
];

/**
 * Checked by its type and not parsed here, so no schema default is filled in. That is why the
 * parts spell out empty tags and colours. Part ids are plain strings to the compiler, so a
 * misspelt one in a preset still compiles.
 */
export const LEGACY_CHARACTER_PACK: CharacterPack = {
  id: 'velkari.legacy',
  version: '1.0.0',
  parts,
  presets,
};
