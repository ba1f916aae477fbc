/*
 * Builds the surface that a panel's picture is shown on: a plain plane without a radius, otherwise
 * a strip of upright columns along an arc. Each step adds a bottom and a top vertex, and two
 * triangles join them to the next pair.
 */
import { CreatePlane } from '@babylonjs/core/Meshes/Builders/planeBuilder.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { VertexData } from '@babylonjs/core/Meshes/mesh.vertexData.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { toDegrees } from '#rules/office/geometry/plane.ts';
import { curvePoint } from './panel-curve.ts';

const DEGREES_PER_COLUMN = 2;
const FEWEST_COLUMNS = 8;

/** In metres. Equal distances on the canvas stay equal on the surface; it faces -z. */
export function createCurvedPanelMesh(
  name: string,
  width: number,
  height: number,
  radius: number,
  scene: Scene,
): Mesh {
  if (radius === 0) return CreatePlane(name, { width, height }, scene);

  const arc = toDegrees(width / radius);
  // A panel 1.1 m wide at radius 1.45 m spans about 43.5 degrees and gets 22 columns; a narrow one
  // still gets 8.
  const columns = Math.max(FEWEST_COLUMNS, Math.ceil(arc / DEGREES_PER_COLUMN));
  const positions: number[] = [];
  const normals: number[] = [];
  const uvs: number[] = [];
  const indices: number[] = [];
  for (let column = 0; column <= columns; column++) {
    const u = column / columns;
    const along = width * (u - 0.5);
    const { x, z } = curvePoint(along, radius);
    // Points back at the axis of the cylinder; in the middle that is (0, 0, -1).
    const normal = [-Math.sin(along / radius), 0, -Math.cos(along / radius)];
    positions.push(x, -height / 2, z, x, height / 2, z);
    normals.push(...normal, ...normal);
    uvs.push(u, 0, u, 1);
    const bottom = 2 * column;
    // The last pair of vertices has no neighbour to be joined to.
    if (column < columns) {
      indices.push(bottom, bottom + 2, bottom + 3, bottom, bottom + 3, bottom + 1);
    }
  }

  const mesh = new Mesh(name, scene);
  Object.assign(new VertexData(), { positions, normals, uvs, indices }).applyToMesh(mesh);
  return mesh;
}
