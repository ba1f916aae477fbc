/*
 * Lays out small boxes in each wall's own frame, where x runs along the wall from its start, y
 * goes up and z crosses its thickness. The boxes of the whole storey are then turned and moved
 * into place and merged by material, of which two occur here, so the number of meshes does not
 * grow with the number of walls. The result hangs below the storey's root and is taken down with
 * it. Segments and door height are shared with the wall panels, so trim and panels keep the same
 * openings.
 */
import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { MAX_PLAN_SIZE_M } from '#rules/office/basic-schemas.ts';
import { wallAngle } from '#rules/office/geometry/footprint.ts';
import { toRadians } from '#rules/office/geometry/plane.ts';
import { type WallSegment, wallSegments } from '#rules/office/space/wall-layout.ts';
import type { WallDoor, WorldWall } from '#rules/office/world-document.ts';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import { box, meshesByMaterial, moved, type Part, part, SIDES } from '#world/scene/office/parts.ts';
import type { Storey } from './storey.ts';
import { DOOR_HEIGHT_M } from './walls.ts';

/**
 * In metres along the wall, to the middle of a slat. A segment from 0 to 0.5 gets slats at 0.08,
 * 0.24 and 0.40; the next, at 0.56, would lie past its end.
 */
const SLAT = { first: 0.08, pitch: 0.16, width: 0.032 };

/**
 * Skirting, frames, jambs and slats of many walls together, as one mesh for each material. A click
 * goes through them to the wall they belong to. The node that is returned stands on the floor.
 */
export function buildWallTrim(storey: Storey, walls: readonly WorldWall[]): TransformNode {
  const root = new TransformNode(`${storey.floorId}-trim`, storey.scene);
  root.parent = storey.root;
  root.position.y = storey.elevation;
  const parts = walls.flatMap((wall) => {
    const { x, y, z } = wall.start;
    const trim = [
      ...wallSegments(wall).flatMap((segment) => segmentTrim(wall, segment)),
      ...wall.doors.flatMap((door) => jambs(wall, door)),
      ...(wall.material === 'glass'
        ? wall.doors.map((door) => topRail(wall, door.offset, door.width))
        : []),
    ];
    // The root already stands at the storey's elevation, so that is taken off here. With an
    // elevation of 3 and a wall starting at y 3, the parts get 0 and end up at 3, not at 6.
    return moved(trim, [x, y - storey.elevation, z], [0, toRadians(wallAngle(wall)), 0]);
  });
  for (const mesh of meshesByMaterial(root.name, parts, storey.scene, storey.materials)) {
    mesh.parent = root;
    mesh.isPickable = false;
    addTags(mesh, { shadowless: true });
  }
  return root;
}

function segmentTrim(wall: WorldWall, { from, to }: WallSegment): Part[] {
  const { height, thickness, material } = wall;
  const length = to - from;
  const middle = (from + to) / 2;
  const skirting = material === 'glass' ? 'metalBlack' : 'woodDark';
  // Centred at 0.07 and 0.1 high, it spans 0.02 to 0.12 above the floor. The trim pieces exceed
  // the wall's thickness by differing amounts, since faces in one plane would flicker.
  const parts = [part('base', box(length, 0.1, thickness + 0.035), [middle, 0.07, 0], skirting)];
  if (material === 'glass') {
    const post = (at: number) =>
      part('frame', box(0.06, height, thickness + 0.02), [at, height / 2, 0], 'metalBlack');
    parts.push(topRail(wall, middle, length), post(from), post(to));
  }
  if (material === 'oak') {
    // Nothing limits the length of an imported wall, and millions of slats would end the page.
    const end = Math.min(to, MAX_PLAN_SIZE_M);
    for (let at = from + SLAT.first; at < end; at += SLAT.pitch) {
      const slat = box(SLAT.width, height, thickness + 0.045);
      parts.push(part('oak-slat', slat, [at, height / 2, 0], 'woodDark'));
    }
  }
  return parts;
}

function topRail({ height, thickness }: WorldWall, middle: number, length: number): Part {
  // Its middle lies 0.025 below the wall's top, so its upper edge rises 0.0075 above it and covers
  // the edge of the glass.
  const rail = box(length, 0.065, thickness + 0.015);
  return part('top-frame', rail, [middle, height - 0.025, 0], 'metalBlack');
}

function jambs({ thickness }: WorldWall, { offset, width }: WallDoor): Part[] {
  // A door's offset marks the middle of its opening, so the jambs are set half a width away from
  // it.
  return SIDES.map((side) => {
    const shape = box(0.055, DOOR_HEIGHT_M, thickness + 0.025);
    return part('jamb', shape, [offset + (side * width) / 2, DOOR_HEIGHT_M / 2, 0], 'metalBlack');
  });
}
