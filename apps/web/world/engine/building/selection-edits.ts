/*
 * Turns actions on the selected piece or wall into document commands and keeps the selection in
 * step with the result. The selection lives in `builderToolStore` and is read at each call, while
 * changes to it go through `builder.select`. Pieces are looked up by id in the current document,
 * so no method holds on to an old object. Rotation serves two cases: the piece about to be placed,
 * and the element already selected.
 */
import { findById, isWallMounted } from '#rules/office/editing/entities.ts';
import type { OfficeCommands } from '#rules/office/editing/office-commands.ts';
import { snapRightAngle } from '#rules/office/geometry/plane.ts';
import type { Vec3, WorldEntity, WorldWall } from '#rules/office/world-document.ts';
import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { Movement } from '#world/engine/movement/movement.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import type { SyncQueue } from './sync-queue.ts';

interface Parts extends Systems<'builder' | 'player' | 'camera'> {
  movement: Pick<Movement, 'place' | 'freeSpotNear'>;
  commands: OfficeCommands;
  sync: Pick<SyncQueue, 'settled'>;
}

/** The edits that read or change what is selected. A refused one throws its sentence. */
export class SelectionEdits {
  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  async place(assetId: string, position: Vec3, rotation: number): Promise<void> {
    const { commands, builder, player, sync } = this.#parts;
    // The piece lands on the player's floor and is selected before the scene has caught up. The
    // promise settles with the queue and rejects if the last change failed to show.
    const id = commands.place(assetId, position, player.floorId, rotation);
    builder.select({ kind: 'entity', id });
    await sync.settled();
  }

  /** Selects a piece and brings it into view, from another floor too. */
  show(entityId: string): void {
    const { commands, builder, player, camera, movement } = this.#parts;
    const entity = findById(commands.document.current.entities, entityId);
    if (!entity) return;
    const { floorId, transform } = entity;
    // The player changes floor before the camera pans, because `panTo` is also given the player's
    // position.
    if (floorId !== player.floorId) {
      movement.place(movement.freeSpotNear(transform.position, floorId), floorId, 0);
    }
    camera.panTo(transform.position, player.position);
    builder.select({ kind: 'entity', id: entityId });
  }

  remove(): void {
    const { commands, builder } = this.#parts;
    commands.remove(builderToolStore.getState().selection);
    // Nothing should stay selected that has just been removed.
    builder.select(null);
  }

  duplicate(): void {
    const { commands, builder } = this.#parts;
    const { selection } = builderToolStore.getState();
    const id = commands.duplicate(selection);
    // The copy becomes the selection, so a second call duplicates the copy. Without a new id the
    // old selection stays.
    if (selection && id) builder.select({ kind: selection.kind, id });
  }

  rotate(): void {
    const { tool, placementRotation } = builderToolStore.getState();
    // A wall or an empty selection counts as 0. A desk at 90 asks for 180.
    const ownDirection = this.#selectedEntity?.transform.rotation.y ?? 0;
    this.setDirection((tool === 'place' ? placementRotation : ownDirection) + 90);
  }

  /**
   * A wall has no direction of its own: it makes a quarter turn, whatever is asked. What hangs on
   * one faces as its wall does.
   */
  setDirection(degrees: number): void {
    const { commands } = this.#parts;
    const { tool, selection } = builderToolStore.getState();
    const y = snapRightAngle(degrees);
    const entity = this.#selectedEntity;
    const wall =
      selection?.kind === 'wall' && findById(commands.document.current.walls, selection.id);

    // The place tool comes before any selection: only the rotation of the coming piece changes,
    // not the document. A selected piece that stands freely also loses any tilt about x and z.
    if (tool === 'place') builderToolStore.setState({ placementRotation: y });
    else if (entity && isWallMounted(entity)) return;
    else if (entity)
      commands.transform(entity.id, { ...entity.transform, rotation: { x: 0, y, z: 0 } });
    else if (wall) commands.updateWall(wall.id, quarterTurn(wall));
  }

  updateEntity(entityId: string, fields: Partial<WorldEntity>): void {
    const { commands, builder } = this.#parts;
    // A piece that is being hidden must not stay selected.
    if (fields.visible === false && this.#selectedEntity?.id === entityId) builder.select(null);
    commands.document.edit(({ entities }) => {
      const entity = findById(entities, entityId);
      // The merge is shallow: a nested object in `fields` replaces the old one entirely. An
      // unknown id changes nothing.
      if (entity) Object.assign(entity, fields);
    });
  }

  get #selectedEntity(): WorldEntity | undefined {
    const { selection } = builderToolStore.getState();
    if (selection?.kind !== 'entity') return undefined;
    return findById(this.#parts.commands.document.current.entities, selection.id);
  }
}

/**
 * Turns both ends about the middle, so length, centre and heights stay. A wall from x 0 to x 4 at
 * z 0 has its middle at x 2: its start goes to x 2, z 2 and its end to x 2, z -2.
 */
function quarterTurn({ start, end }: WorldWall): Pick<WorldWall, 'start' | 'end'> {
  const middle = { x: (start.x + end.x) / 2, z: (start.z + end.z) / 2 };
  const turn = ({ x, y, z }: Vec3) => ({
    x: middle.x + (z - middle.z),
    y,
    z: middle.z - (x - middle.x),
  });
  return { start: turn(start), end: turn(end) };
}
