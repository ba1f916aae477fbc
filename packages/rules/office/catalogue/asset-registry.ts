/*
 * Keeps the packs and an index of their assets by id, and searches that index. A pack comes in
 * through the schema or, if it is already complete, directly; both ways end in the same ownership
 * check and the same replacement. The two maps must change together, since the assets of the
 * stored pack tell which index entries to remove when it is replaced. One shared registry is
 * filled when the module loads.
 */
import { type AssetPack, assetPackSchema, type CatalogAsset, LEGACY_TAG } from './asset-pack.ts';
import { CORE_PACK, FURNITURE_PACK } from './built-in-packs.ts';
import { fuzzyMatch } from './fuzzy-match.ts';

/** A condition that is empty, 0 or absent is not applied. */
export interface AssetFilter {
  query?: string;
  category?: string;
  subcategory?: string;
  style?: string;
  packId?: string;
  /**
   * Looked for in the asset's name and tags as well as in the ids and names of its variants, as
   * part of a word and in any case.
   */
  material?: string;
  color?: string;
  room?: string;
  maxWidth?: number;
}

/** Everything that can be placed in an office. An asset id belongs to one pack at a time. */
export class AssetRegistry {
  /**
   * Insertion order is the order of values() and of search results. The assets of a replaced pack
   * move to the end.
   */
  readonly #assets = new Map<string, CatalogAsset>();
  readonly #packs = new Map<string, AssetPack>();

  /** Replaces an earlier pack of the same id, whatever its version. A refusal changes nothing. */
  registerPack(definition: unknown): AssetPack {
    // Parsing throws before either map is touched, and gives a copy with the defaults filled in.
    return this.addChecked(assetPackSchema.parse(definition));
  }

  /** For a pack that is known to be sound and complete. */
  addChecked(pack: AssetPack): AssetPack {
    // Has to come first: it may throw, and everything after it changes the registry.
    this.#checkOwnership(pack);
    // Without this, assets that the new pack no longer has would still be found by their id.
    for (const { id } of this.#packs.get(pack.id)?.assets ?? []) this.#assets.delete(id);
    this.#packs.set(pack.id, pack);
    for (const asset of pack.assets) this.#assets.set(asset.id, asset);
    return pack;
  }

  get(id: string): CatalogAsset | undefined {
    return this.#assets.get(id);
  }

  values(): CatalogAsset[] {
    return [...this.#assets.values()];
  }

  get size(): number {
    return this.#assets.size;
  }

  getPacks(): AssetPack[] {
    return [...this.#packs.values()];
  }

  search(filter: AssetFilter = {}): CatalogAsset[] {
    return this.values().filter(
      (asset) => !asset.tags.includes(LEGACY_TAG) && meets(asset, filter),
    );
  }

  #checkOwnership(pack: AssetPack): void {
    const seen = new Set<string>();
    for (const { id, packId } of pack.assets) {
      if (seen.has(id)) throw new Error(`Duplicate asset ID in ${pack.id}: ${id}`);
      if (packId !== pack.id) throw new Error(`Asset pack ownership mismatch: ${id}`);
      // An id that is free, or held by the earlier pack of the same id, passes, because that pack
      // is about to be replaced.
      const owner = this.#assets.get(id)?.packId ?? pack.id;
      if (owner !== pack.id) throw new Error(`Asset ID already owned by another pack: ${id}`);
      seen.add(id);
    }
  }
}

function meets(asset: CatalogAsset, filter: AssetFilter): boolean {
  const { query, category, subcategory, style, packId, material, color, room, maxWidth } = filter;
  return (
    (!query || fuzzyMatch(query, [asset.name, asset.nameAr, asset.id, ...asset.tags].join(' '))) &&
    (!category || asset.category === category) &&
    (!subcategory || asset.subcategory === subcategory) &&
    (!style || asset.styles.includes(style)) &&
    (!packId || asset.packId === packId) &&
    (!material || mentions(asset, 'id', material)) &&
    (!color || mentions(asset, 'color', color)) &&
    (!room || suitsRoom(asset, room)) &&
    (!maxWidth || asset.dimensions.width <= maxWidth)
  );
}

function mentions(asset: CatalogAsset, variantField: 'id' | 'color', word: string): boolean {
  // For a variant "wool" named "Moss" in #aabbcc, a material is sought in "wool Moss" and a colour
  // in "#aabbcc Moss".
  const variants = asset.variants.map((variant) => `${variant[variantField]} ${variant.name}`);
  return [asset.name, ...asset.tags, ...variants]
    .join(' ')
    .toLowerCase()
    .includes(word.toLowerCase());
}

function suitsRoom({ tags, styles, metadata }: CatalogAsset, room: string): boolean {
  // Metadata is an open map, so rooms may be missing or something other than a list; it then adds
  // nothing. The comparison below is exact, including case.
  const rooms: unknown[] = Array.isArray(metadata.rooms) ? metadata.rooms : [];
  return [...tags, ...styles, ...rooms].includes(room);
}

export const assetRegistry = new AssetRegistry();
// The core pack leaves out fields that have defaults, so it needs the schema; the furniture has
// been completed already.
assetRegistry.registerPack(CORE_PACK);
assetRegistry.addChecked(FURNITURE_PACK);
