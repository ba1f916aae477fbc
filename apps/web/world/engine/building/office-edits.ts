/*
 * Changes what belongs to the whole office: the shape of a floor, the lighting, the look, the
 * entrance and the draft itself. Most edits go through the shared commands or change the document
 * inside `document.edit`. Floor edits ask `#editedFloor` at the moment of the call, so their
 * target follows the player from floor to floor.
 */
import { isEntryOnFloor } from '#rules/office/editing/floor-fit.ts';
import type { OfficeCommands } from '#rules/office/editing/office-commands.ts';
import { clamp, roundToThousandth } from '#rules/office/geometry/plane.ts';
import type { FloorEdge, WorldDocument, WorldFloor } from '#rules/office/world-document.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';
import { floorOrFirst } from './floor-or-first.ts';

interface Parts extends Systems<'player' | 'camera'> {
  commands: OfficeCommands;
}

const BRIGHTEST = { ambient: 3, sun: 5 };

/** The edits of the office as a whole. A refused one throws its sentence. */
export class OfficeEdits {
  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  setFloorEdge(edge: FloorEdge): void {
    this.#parts.commands.setFloorEdge(this.#editedFloor.id, edge);
  }

  resetFloorShape(): void {
    this.#parts.commands.resetFloorShape(this.#editedFloor.id);
  }

  updateLighting({ ambient, sun }: { ambient?: number; sun?: number }): void {
    this.#parts.commands.document.edit(({ lighting }) => {
      // A light that is left out keeps its level, while 0 counts as a value. An ambient of 4 is
      // stored as 3.
      if (ambient !== undefined) lighting.ambient = clamp(ambient, 0, BRIGHTEST.ambient);
      if (sun !== undefined) lighting.sun = clamp(sun, 0, BRIGHTEST.sun);
    });
  }

  updateLook(fields: Record<string, unknown>): void {
    this.#parts.commands.document.edit(({ metadata }) => {
      for (const [field, value] of Object.entries(fields)) {
        // An empty string, 0, false or null removes the field. Fields that are not passed stay as
        // they are.
        if (value) metadata[field] = value;
        else delete metadata[field];
      }
    });
  }

  setEntryPoint(yawDegrees: number): void {
    const { commands, camera } = this.#parts;
    const floor = this.#editedFloor;
    const { focus } = camera;
    // The entrance goes to the point the camera looks at, not to where the player stands. Checking
    // before the edit leaves the document untouched by a refusal.
    if (!isEntryOnFloor(floor, focus)) throw new Error(worldText('entryOutsideFloor'));

    const position = { x: toCentimetre(focus.x), y: floor.elevation, z: toCentimetre(focus.z) };
    commands.document.edit((world) => {
      const id = world.settings.defaultSpawnPoint;
      const entrance = { id, floorId: floor.id, position, rotation: yawDegrees };
      // Replaces the default spawn point as a whole. If the list has none with that id, nothing is
      // added.
      world.spawnPoints = world.spawnPoints.map((spawn) => (spawn.id === id ? entrance : spawn));
      world.metadata.entryView = { yaw: roundToThousandth(camera.yaw) };
    });
  }

  restoreDraft(draft: WorldDocument): void {
    const { document } = this.#parts.commands;
    if (!document.inBuildMode) throw new Error('Open the builder first.');
    // Whichever office the draft came from, it goes on under the id of the open one.
    document.replaceDraft({ ...draft, worldId: document.current.worldId });
  }

  get #editedFloor(): WorldFloor {
    return floorOrFirst(this.#parts.commands.document.current, this.#parts.player.floorId);
  }
}

function toCentimetre(metres: number): number {
  // For 1.2345 this rounds 123.45 to 123 and returns 1.23.
  return Math.round(metres * 100) / 100;
}
