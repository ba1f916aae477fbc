/*
 * Carries a changed document into the running scene and then into the stores the interface reads.
 * The shared world object is overwritten first, and everything after that reads the new state from
 * it. Geometry is rebuilt only when the architecture differs. The player stays in place unless
 * their floor is gone or another office with a different architecture has arrived.
 */
import { findById } from '#rules/office/editing/entities.ts';
import type { OfficeDocument } from '#rules/office/editing/office-document.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import type { Interactions } from '#world/engine/movement/interactions.ts';
import type { Movement } from '#world/engine/movement/movement.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { ViewSettings } from '#world/engine/views/view-settings.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

interface Parts
  extends Systems<
    | 'world'
    | 'sceneManager'
    | 'geometry'
    | 'lighting'
    | 'entities'
    | 'builder'
    | 'player'
    | 'settleFurniture'
  > {
  lifetime: Lifetime;
  document: Pick<OfficeDocument, 'history' | 'isAsPublished' | 'publishedVersion'>;
  settings: Pick<ViewSettings, 'refresh'>;
  movement: Pick<Movement, 'standAtEntrance'>;
  interactions: Pick<Interactions, 'renew'>;
}

/** Brings the scene to a new state of the document, of which it takes possession. */
export async function showInScene(changed: WorldDocument, parts: Parts): Promise<void> {
  const { world, geometry, entities, player, lifetime } = parts;
  // Compared before the overwrite below: afterwards both objects would hold the same values, and
  // no change would be found.
  const needsRebuild = architectureOf(changed) !== architectureOf(world);
  // A layout that is published becomes the company's office, and nobody in it moves.
  const isOtherOffice = needsRebuild && changed.worldId !== world.worldId;

  // In place: every scene system holds this very object.
  Object.assign(world, changed);
  if (needsRebuild) geometry.rebuild(world);
  parts.sceneManager.applyWorld(world);
  parts.lighting.apply(world.lighting);

  // The floors are already the new ones here, so a player whose floor this change deletes is sent
  // to the entrance.
  const startsAtEntrance = isOtherOffice || !findById(world.floors, player.floorId);
  const entrance = findById(world.spawnPoints, world.settings.defaultSpawnPoint);
  // The entities are reconciled for the floor the player will be on, although the move itself
  // comes later.
  const viewedFloorId = startsAtEntrance ? entrance?.floorId : player.floorId;
  await lifetime.unlessOver(entities.reconcile(world.entities, viewedFloorId));
  parts.settleFurniture();
  parts.interactions.renew();
  parts.builder.refresh();
  if (startsAtEntrance) parts.movement.standAtEntrance();
  parts.settings.refresh();
  announce(parts);
}

function architectureOf({ floors, rooms, walls, metadata }: WorldDocument): string {
  // Equal text means no rebuild. Moving a desk leaves it equal, moving a wall does not. The order
  // of the items counts too.
  return JSON.stringify([floors, rooms, walls, metadata.floorMaterial, metadata.zoneOutlines]);
}

function announce({ world, document }: Parts): void {
  // The scene keeps one world object and changes it in place. The copy gives subscribers that
  // compare references a new one to notice.
  worldUiStore.setState({ world: { ...world }, interactionId: null });
  // Each sync marks the draft dirty, even one caused by a publication. `Publishing` therefore
  // waits for the queue to settle before it writes its own value.
  builderToolStore.setState(({ revision }) => ({
    dirty: true,
    isAsPublished: document.isAsPublished,
    draftName: world.name,
    publishedVersion: document.publishedVersion,
    canUndo: document.history.canUndo,
    canRedo: document.history.canRedo,
    revision: revision + 1,
  }));
}
