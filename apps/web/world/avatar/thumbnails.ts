/*
 * Lists the pictures that exist for each kind of choice and gives their paths and sizes. The whole
 * table is built once, when the module loads, and the lookups read from it, so an id without a
 * picture gives null and not a broken path.
 */
import { LOOK_IDS } from '#rules/avatar/appearance.ts';

export interface CharacterThumbnail {
  path: string;
  width: number;
  height: number;
}

/**
 * An id needs a picture file under its kind. "none" is an ordinary id here, with a picture in the
 * kinds that list it.
 */
const THUMBNAIL_IDS = {
  look: LOOK_IDS,
  outfit: ['velkari-green-outfit'],
  skin: ['deep', 'light', 'medium', 'tan'],
  hair: ['bob', 'curls', 'hair-short', 'none', 'short', 'sweep'],
  facialHair: ['facial-beard', 'facial-mustache', 'facial-stubble', 'none'],
  eyebrows: ['eyebrows-thick', 'none'],
  headwear: ['headwear-ghutra', 'headwear-hijab', 'none'],
  top: ['top-abaya', 'top-hoodie', 'top-shirt', 'top-tee', 'top-thobe'],
  bottom: ['bottom-jeans', 'bottom-trousers'],
  outerwear: ['none', 'outerwear-blazer', 'outerwear-jacket'],
  shoes: ['shoes-formal', 'shoes-sandals', 'shoes-sneakers'],
  accessory: ['accessory-glasses', 'accessory-headphones', 'none'],
};

/**
 * The sizes must stand above the table, which already uses them while the module loads.
 */
const WHOLE_PERSON = { width: 480, height: 640 };
const DETAIL = { width: 320, height: 320 };

/** By kind, then by id. */
export const CHARACTER_THUMBNAILS: ReadonlyMap<
  string,
  ReadonlyMap<string, CharacterThumbnail>
> = new Map(
  Object.entries(THUMBNAIL_IDS).map(([kind, ids]) => [
    kind,
    new Map(ids.map((id) => [id, thumbnail(kind, id)])),
  ]),
);

/**
 * "hair" and "bob" give /characters/velkari-v1/thumbnails/hair/bob.webp at 320 by 320.
 */
function thumbnail(kind: string, id: string): CharacterThumbnail {
  const size = kind === 'look' || kind === 'outfit' ? WHOLE_PERSON : DETAIL;
  return { path: `/characters/velkari-v1/thumbnails/${kind}/${id}.webp`, ...size };
}

export function wardrobeThumbnail(kind: string, id: string): CharacterThumbnail | null {
  return CHARACTER_THUMBNAILS.get(kind)?.get(id) ?? null;
}

export function outfitThumbnailPath(id: string): string | null {
  return wardrobeThumbnail('outfit', id)?.path ?? null;
}
