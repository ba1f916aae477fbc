/*
 * Loads asset packs over HTTP and hands them to a registry that the caller owns. Static packs come
 * from an index of manifest URLs, fetched one after another; published assets come as single
 * items, which are checked, grouped by pack and merged with what the registry already holds.
 * Published assets are therefore matched only against packs registered before that call. An
 * unusable index rejects, whereas a failed manifest or an unavailable service is logged and passed
 * over.
 */
import { z } from 'zod';
import { isOwnPath } from '#core/browser/safe-address.ts';
import { logger } from '#core/kit/logger.ts';
import { takeEarly } from '#core/service/early-answers.ts';
import {
  type AssetPack,
  type CatalogAsset,
  catalogAssetSchema,
  LEGACY_TAG,
} from '#rules/office/catalogue/asset-pack.ts';
import type { AssetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import {
  PUBLISHED_ASSETS_PATH,
  PUBLISHED_TIMEOUT_MS,
} from '#rules/office/catalogue/catalogue-paths.ts';
import { isLegacyAssetId } from '#rules/office/format/legacy-assets.ts';

const indexSchema = z.array(z.string());
/**
 * Items stay unknown here so that one malformed entry does not reject the whole answer; each is
 * checked on its own later.
 */
const answerSchema = z.object({ items: z.array(z.unknown()) });
const itemSchema = z.object({
  definition: catalogAssetSchema.refine(({ id }) => !isLegacyAssetId(id)),
  file: z.string().refine(isOwnPath),
  deprecated: z.unknown().optional(),
});

/** Fills a registry with the application's static packs and with what the service publishes. */
export class AssetCatalogue {
  readonly #registry: AssetRegistry;

  constructor(registry: AssetRegistry) {
    this.#registry = registry;
  }

  /** The manifests that failed. Throws only when the index itself is unusable. */
  async discover(indexUrl: string): Promise<string[]> {
    const failed: string[] = [];
    for (const url of await fetchIndex(indexUrl)) {
      try {
        const response = await fetch(url);
        if (!response.ok) throw new Error(String(response.status));
        this.#registry.registerPack(await response.json());
      } catch (failure) {
        // A bad status, a body that is not JSON and a pack the registry refuses all end here, and
        // the loop goes on to the next URL.
        failed.push(url);
        logger.warn(`Invalid asset pack: ${url}`, failure);
      }
    }
    return failed;
  }

  /** Never throws: the office opens with its local packs. */
  async discoverPublished(): Promise<void> {
    try {
      // The time limit belongs to the request started here; an answer already under way is awaited
      // without it.
      const response = await (takeEarly(PUBLISHED_ASSETS_PATH) ??
        fetch(PUBLISHED_ASSETS_PATH, { signal: AbortSignal.timeout(PUBLISHED_TIMEOUT_MS) }));
      if (!response.ok) return;
      const items = answerSchema.safeParse(await response.json()).data?.items ?? [];
      for (const pack of this.#mergedPacks(items.flatMap(publishedAsset)))
        this.#registry.registerPack(pack);
    } catch (failure) {
      logger.warn('Published assets unavailable; keeping local packs', failure);
    }
  }

  #mergedPacks(published: readonly CatalogAsset[]): AssetPack[] {
    // Maps each asset id to its pack, and grows as items are accepted, so of two packs claiming a
    // new id the first keeps it.
    const owners = new Map(this.#registry.values().map(({ id, packId }) => [id, packId]));
    const additions = new Map<string, CatalogAsset[]>();
    for (const asset of published) {
      const { id, packId } = asset;
      // An id without an owner falls back to the item's own `packId`, which makes the comparison
      // equal and lets the item through.
      if ((owners.get(id) ?? packId) !== packId) {
        logger.warn(`Published asset ownership conflict: ${id}`);
        continue;
      }
      owners.set(id, packId);
      additions.set(packId, [...(additions.get(packId) ?? []), asset]);
    }
    return [...additions].map(([packId, added]) => {
      const pack = this.#registry.getPacks().find(({ id }) => id === packId) ?? emptyPack(packId);
      // Later entries win but keep the earlier position: `kept, renewed` plus a new `renewed`
      // stays in that order with the new definition in second place.
      const assets = new Map([...pack.assets, ...added].map((asset) => [asset.id, asset]));
      return { ...pack, assets: [...assets.values()] };
    });
  }
}

async function fetchIndex(url: string): Promise<string[]> {
  const response = await (takeEarly(url) ?? fetch(url));
  if (!response.ok) throw new Error('Asset pack index unavailable');
  // Read as text and parsed inside the `try`, so an HTML page and JSON of the wrong shape give the
  // same error.
  const text = await response.text();
  try {
    return indexSchema.parse(JSON.parse(text));
  } catch (cause) {
    throw new Error('Asset pack index must be an array of manifest URLs', { cause });
  }
}

/** Empty for an item that cannot be used. */
function publishedAsset(item: unknown): CatalogAsset[] {
  const parsed = itemSchema.safeParse(item);
  if (!parsed.success) return [];
  const { definition, file, deprecated } = parsed.data;
  // The set keeps the legacy tag from appearing twice when the definition already carries it.
  const tags = new Set(deprecated ? [...definition.tags, LEGACY_TAG] : definition.tags);
  return [{ ...definition, model: file, tags: [...tags] }];
}

function emptyPack(id: string): AssetPack {
  return {
    id,
    name: id,
    version: '1.0.0',
    license: 'See operator source record',
    assets: [],
    metadata: {},
  };
}
