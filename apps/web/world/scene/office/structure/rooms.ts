/*
 * Adds to a storey what marks out a single room: its floor surface, a flat label, a rounded
 * outline and a name sign on the north wall. Each builder works from the room's bounds, whose x
 * and z are the centre, and hands its meshes to the storey. The flat pieces are stacked at small,
 * different heights above the floor, so that they do not flicker where they overlap.
 */
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreatePlane } from '@babylonjs/core/Meshes/Builders/planeBuilder.js';
import { CreateRibbon } from '@babylonjs/core/Meshes/Builders/ribbonBuilder.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { clamp } from '#rules/office/geometry/plane.ts';
import { STANDARD_WALL } from '#rules/office/space/room-layout.ts';
import type { RoomType, WorldRoom, WorldWall } from '#rules/office/world-document.ts';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import { times } from '#world/scene/office/parts.ts';
import type { WritingDirection } from '#world/scene/painting/labels.ts';
import type { Storey } from './storey.ts';

export interface RoomName {
  text: string;
  direction: WritingDirection;
}

const FLOOR_BY_TYPE: Partial<Record<RoomType, string>> = {
  meeting: 'carpetBlue',
  workspace: 'carpetGray',
};
const SURFACE = { y: 0.006, smaller: 0.12 };
const OUTLINE = { y: 0.015, inset: 0.22, lineWidth: 0.055, radius: 0.35, smallestHalf: 0.2 };
/** North-east, north-west, south-west, south-east: each arc begins where the last one ended. */
const OUTLINE_CORNERS = [
  [1, 1],
  [-1, 1],
  [-1, -1],
  [1, -1],
] as const;
const ARC_STEPS = 6;
const SIGN_ABOVE_M = 2.24;
const ON_EDGE_M = 0.02;

/** The material that a document or a room asks for in its metadata. */
export function chosenFloorMaterial({
  floorMaterial,
}: Record<string, unknown>): string | undefined {
  // An empty text has to become undefined, because the ?? of the caller would keep it and never
  // reach the defaults.
  return typeof floorMaterial === 'string' && floorMaterial !== '' ? floorMaterial : undefined;
}

export function floorMaterialOf(room: WorldRoom): string {
  // The room's own choice comes first, then the default for its type, then oak: a meeting room
  // without a choice gets blue carpet.
  return chosenFloorMaterial(room.metadata) ?? FLOOR_BY_TYPE[room.type] ?? 'oakFloor';
}

export function buildRoomSurface(storey: Storey, room: WorldRoom): void {
  const { x, z, width, depth } = room.bounds;
  const area = { x, z, width: width - SURFACE.smaller, depth: depth - SURFACE.smaller };
  const material = floorMaterialOf(room);
  const surface = storey.surface(`${room.id}-surface`, area, SURFACE.y, material, 'corner');
  addTags(surface, { roomId: room.id });
}

/** Lies on the floor at the room's south side. */
export function buildFloorLabel(
  storey: Storey,
  room: WorldRoom,
  { text, direction }: RoomName,
): void {
  const { x, z, width, depth } = room.bounds;
  const size = { width: Math.min(3.1, width - 0.3), height: 0.42 };
  const label = storey.adopt(CreatePlane(`${room.id}-sign`, size, storey.scene));
  // The centre is 0.35 in from the south edge. With a height of 0.42, the label covers the strip
  // from 0.14 to 0.56.
  label.position.set(x, storey.elevation + 0.052, z - depth / 2 + 0.35);
  // A plane is built upright, and this quarter turn lays it flat with its face up.
  label.rotation.x = Math.PI / 2;
  const key = `${room.id}-label:${text}`;
  label.material = storey.materials.text(key, text, '', '#c4c1b6', '#374d45', 1024, 256, direction);
}

/** Nothing for a room too narrow to hold one. */
export function buildRoomOutline(storey: Storey, room: WorldRoom): Mesh | undefined {
  const { x, z, width, depth } = room.bounds;
  const halfWidth = width / 2 - OUTLINE.inset;
  const halfDepth = depth / 2 - OUTLINE.inset;
  // In numbers, both sides of the room must be longer than 0.84: half of that, less the inset of
  // 0.22, is the limit of 0.2.
  if (Math.min(halfWidth, halfDepth) <= OUTLINE.smallestHalf) return undefined;

  // At most half of each half side, so the arcs of a small room never meet. It also stays above
  // 0.1, which keeps the inner radius below positive.
  const corner = Math.min(OUTLINE.radius, halfWidth / 2, halfDepth / 2);
  const path = (radius: number) =>
    OUTLINE_CORNERS.flatMap(([signX, signZ], quarter) =>
      times(ARC_STEPS + 1, (step) => {
        // Each corner covers a quarter turn with both ends included, so seven points. Step 3 of
        // the second corner is at 135 degrees, pointing north-west. The straight sides arise
        // between the end of one arc and the start of the next.
        const angle = (quarter + step / ARC_STEPS) * (Math.PI / 2);
        return new Vector3(
          x + signX * (halfWidth - corner) + radius * Math.cos(angle),
          storey.elevation + OUTLINE.y,
          z + signZ * (halfDepth - corner) + radius * Math.sin(angle),
        );
      }),
    );
  // Both paths turn about the same corner centres, so they stay one line width apart on the
  // straight parts too: a corner of 0.35 gives radii of 0.3225 and 0.3775. The ribbon joins them
  // point by point, which works because they have equally many.
  const pathArray = [path(corner - OUTLINE.lineWidth / 2), path(corner + OUTLINE.lineWidth / 2)];
  const ribbon = { pathArray, closePath: true, sideOrientation: Mesh.DOUBLESIDE };
  const outline = storey.adopt(CreateRibbon(`${room.id}-outline`, ribbon, storey.scene));
  outline.material = storey.materials.get('zoneLine');
  outline.receiveShadows = true;
  return outline;
}

/** Hangs high on the inner face of the room's north wall, which the cutaway never lowers. */
export function buildNameSign(
  storey: Storey,
  room: WorldRoom,
  { text, direction }: RoomName,
  walls: readonly WorldWall[],
): void {
  if (text === '') return;
  const { x } = room.bounds;
  const north = room.bounds.z + room.bounds.depth / 2;
  const isOnNorthEdge = ({ z }: { z: number }) => Math.abs(z - north) <= ON_EDGE_M;
  // Both ends must be on the north edge, or a side wall that merely touches it would match. Only
  // height and thickness are used, so the standard wall can stand in when the room has none there.
  const wall =
    walls.find(
      ({ roomId, start, end }) => roomId === room.id && isOnNorthEdge(start) && isOnNorthEdge(end),
    ) ?? STANDARD_WALL;

  // Grows with the text, within what the room and the upper limit allow. In a room 4 wide, 5
  // characters give 1.9 and 20 give 3.4. The minimum of 1.6 comes last and wins even in a narrower
  // room.
  const width = Math.max(1.6, Math.min(4.2, room.bounds.width - 0.6, 0.9 + 0.2 * text.length));
  // Fills the wall above the sign's lower edge, less a small margin: a wall of 2.8 leaves 0.5.
  const height = clamp(wall.height - 0.06 - SIGN_ABOVE_M, 0.3, 0.6);
  const y = SIGN_ABOVE_M + height / 2;
  // With the edge at 5 and a wall 0.14 thick, the wall's inner face is at 4.93 and the frame fills
  // 4.918 to 4.93. The sign is then put 3 mm in front of it, at 4.915.
  const face = north - wall.thickness / 2 - 0.012;

  const frame = { x, z: face + 0.006, width: width + 0.06, depth: 0.012 };
  storey.box(`${room.id}-name-frame`, frame, { y, height: height + 0.06 }, 'woodDark');
  const sign = storey.adopt(CreatePlane(`${room.id}-name`, { width, height }, storey.scene));
  sign.position.set(x, storey.elevation + y, face - 0.003);
  // The width is part of the key because the picture is made for the sign's proportions: the same
  // text at another width needs its own.
  const key = `${room.id}-name:${width.toFixed(2)}:${text}`;
  sign.material = storey.materials.sign(key, text, width / height, direction);
}
