import { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import { wallAngle } from '#world/model/footprint.ts';
import { toRadians } from '#world/model/plane.ts';
import {
  doorFootprint,
  type WallSegment,
  wallColliders,
  wallSegments,
} from '#world/model/wall-layout.ts';
import type { WallDoor, WorldRoom, WorldWall } from '#world/model/world-document.ts';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import { box, meshesByMaterial, type Part, part, SIDES } from '#world/scene/office/parts.ts';
import type { SlidingDoors } from '#world/scene/office/sliding-doors.ts';
import type { Storey } from './storey.ts';

export interface WallStructure {
  definition: WorldWall;
  root: TransformNode;
  /** Whether it stands between the isometric camera and its room. */
  front: boolean;
}

/** Every opening is this high, whatever its door says. */
const DOOR_HEIGHT_M = 2.2;
const SLAT = { first: 0.08, pitch: 0.16, width: 0.032 };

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
  const parts = [
    ...wallSegments(wall).flatMap((segment) => segmentParts(wall, segment)),
    ...wall.doors.flatMap((door) => doorwayParts(wall, door)),
  ];
  for (const mesh of meshesByMaterial(wall.id, parts, storey.scene, storey.materials)) {
    mesh.parent = root;
    addTags(mesh, { wallId: wall.id });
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
    leaf.mesh.parent = storey.root;
  }
  return { definition: wall, root, front: room !== undefined && standsInFront(wall, room) };
}

function segmentParts(wall: WorldWall, { from, to }: WallSegment): Part[] {
  const { height, thickness, material } = wall;
  const length = to - from;
  const middle = (from + to) / 2;
  const skirting = material === 'glass' ? 'metalBlack' : 'woodDark';
  const parts = [
    part('panel', box(length, height, thickness), [middle, height / 2, 0], panelMaterial(wall)),
    part('base', box(length, 0.1, thickness + 0.035), [middle, 0.07, 0], skirting),
  ];
  if (material === 'glass') {
    parts.push(
      part(
        'top-frame',
        box(length, 0.065, thickness + 0.015),
        [middle, height - 0.025, 0],
        'metalBlack',
      ),
      ...[from, to].map((at) =>
        part('frame', box(0.06, height, thickness + 0.02), [at, height / 2, 0], 'metalBlack'),
      ),
    );
  }
  if (material === 'oak') {
    for (let at = from + SLAT.first; at < to; at += SLAT.pitch) {
      parts.push(
        part(
          'oak-slat',
          box(SLAT.width, height, thickness + 0.045),
          [at, height / 2, 0],
          'woodDark',
        ),
      );
    }
  }
  return parts;
}

function doorwayParts(wall: WorldWall, { offset, width }: WallDoor): Part[] {
  const header = wall.height - DOOR_HEIGHT_M;
  const jamb = (side: number) => {
    const shape = box(0.055, DOOR_HEIGHT_M, wall.thickness + 0.025);
    return part('jamb', shape, [offset + (side * width) / 2, DOOR_HEIGHT_M / 2, 0], 'metalBlack');
  };
  return [
    part(
      'header',
      box(width, header, wall.thickness),
      [offset, DOOR_HEIGHT_M + header / 2, 0],
      panelMaterial(wall),
    ),
    ...SIDES.map(jamb),
  ];
}

function panelMaterial({ material, color }: WorldWall): string {
  if (material === 'glass') return 'glassClear';
  return material === 'oak' ? 'woodOak' : color;
}

/** The isometric camera looks from the south-west. */
function standsInFront({ start, end }: WorldWall, { bounds }: WorldRoom): boolean {
  const runsAlongX = Math.abs(end.x - start.x) > Math.abs(end.z - start.z);
  return runsAlongX ? (start.z + end.z) / 2 < bounds.z : (start.x + end.x) / 2 < bounds.x;
}
