/*
 * Builds one wall as a node at the wall's start, turned so that its local x runs along the wall.
 * Solid segments and the headers above doors become panels below that node, while colliders and
 * sliding doors are worked out in world coordinates and handed to the storey and to
 * `SlidingDoors`. The returned structure keeps the definition beside the node and tells whether
 * the wall stands in front of its room. Taking down the storey removes the node and the colliders
 * registered here.
 */
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { wallAngle } from '#rules/office/geometry/footprint.ts';
import { toRadians } from '#rules/office/geometry/plane.ts';
import { doorFootprint, wallColliders, wallSegments } from '#rules/office/space/wall-layout.ts';
import type { WorldRoom, WorldWall } from '#rules/office/world-document.ts';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import type { SlidingDoors } from '#world/scene/office/sliding-doors.ts';
import type { Storey } from './storey.ts';

export interface WallStructure {
  definition: WorldWall;
  root: TransformNode;
  /** Whether it stands between the isometric camera and its room. */
  front: boolean;
}

/** Every opening is this high, whatever its door says. */
export const DOOR_HEIGHT_M = 2.2;

/** Its panels, colliders and doors; the trim is built for a whole storey at once. */
export function buildWall(
  storey: Storey,
  wall: WorldWall,
  room: WorldRoom | undefined,
  doors: SlidingDoors,
): WallStructure {
  const root = new TransformNode(wall.id, storey.scene);
  root.parent = storey.root;
  root.position.set(wall.start.x, wall.start.y, wall.start.z);
  root.rotation.y = toRadians(wallAngle(wall));
  for (const { name, middle, length, bottom } of panelsOf(wall)) {
    // A header starts at the door height: in a wall 3 m high it is 0.8 m high with its middle at
    // 2.6 m.
    const height = wall.height - bottom;
    const size = [length, height, wall.thickness] as const;
    const centre = [middle, bottom + height / 2, 0] as const;
    // Panels do not pass through `storey.adopt`, which would switch off picking. The tag leads
    // from a panel that was hit back to its wall.
    const panel = storey.boxes.create(`${wall.id}:${name}`, size, centre, panelMaterial(wall));
    panel.parent = root;
    addTags(panel, { wallId: wall.id });
  }

  for (const collider of wallColliders(wall)) storey.collider(collider.id, collider);
  for (const door of wall.doors) {
    const { x, z, width, rotation } = doorFootprint(wall, door);
    const leaf = doors.addOriented(
      door.id,
      x,
      wall.start.y,
      z,
      width,
      rotation,
      wall.floorId,
      wall.id,
    );
    // The door was placed in world coordinates, so it hangs below the storey's root, which stays
    // at the origin. Below the wall's node it would be moved and turned a second time.
    leaf.mesh.parent = storey.root;
  }
  // Without a room there is nothing to stand in front of, so the answer is false.
  return { definition: wall, root, front: room !== undefined && standsInFront(wall, room) };
}

/** All reach up to the wall's top; `middle` counts along the wall. */
function panelsOf(wall: WorldWall) {
  return [
    ...wallSegments(wall).map(({ from, to }) => ({
      name: 'panel',
      middle: (from + to) / 2,
      length: to - from,
      bottom: 0,
    })),
    ...wall.doors.map(({ offset, width }) => ({
      name: 'header',
      middle: offset,
      length: width,
      bottom: DOOR_HEIGHT_M,
    })),
  ];
}

/**
 * For other materials the wall's colour text itself serves as the name of the material.
 */
function panelMaterial({ material, color }: WorldWall): string {
  if (material === 'glass') return 'glassClear';
  return material === 'oak' ? 'woodOak' : color;
}

/** The isometric camera looks from the south-west. */
export function standsInFront({ start, end }: WorldWall, { bounds }: WorldRoom): boolean {
  // The longer run decides which axis is compared; equal runs count as along z. A wall from (0,
  // -4) to (6, -4) has its middle at z -4, so it is in front of a room whose bounds have z 0.
  const runsAlongX = Math.abs(end.x - start.x) > Math.abs(end.z - start.z);
  return runsAlongX ? (start.z + end.z) / 2 < bounds.z : (start.x + end.x) / 2 < bounds.x;
}
