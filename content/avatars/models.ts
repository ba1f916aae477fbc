/*
 * Pairs each model's fetch address with a function that builds it, so meshes and clips are
 * assembled only when that function is called. Figures that move get clips fitted to a seat, while
 * wardrobe pieces come from the same list as the catalogue and carry meshes alone. Pieces enter
 * the map last, so one whose address repeats an earlier entry would replace it.
 */
import { BASE_SEAT } from '#world/avatar/character-visual.ts';
import {
  BASE_AVATAR_FILE,
  RIG_ID,
  type WardrobeCatalog,
  type WardrobeItem,
} from '#world/avatar/wardrobe.ts';
import { BODY } from './body/base-body.ts';
import { assistant, greenOutfit } from './complete-figures.ts';
import { BUILT_IN_HAIR } from './hair/styles.ts';
import { clipsFor } from './motion/clips.ts';
import { walk } from './motion/walk.ts';
import { bake } from './output/bake.ts';
import type { Model } from './output/model-file.ts';
import type { Part } from './part.ts';
import { JOINTS } from './rig.ts';
import { PIECES, wardrobeFile } from './wardrobe.ts';

/**
 * Doubles as the seat handed to `clipsFor`, where `seatSurface` sets the height of the seated hips
 * and `seatBack` their depth: they end at -0.15 - 0.028 = -0.178 along z.
 */
export const ASSISTANT = {
  url: '/characters/ailune-v1/Ailune_v1.glb',
  seatSurface: 0.39,
  seatBack: 0.15,
};

/** She walks at 0.7 to 1.9 m/s, far slower than people do. */
const ASSISTANT_GAIT = { seconds: 1.05, pose: walk };

/** Not the default: the business woman is stored as "business" too and would be put into it. */
const GREEN_OUTFIT: WardrobeItem = {
  id: 'velkari-green-outfit',
  slot: 'outfit',
  kind: 'complete-avatar',
  file: wardrobeFile('velkari-green-outfit'),
  name: 'Velkari green suit',
  nameAr: 'طقم فيلكاري الأخضر',
  isDefault: false,
  tintable: false,
  hides: ['top', 'bottom', 'outerwear', 'shoes'],
};

export const CATALOGUE: WardrobeCatalog = {
  pack: 'velkari.wardrobe',
  rigId: RIG_ID,
  bones: JOINTS.length,
  items: [GREEN_OUTFIT, ...PIECES.map(({ item }) => item)],
};

/**
 * No figure is named to `bake`, so a part without one of its own takes the masculine shape and
 * brings feminine vertices only if they differ.
 */
const forBothFigures = (parts: Part[]): Model => ({
  meshes: parts.map((part) => bake(part)),
  isQuantized: true,
});

/** Every model, by the address from which the page fetches it. */
export const MODELS = new Map<string, () => Model>([
  [
    BASE_AVATAR_FILE,
    () => ({
      ...forBothFigures([...BODY, ...Object.values(BUILT_IN_HAIR)]),
      clips: clipsFor(BASE_SEAT),
    }),
  ],
  [
    GREEN_OUTFIT.file,
    () => ({ meshes: greenOutfit(), clips: clipsFor(BASE_SEAT), isQuantized: false }),
  ],
  [
    ASSISTANT.url,
    () => ({
      meshes: assistant(),
      clips: clipsFor(ASSISTANT, ASSISTANT_GAIT),
      isQuantized: true,
    }),
  ],
  ...PIECES.map(({ item, parts }) => [item.file, () => forBothFigures(parts)] as const),
]);
