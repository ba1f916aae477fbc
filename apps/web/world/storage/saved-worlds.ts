/*
 * Reads the office documents kept in a key-value store and condenses them into rows for a list.
 * Demo, published and draft documents go through the same reader, which gives a map by world id
 * for each group. The maps are then merged into one row per office and sorted. The store is only
 * read here.
 */
import type { KeyValueStore } from '#core/browser/key-value-store.ts';
import { logger } from '#core/kit/logger.ts';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { DEMO_KEY, DRAFT_POINTER, officeKey, PUBLISHED_POINTER } from './office-keys.ts';

export interface SavedWorldSummary {
  worldId: string;
  name: string;
  savedAt: string | undefined;
  rooms: number;
  walls: number;
  objects: number;
  version: number;
  hasDraft: boolean;
  hasPublished: boolean;
  backup: boolean;
}

/** One row for each office on the device, newest first, with the figures of its draft if it has one. */
export async function listSavedWorlds(store: KeyValueStore): Promise<SavedWorldSummary[]> {
  const demos = await readAll(store, [DEMO_KEY]);
  const published = await readAll(store, await store.keys(officeKey('published')));
  const drafts = await readAll(store, await store.keys(officeKey('draft')));
  const rows: SavedWorldSummary[] = [];
  // For a repeated id the last entry wins, so a draft replaces the published document and that
  // replaces the demo. An office with both gives one row with the draft's name and counts, and
  // both flags set.
  for (const [worldId, world] of new Map([...demos, ...published, ...drafts])) {
    // An empty saved time also falls back to the creation time, which ?? would not do.
    const savedAt = (await store.get(officeKey('saved-at', worldId))) || world.metadata.createdAt;
    rows.push({
      worldId,
      name: world.name,
      savedAt: typeof savedAt === 'string' && savedAt ? savedAt : undefined,
      rooms: world.rooms.length,
      walls: world.walls.length,
      objects: world.entities.length,
      version: world.version,
      hasDraft: drafts.has(worldId),
      hasPublished: published.has(worldId),
      backup: Boolean(world.metadata.backupOf),
    });
  }
  return rows.sort(newestFirst);
}

async function readAll(
  store: KeyValueStore,
  keys: readonly string[],
): Promise<Map<string, WorldDocument>> {
  const worlds = new Map<string, WorldDocument>();
  for (const key of keys) {
    // The pointers share their prefixes with the documents.
    if (key === DRAFT_POINTER || key === PUBLISHED_POINTER) continue;
    const text = await store.get(key);
    if (typeof text !== 'string') continue;
    try {
      const world = WorldSerializer.deserialize(text);
      // The id comes from the document, not from its key. If two keys hold the same id, the later
      // one stays.
      worlds.set(world.worldId, world);
    } catch (failure) {
      logger.warn(`An unreadable saved office was skipped: ${key}`, failure);
    }
  }
  return worlds;
}

function newestFirst(a: SavedWorldSummary, b: SavedWorldSummary): number {
  const timeA = a.savedAt ?? '';
  const timeB = b.savedAt ?? '';
  // Times are compared as text, so they must share a format that sorts by time. Rows without one
  // count as '' and come last.
  if (timeA === timeB) return a.name.localeCompare(b.name);
  return timeA < timeB ? 1 : -1;
}
