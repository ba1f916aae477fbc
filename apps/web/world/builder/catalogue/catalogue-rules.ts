/*
 * Holds the rules by which the catalogue and the scene list are filtered, ranked and grouped. For
 * the catalogue, the registry applies category, pack and style, and the query then scores what is
 * left. For the scene, entities are matched by label or asset id and collected under their rooms.
 * The results are new arrays, so callers may filter them further without touching registry or
 * world.
 */
import type { Language } from '#contracts/language.ts';
import type { CatalogAsset } from '#rules/office/catalogue/asset-pack.ts';
import { assetRegistry } from '#rules/office/catalogue/asset-registry.ts';
import type { WorldDocument, WorldEntity } from '#rules/office/world-document.ts';
import { containsFolded } from '#rules/texts/search-matching.ts';
import { entityLabel, roomName } from '#world/page/labels.ts';
import { BUILDER_TEXTS } from '#world/vocabulary/builder-texts.ts';
import { assetMatchScore, catalogCategoryOrder } from '#world/vocabulary/furniture-catalogue.ts';

/** An empty condition is not applied. */
export interface CatalogueFilter {
  query: string;
  category: string;
  packId: string;
  style: string;
}

export interface SceneGroup {
  /** Null for what stands in no room. */
  roomId: string | null;
  title: string;
  entities: WorldEntity[];
}

/**
 * A number, so that sorts can subtract it: second minus first is 1 when only the second is from
 * the main pack, which moves it forward.
 */
export function mainPackRank(packId: string): 0 | 1 {
  return packId === 'velkari.original' ? 1 : 0;
}

/** The best matches first; among equals by category, and the main pack before others. */
export function findAssets({ query, ...conditions }: CatalogueFilter): CatalogAsset[] {
  // A score of 0 drops the piece, so the whole catalogue shows only as long as an empty query
  // scores above 0. In the sort, each `||` passes on to the next criterion when the difference is
  // 0.
  return assetRegistry
    .search(conditions)
    .map((asset) => ({ asset, score: assetMatchScore(asset, query) }))
    .filter(({ score }) => score > 0)
    .sort(
      (a, b) =>
        b.score - a.score ||
        catalogCategoryOrder(a.asset.category) - catalogCategoryOrder(b.asset.category) ||
        mainPackRank(b.asset.packId) - mainPackRank(a.asset.packId),
    )
    .map(({ asset }) => asset);
}

export function categoriesOf(assets: readonly CatalogAsset[]): string[] {
  const categories = new Set(assets.map(({ category }) => category));
  return [...categories].sort((a, b) => catalogCategoryOrder(a) - catalogCategoryOrder(b));
}

export function groupByRoom(
  world: WorldDocument,
  search: string,
  language: Language,
): SceneGroup[] {
  const wanted = search.trim();
  // The key type admits undefined because an entity may have no `roomId`; the lookup then simply
  // finds nothing.
  const rooms = new Map<string | undefined, SceneGroup>(
    world.rooms.map((room) => [
      room.id,
      { roomId: room.id, title: roomName(room, language), entities: [] },
    ]),
  );
  const title = BUILDER_TEXTS.text(language, 'openFloor');
  const openFloor: SceneGroup = { roomId: null, title, entities: [] };

  for (const entity of world.entities) {
    const names = [entityLabel(entity, language), entity.assetId];
    if (!names.some((name) => containsFolded(name, wanted))) continue;
    // An entity whose room is not in the world is listed under the open floor too, so it can still
    // be found.
    (rooms.get(entity.roomId) ?? openFloor).entities.push(entity);
  }
  const sorted = [...rooms.values()].sort((a, b) => a.title.localeCompare(b.title, language));
  // Added after the sorting, the open floor comes last whatever its title. Groups the search has
  // emptied are left out.
  return [...sorted, openFloor].filter(({ entities }) => entities.length > 0);
}
