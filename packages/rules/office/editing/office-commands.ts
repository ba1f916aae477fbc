/*
 * Translates build-mode actions into edits of one shared document. Commands that change something
 * hand a mutator to the document's `edit`, which runs it on a working copy, validates the result
 * and records it in the history. Lookups and previews read the current document instead, so they
 * also work outside build mode, where an edit throws. Ids of new things are made or planned before
 * the edit, so that a command can return them once it has succeeded.
 */
import { rectFromPoints } from '#rules/office/geometry/plane.ts';
import { descendantsOf } from '#rules/office/parent-tree.ts';
import type { RoomOptions } from '#rules/office/space/room-layout.ts';
import type {
  EntityTransform,
  FloorEdge,
  Vec3,
  WallMaterial,
  WorldRoom,
  WorldWall,
} from '#rules/office/world-document.ts';
import { findById, newId } from './entities.ts';
import { changeFloorEdge, drawFloor, dropFloorShape, type FloorMode } from './floor-edits.ts';
import { duplicateObject, removeObjects, transformObject } from './object-edits.ts';
import type { OfficeDocument } from './office-document.ts';
import { type Placement, planPlacement } from './placement.ts';
import { changeRoom, drawRoom, removeRoom } from './room-edits.ts';
import {
  changeWall,
  drawWall,
  duplicateWall,
  findDoorPlace,
  insertDoor,
  removeWall,
} from './wall-edits.ts';

export interface OfficeSelection {
  /**
   * Says which collection the id is looked up in.
   */
  kind: 'entity' | 'wall' | 'room';
  id: string;
}

/**
 * What can be done in build mode. A command is one undo step, or it throws an English sentence
 * that says why not and changes nothing.
 */
export class OfficeCommands {
  readonly document: OfficeDocument;
  /**
   * Told the asset's id after an object has been placed, not for a preview, a refusal or a copy.
   */
  readonly onPlaced: ((assetId: string) => void) | undefined;

  constructor(document: OfficeDocument, onPlaced?: (assetId: string) => void) {
    this.document = document;
    this.onPlaced = onPlaced;
  }

  /** A preview of `place`; changes nothing. */
  placement(assetId: string, point: Vec3, floorId: string, yaw = 0, surfaceId?: string): Placement {
    return planPlacement(this.document.current, { assetId, point, floorId, yaw, surfaceId });
  }

  place(assetId: string, point: Vec3, floorId: string, yaw = 0, surfaceId?: string): string {
    // Plans afresh instead of taking an earlier preview, since the office may have changed in
    // between.
    const { entity, reason } = this.placement(assetId, point, floorId, yaw, surfaceId);
    if (reason) throw new Error(reason);
    this.document.edit((world) => world.entities.push(entity));
    // Must stay after the edit: if that throws, nothing was placed and nothing may be reported.
    this.onPlaced?.(assetId);
    return entity.id;
  }

  transform(id: string, transform: EntityTransform): void {
    // Without this check an unknown id would still record an undo step that changes nothing.
    if (!findById(this.document.current.entities, id)) return;
    this.document.edit((world) => transformObject(world, id, transform));
  }

  remove(selection: OfficeSelection | null | undefined): void {
    if (!selection) return;
    const { kind, id } = selection;
    // Dependants go in the same edit, so a single undo brings everything back.
    this.document.edit((world) => {
      if (kind === 'room') removeRoom(world, id);
      else if (kind === 'wall') removeWall(world, id);
      else
        removeObjects(
          world,
          world.entities.filter((entity) => entity.id === id),
        );
    });
  }

  /** The copy's id. Rooms are not duplicated. */
  duplicate(selection: OfficeSelection | null | undefined): string | undefined {
    // The source is taken from the stored document, while the mutator writes to a working copy.
    // The duplicating functions may therefore read the source but must not change it.
    const { entities, walls } = this.document.current;
    const entity = selection?.kind === 'entity' && findById(entities, selection.id);
    const wall = selection?.kind === 'wall' && findById(walls, selection.id);
    // A room, an empty selection or an id that is gone ends here, before an undo step is made.
    if (!entity && !wall) return undefined;
    const copyId = newId(entity ? 'object' : 'wall');
    if (entity) this.document.edit((world) => duplicateObject(world, entity, copyId));
    if (wall) this.document.edit((world) => duplicateWall(world, wall, copyId));
    return copyId;
  }

  /**
   * Covers all depths, so a spoon on a mug on a desk is among the desk's descendants. The object
   * itself is not listed, and an unknown id gives an empty list.
   */
  descendants(id: string): string[] {
    const { entities } = this.document.current;
    const roots = entities.filter((entity) => entity.id === id);
    return descendantsOf(entities, roots).map((entity) => entity.id);
  }

  wall(start: Vec3, end: Vec3, floorId: string, material: WallMaterial): string {
    const id = newId('wall');
    this.document.edit((world) => drawWall(world, { id, floorId, start, end, material }));
    return id;
  }

  /** The id of the wall that received the door. */
  door(point: Vec3, floorId: string): string {
    // The search throws or answers before any edit begins. Only the wall's id and the offset go
    // on, because the working copy holds its own wall objects and a change to this one would be
    // lost.
    const { wall, offset } = findDoorPlace(this.document.current, point, floorId);
    this.document.edit((world) => insertDoor(world, wall.id, offset));
    return wall.id;
  }

  updateWall(wallId: string, patch: Partial<WorldWall>): void {
    // The whole document is validated after the change, so a result in which a door no longer fits
    // its wall is refused and the old wall stays.
    this.document.edit((world) => changeWall(world, wallId, patch));
  }

  room(a: Vec3, b: Vec3, floorId: string, options: RoomOptions): string {
    const id = newId('room');
    // The corners may come in any order. From (1, 2) and (5, -1) the centre is (3, 0.5), the width
    // 4 and the depth 3.
    const bounds = {
      x: (a.x + b.x) / 2,
      z: (a.z + b.z) / 2,
      width: Math.abs(a.x - b.x),
      depth: Math.abs(a.z - b.z),
    };
    // The height comes from the first corner alone; that of the second is not used.
    this.document.edit((world) =>
      drawRoom(world, { id, floorId, bounds, elevation: a.y }, options),
    );
    return id;
  }

  updateRoom(roomId: string, patch: Partial<WorldRoom>): void {
    this.document.edit((world) => changeRoom(world, roomId, patch));
  }

  editFloorShape(floorId: string, mode: FloorMode, a: Vec3, b: Vec3): void {
    this.document.edit((world) => drawFloor(world, floorId, mode, rectFromPoints(a, b)));
  }

  setFloorEdge(floorId: string, edge: FloorEdge): void {
    this.document.edit((world) => changeFloorEdge(world, floorId, edge));
  }

  resetFloorShape(floorId: string): void {
    this.document.edit((world) => dropFloorShape(world, floorId));
  }
}
