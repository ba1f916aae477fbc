import { MATERIALS, type MaterialName } from '#content/furniture/kit/materials.ts';
import {
  type Bounds,
  boundsOf,
  mapVertices,
  pointsOf,
  reversed,
} from '#content/furniture/kit/mesh.ts';
import type { Surface } from '#content/furniture/kit/solid.ts';
import { add, scale, type Vec3 } from '#content/shared/vector.ts';
import { type Piece, standsOnGround } from './piece.ts';

/** The office hangs a piece 0.12 m from the middle of a wall, and walls are 0.14 m thick. */
export const WALL_FACE_Z = 0.05;

/** When a piece has too many materials, these become lacquer, in this order. */
const DISPENSABLE: readonly MaterialName[] = ['VK_metal', 'VK_felt', 'VK_foliage', 'VK_wood'];

export interface Assembly {
  full: Surface[];
  light: Surface[];
  /** How far the design was moved to its origin; anchors and colliders must follow. */
  shift: Vec3;
}

/** Each material is a draw call, and the office cannot instance desks, screens and whiteboards. */
export const materialBudget = ({ entityType }: Piece): number =>
  ['desk', 'screen', 'whiteboard'].includes(entityType) ? 3 : 4;

export function assemble(piece: Piece): Assembly {
  const { solid } = piece.design;
  const modelled = solid.build('full');
  const shift = shiftToOrigin(piece, boundsOf(modelled.flatMap(({ mesh }) => pointsOf(mesh))));
  const kept = keptMaterials(modelled, materialBudget(piece));
  const settled = (surfaces: Surface[]) =>
    surfaces.map((surface) => {
      const { finish, mesh } = kept.has(surface.finish.material) ? surface : lacquered(surface);
      return {
        finish,
        mesh: mapVertices(mesh, (corner) => ({
          ...corner,
          position: aboveFloor(add(corner.position, shift)),
        })),
      };
    });
  return { full: settled(modelled), light: settled(solid.build('light')), shift };
}

/** Cuts slanting feet off level. */
const aboveFloor = ([x, y, z]: Vec3): Vec3 => [x, Math.max(0, y), z];

function shiftToOrigin(piece: Piece, { min, centre }: Bounds): Vec3 {
  if (piece.mount === 'wall') return [-centre[0], -min[1], WALL_FACE_Z];
  const lift = standsOnGround(piece) ? 0 : -min[1];
  return piece.design.keepsOrigin ? [0, lift, 0] : [-centre[0], lift, -centre[2]];
}

function keptMaterials(surfaces: readonly Surface[], budget: number): Set<MaterialName> {
  const used = new Set(surfaces.map(({ finish }) => finish.material));
  for (const material of DISPENSABLE) {
    if (used.size > budget && used.delete(material)) used.add('VK_paint');
  }
  return used;
}

function lacquered({ finish, mesh }: Surface): Surface {
  const backs = MATERIALS[finish.material].isTwoSided
    ? mapVertices(reversed(mesh), (corner) => ({ ...corner, normal: scale(corner.normal, -1) }))
    : [];
  return { finish: { ...finish, material: 'VK_paint' }, mesh: [...mesh, ...backs] };
}
