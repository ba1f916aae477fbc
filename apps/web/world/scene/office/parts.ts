// Built pieces are put together as plain vertex data, so that only the finished, merged mesh ever
// reaches the scene and the graphics card.
import { Matrix, Quaternion, Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { CreateBoxVertexData } from '@babylonjs/core/Meshes/Builders/boxBuilder.js';
import { CreateCylinderVertexData } from '@babylonjs/core/Meshes/Builders/cylinderBuilder.js';
import { CreateDiscVertexData } from '@babylonjs/core/Meshes/Builders/discBuilder.js';
import { CreatePlaneVertexData } from '@babylonjs/core/Meshes/Builders/planeBuilder.js';
import { CreateSphereVertexData } from '@babylonjs/core/Meshes/Builders/sphereBuilder.js';
import { CreateTorusVertexData } from '@babylonjs/core/Meshes/Builders/torusBuilder.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { VertexData } from '@babylonjs/core/Meshes/mesh.vertexData.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { MaterialLibrary } from '#world/scene/materials.ts';

export type Triple = readonly [x: number, y: number, z: number];

export interface Part {
  name: string;
  /** A name that the material library knows, or a colour text. */
  material: string;
  shape: VertexData;
}

export const SIDES = [-1, 1] as const;
const THINNEST_BOX_M = 0.001;

export function box(...size: Triple): VertexData {
  const [width, height, depth] = size.map((length) => Math.max(THINNEST_BOX_M, length));
  return CreateBoxVertexData({ width, height, depth });
}

export function cylinder(
  diameter: number,
  height: number,
  { top = diameter, sides = 12 } = {},
): VertexData {
  return CreateCylinderVertexData({
    diameterBottom: diameter,
    diameterTop: top,
    height,
    tessellation: sides,
  });
}

export function ellipsoid([diameterX, diameterY, diameterZ]: Triple, segments: number): VertexData {
  return CreateSphereVertexData({ diameterX, diameterY, diameterZ, segments });
}

/** Lies flat, its axis upright. */
export function torus(diameter: number, thickness: number, sides: number): VertexData {
  return CreateTorusVertexData({ diameter, thickness, tessellation: sides });
}

/** Stands upright and faces -z. */
export function disc(radius: number, sides: number): VertexData {
  return CreateDiscVertexData({ radius, tessellation: sides });
}

/** Stands upright and faces -z. */
export function plane(width: number, height: number): VertexData {
  return CreatePlaneVertexData({ width, height });
}

/** `shape` with its centre `at` a point, after a `turn` in radians about each axis. */
export function part(
  name: string,
  shape: VertexData,
  at: Triple,
  material: string,
  turn?: Triple,
): Part {
  return { name, material, shape: shape.transform(placement(at, turn)) };
}

/** Carries parts that were laid out about their own origin to their place in the piece. */
export function moved(parts: readonly Part[], at: Triple, turn?: Triple): readonly Part[] {
  const matrix = placement(at, turn);
  for (const { shape } of parts) shape.transform(matrix);
  return parts;
}

export function times<T>(count: number, make: (index: number) => T): T[] {
  return Array.from({ length: count }, (_, index) => make(index));
}

export function mergedMesh(name: string, parts: readonly Part[], scene: Scene): Mesh {
  const mesh = new Mesh(name, scene);
  const [first, ...others] = parts.map(({ shape }) => shape);
  first?.merge(others, true).applyToMesh(mesh);
  mesh.receiveShadows = true;
  return mesh;
}

/** One mesh, and so one draw call, for each material; it is named after its first part. */
export function meshesByMaterial(
  ownerId: string,
  parts: readonly Part[],
  scene: Scene,
  materials: MaterialLibrary,
): Mesh[] {
  return [...new Set(parts.map(({ material }) => material))].map((material) => {
    const group = parts.filter((member) => member.material === material);
    const mesh = mergedMesh(`${ownerId}:${group[0]?.name}`, group, scene);
    mesh.material = materials.get(material);
    return mesh;
  });
}

function placement(at: Triple, turn: Triple = [0, 0, 0]): Matrix {
  return Matrix.Compose(Vector3.One(), Quaternion.FromEulerAngles(...turn), new Vector3(...at));
}
