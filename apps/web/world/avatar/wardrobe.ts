import { z } from 'zod/mini';

export interface WardrobeItem {
  id: string;
  /** "outfit", "hair" or one of the wardrobe slots. */
  slot: string;
  file: string;
  /** "complete-avatar" marks an outfit that is worn in place of the base avatar. */
  kind?: string;
  isDefault?: boolean;
  /** No longer offered, but still shown on those who wear it. */
  deprecated?: boolean;
  name?: string;
  nameAr?: string;
  thumbnail?: string;
  tintable?: boolean;
  color?: string;
  hides?: string[];
}

export interface WardrobeCatalog {
  pack: string;
  rigId: string;
  bones: number;
  items: WardrobeItem[];
}

export const RIG_ID = 'velkari-v1';
export const BASE_AVATAR_FILE = '/characters/velkari-v1/Velkari_World_Avatar_v1.glb';
export const WARDROBE_INDEX_FILE = '/characters/velkari-v1/wardrobe/index.json';

const RELEASED_CATALOG_PATH = '/api/v1/product/content/catalogs/avatars';
const RIG_BONES = 53;

const releaseSchema = z.object({ version: z.unknown(), items: z.array(z.unknown()) });
const releasedItemSchema = z.object({
  rigId: z.literal(RIG_ID),
  deprecated: z.optional(z.unknown()),
  definition: z.looseObject({ id: z.string(), file: z.string(), slot: z.string() }),
});

let catalog: Promise<WardrobeCatalog> | null = null;

/** One load per page: the service's release, else the files that came with the application. */
export function loadWardrobeCatalog(): Promise<WardrobeCatalog> {
  catalog ??= fetchReleasedCatalog()
    .catch(() => fetchJson<WardrobeCatalog>(WARDROBE_INDEX_FILE))
    .catch((failure: unknown) => {
      catalog = null;
      throw failure;
    });
  return catalog;
}

async function fetchReleasedCatalog(): Promise<WardrobeCatalog> {
  const release = releaseSchema.parse(await fetchJson(RELEASED_CATALOG_PATH));
  const items = release.items.flatMap((entry) => {
    const { data } = releasedItemSchema.safeParse(entry);
    return data ? [{ ...data.definition, deprecated: Boolean(data.deprecated) }] : [];
  });
  if (items.length === 0) throw new Error('The release has nothing for this rig');
  return { pack: `release:${release.version}`, rigId: RIG_ID, bones: RIG_BONES, items };
}

async function fetchJson<Body>(path: string): Promise<Body> {
  const answer = await fetch(path, { headers: { accept: 'application/json' } });
  if (!answer.ok) throw new Error(`${path}: ${answer.status}`);
  return answer.json();
}
