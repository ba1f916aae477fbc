/*
 * Builds the box from four stacked rings of sixteen points, the lowest and highest drawn in to
 * form the bevels. One function lays out a ring and another joins rings by index and closes both
 * ends, so the two must agree on the number of rings and the order of points.
 */
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { VertexData } from '@babylonjs/core/Meshes/mesh.vertexData.js';
import type { Scene } from '@babylonjs/core/scene.js';

/**
 * The order follows the quarter turns in outline: sign pair 0 is swept from 0 to 90 degrees, pair
 * 1 from 90 to 180. Another order would make the outline cross itself.
 */
const CORNER_SIGNS = [
  [1, 1],
  [-1, 1],
  [-1, -1],
  [1, -1],
] as const;
const CORNER_POINTS = 4;
const RING_POINTS = CORNER_SIGNS.length * CORNER_POINTS;
const RINGS = 4;
const BEVEL_SHARE = 0.45;

/** A box centred on its origin, with rounded vertical edges and bevelled rims. */
export function createRoundedBox(
  name: string,
  width: number,
  height: number,
  depth: number,
  radius: number,
  scene: Scene,
): Mesh {
  const mesh = new Mesh(name, scene);
  roundedBoxShape(width, height, depth, radius).applyToMesh(mesh);
  return mesh;
}

export function roundedBoxShape(
  width: number,
  height: number,
  depth: number,
  radius: number,
): VertexData {
  // The limits keep a straight stretch on each side and the two bevels apart. With width and depth
  // 1, height 0.2 and radius 0.1, the height wins: the corner is about 0.095, the bevel 0.043, and
  // the middle rings lie at -0.057 and 0.057.
  const corner = Math.min(radius, width / 3, depth / 3, height / 2.1);
  const bevel = BEVEL_SHARE * corner;
  const ring = (inset: number) => outline(width, depth, corner, inset);
  const rings = [
    { y: -height / 2, inset: bevel },
    { y: -height / 2 + bevel, inset: 0 },
    { y: height / 2 - bevel, inset: 0 },
    { y: height / 2, inset: bevel },
  ];
  const shape = new VertexData();
  shape.positions = rings.flatMap(({ y, inset }) => ring(inset).flatMap(({ x, z }) => [x, y, z]));
  // Every ring takes the coordinates of the full outline, as if seen from above, so a texture
  // doesn't change up the sides.
  shape.uvs = rings.flatMap(() =>
    ring(0).flatMap(({ x, z }) => [x / width + 0.5, z / depth + 0.5]),
  );
  shape.indices = triangles();
  shape.normals = [];
  VertexData.ComputeNormals(shape.positions, shape.indices, shape.normals);
  return shape;
}

function outline(width: number, depth: number, radius: number, inset: number) {
  return CORNER_SIGNS.flatMap(([signX, signZ], corner) =>
    Array.from({ length: CORNER_POINTS }, (_, point) => {
      // Dividing by one less than the point count includes both ends of the quarter: 0, 30, 60 and
      // 90 degrees for the first corner.
      const angle = (corner + point / (CORNER_POINTS - 1)) * (Math.PI / 2);
      return {
        x: signX * (width / 2 - radius) + (radius - inset) * Math.cos(angle),
        z: signZ * (depth / 2 - radius) + (radius - inset) * Math.sin(angle),
      };
    }),
  );
}

/** Wound so that the faces look outwards in the left-handed scene. */
function triangles(): number[] {
  const indices: number[] = [];
  const topRing = (RINGS - 1) * RING_POINTS;
  for (let below = 0; below < topRing; below += RING_POINTS) {
    const above = below + RING_POINTS;
    for (let point = 0; point < RING_POINTS; point++) {
      const next = (point + 1) % RING_POINTS;
      indices.push(below + point, below + next, above + point);
      indices.push(below + next, above + next, above + point);
    }
  }
  // Each end is a fan from its ring's first point, which works because the outline is convex. The
  // bottom is wound the opposite way to the top, as it faces down.
  for (let point = 1; point < RING_POINTS - 1; point++) {
    indices.push(0, point + 1, point);
    indices.push(topRing, topRing + point, topRing + point + 1);
  }
  return indices;
}
