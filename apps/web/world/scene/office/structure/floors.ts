/*
 * Builds the ground of one storey through the storey's own helpers for boxes, surfaces and
 * colliders. A floor without a shape becomes one rectangle with four boundary colliders. A shaped
 * floor gets a slab, a surface and a ceiling for each area, then barriers along the outline of all
 * areas together, and a rim if its edge has a style. The ceilings go back to the caller, who
 * decides when to enable them.
 */
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { floorAreaRectangles } from '#rules/office/geometry/floor-geometry.ts';
import {
  floorCorners,
  floorOutline,
  type OutlineEdge,
} from '#rules/office/geometry/floor-outline.ts';
import { planarDistance } from '#rules/office/geometry/plane.ts';
import type { FloorEdge, FloorShape, PlanRect, WorldFloor } from '#rules/office/world-document.ts';
import { addTags } from '#world/scene/office/mesh-tags.ts';
import type { Storey } from './storey.ts';

interface EdgeStyle {
  top: string;
  side: string;
  /** How far the rim rises above the floor. */
  lip: number;
  width: number;
}

const EDGE_STYLES: Partial<Record<FloorEdge, EdgeStyle>> = {
  grass: { top: 'vkGrass', side: 'soil', lip: 0.05, width: 0.45 },
  stone: { top: 'vkStone', side: 'concrete', lip: 0.1, width: 0.35 },
  wood: { top: 'vkDeck', side: 'woodDark', lip: 0.03, width: 0.4 },
};

/**
 * The y is the middle of the box, so the slab's top is at -0.02, just beneath the surface at 0,
 * and the two never share a plane.
 */
const SLAB = { y: -0.16, height: 0.28 };
const SLAB_OVERHANG_M = 0.2;
const CEILING = { y: 2.98, height: 0.08 };
const BOUNDARY_M = 0.15;
const RIM_DEPTH_M = 0.3;
const RIM_TOP_LIFT_M = 0.002;

/** Builds slab, surface, rim and the colliders at the edge; gives the ceilings, switched off. */
export function buildFloor(storey: Storey, floor: WorldFloor, material: string): AbstractMesh[] {
  return floor.shape
    ? buildShapedFloor(storey, floor.shape, material)
    : [buildPlainFloor(storey, floor.bounds, material)];
}

function buildPlainFloor(storey: Storey, bounds: PlanRect, material: string): AbstractMesh {
  const id = storey.floorId;
  const { x, z, width, depth } = bounds;
  const slab = { x, z, width: width + SLAB_OVERHANG_M, depth: depth + SLAB_OVERHANG_M };
  storey.box(`${id}-slab`, slab, SLAB, 'concrete');
  addTags(storey.surface(`${id}-floor`, bounds, 0, material, 'corner'), { floorId: id });
  const boundaries = [
    { x: x - width / 2, z, width: BOUNDARY_M, depth },
    { x: x + width / 2, z, width: BOUNDARY_M, depth },
    { x, z: z - depth / 2, width, depth: BOUNDARY_M },
    { x, z: z + depth / 2, width, depth: BOUNDARY_M },
  ];
  for (const boundary of boundaries) {
    // Each collider straddles its edge, half its thickness on either side. The position in the id
    // tells the four apart.
    storey.collider(`${id}-boundary-${boundary.x}-${boundary.z}`, { ...boundary, rotation: 0 });
  }
  return buildCeiling(storey, `${id}-ceiling`, bounds);
}

function buildShapedFloor(storey: Storey, shape: FloorShape, material: string): AbstractMesh[] {
  const id = storey.floorId;
  const areas = floorAreaRectangles(shape.areas);
  const ceilings = areas.map((area, index) => {
    storey.box(`${id}-slab-${index}`, area, SLAB, 'concrete');
    addTags(storey.surface(`${id}-floor-${index}`, area, 0, material, 'world'), { floorId: id });
    return buildCeiling(storey, `${id}-ceiling-${index}`, area);
  });
  for (const [index, edge] of floorOutline(areas).entries()) {
    // Half a thickness longer at both ends, so that the strips of neighbouring edges overlap at a
    // corner and leave no gap: an edge of 4 m gets a barrier of 4.15 m.
    const barrier = stripAlong(edge, { width: BOUNDARY_M, longer: BOUNDARY_M, outwards: 0 });
    storey.collider(`${id}-edge-${index}`, { ...barrier, rotation: 0 });
  }
  const style = EDGE_STYLES[shape.edge];
  // An edge without an entry among the styles has its barriers but no rim.
  if (style) buildRims(storey, areas, style);
  return ceilings;
}

function buildCeiling(storey: Storey, name: string, area: PlanRect): AbstractMesh {
  const ceiling = storey.box(name, area, CEILING, 'whiteWall');
  ceiling.setEnabled(false);
  return ceiling;
}

/**
 * Lays a strip outside each edge of the outline and a square at each corner. Their sides remain
 * separate boxes, while the tops are collected and merged into one mesh.
 */
function buildRims(storey: Storey, areas: readonly PlanRect[], style: EdgeStyle): void {
  const { width, lip } = style;
  const tops: Mesh[] = [];
  const rim = (suffix: string, area: PlanRect) => {
    const name = `${storey.floorId}-rim-${suffix}`;
    // Reaches from 0.3 below the floor up to the lip. For a lip of 0.1 that is a middle of -0.1
    // and a height of 0.4. The top surface lies 2 mm higher, so that it does not flicker against
    // the box.
    storey.box(name, area, { y: (lip - RIM_DEPTH_M) / 2, height: RIM_DEPTH_M + lip }, style.side);
    tops.push(storey.surface(`${name}-top`, area, lip + RIM_TOP_LIFT_M, style.top, 'world'));
  };
  for (const [index, edge] of floorOutline(areas).entries()) {
    // Moved out by half its width, the strip begins right at the floor's edge and covers none of
    // it.
    rim(`${index}`, stripAlong(edge, { width, longer: 0, outwards: width / 2 }));
  }
  // The strips end where their edges end, which leaves a square open at these corners. With a
  // width of 0.4, a corner at (5, 5) pointing to (1, 1) is filled around (5.2, 5.2).
  for (const [index, { x, z, dx, dz }] of floorCorners(areas).entries()) {
    rim(`corner-${index}`, {
      x: x + (dx * width) / 2,
      z: z + (dz * width) / 2,
      width,
      depth: width,
    });
  }
  // Merging disposes the single tops and gives a new mesh, which the storey has to adopt in its
  // turn. With no tops the result is null.
  const top = Mesh.MergeMeshes(tops);
  if (!top) return;
  top.name = `${storey.floorId}-rim-top`;
  storey.adopt(top).receiveShadows = true;
}

function stripAlong(
  { from, to, side }: OutlineEdge,
  strip: { width: number; longer: number; outwards: number },
): PlanRect {
  const length = planarDistance(from, to) + strip.longer;
  // South and west lie towards smaller coordinates, so outwards is negative there.
  const shift = side === 'south' || side === 'west' ? -strip.outwards : strip.outwards;
  const x = (from.x + to.x) / 2;
  const z = (from.z + to.z) / 2;
  // South and north edges run along x, so the length becomes the width; for the other two it
  // becomes the depth.
  return side === 'south' || side === 'north'
    ? { x, z: z + shift, width: length, depth: strip.width }
    : { x: x + shift, z, width: strip.width, depth: length };
}
