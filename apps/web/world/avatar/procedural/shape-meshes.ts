/*
 * Turns a figure's measures and recipe into meshes ready for skinning. The makers first describe
 * shapes as plain data, which needs no scene; each shape then becomes a primitive, is placed
 * relative to its bone and fixed to it. Shapes that share slot and colour end in one mesh, which
 * keeps the number of meshes low while a slot can still be hidden on its own. The caller still has
 * to set parent and skeleton on the results.
 */
import type { Skeleton } from '@babylonjs/core/Bones/skeleton.js';
import { CreateCapsule } from '@babylonjs/core/Meshes/Builders/capsuleBuilder.js';
import { CreateCylinder } from '@babylonjs/core/Meshes/Builders/cylinderBuilder.js';
import { CreateSphere } from '@babylonjs/core/Meshes/Builders/sphereBuilder.js';
import { CreateTorus } from '@babylonjs/core/Meshes/Builders/torusBuilder.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { createRoundedBox } from '#world/scene/rounded-box.ts';
import { limbShapes, trunkShapes } from './body-shapes.ts';
import {
  accessoryShapes,
  faceShapes,
  facialHairShapes,
  hairShapes,
  headwearShapes,
} from './head-shapes.ts';
import type { Figure, Shape } from './shape.ts';
import { fixToBone } from './skeleton.ts';

/**
 * The order here is the order of the shapes, and through the map of coats also that of the
 * finished meshes.
 */
const SHAPE_MAKERS = [
  faceShapes,
  trunkShapes,
  limbShapes,
  hairShapes,
  facialHairShapes,
  headwearShapes,
  accessoryShapes,
];

export function shapesOf(figure: Figure): Shape[] {
  return SHAPE_MAKERS.flatMap((make) => make(figure));
}

/** One mesh for each slot and colour, its vertices fixed to their bones. */
export function createShapeMeshes(
  figure: Figure,
  skeleton: Skeleton,
  materials: MaterialLibrary,
): Mesh[] {
  const coats = new Map<string, Mesh[]>();
  for (const shape of shapesOf(figure)) {
    const mesh = createPrimitive(shape, skeleton.getScene());
    // Offset and rotation must be in the vertices before the bone's rest position is added to
    // them. Left on the mesh, they would be applied after the skinning and would not turn with the
    // bone.
    mesh.position.set(...shape.offset);
    mesh.rotation.set(...shape.rotation);
    mesh.bakeCurrentTransformIntoVertices();
    fixToBone(mesh, skeleton, shape.bone);
    mesh.material = materials.get(shape.colour);
    mesh.metadata = { characterSlot: shape.slot };
    // The slot is part of the key, so a shirt and a hat of one colour stay two meshes and a model
    // can replace either.
    const coat = `${shape.slot} ${shape.colour}`;
    coats.set(coat, [...(coats.get(coat) ?? []), mesh]);
  }
  return [...coats.values()].flatMap(merged);
}

function merged(meshes: Mesh[]): Mesh[] {
  // Read before the merge, which disposes its sources and does not carry the slot over to the new
  // mesh.
  const metadata: unknown = meshes[0]?.metadata;
  // The first `true` disposes the sources, the second allows 32-bit indices for large results. A
  // lone mesh, or a merge that gives null, leaves the list as it was.
  const whole = meshes.length > 1 ? Mesh.MergeMeshes(meshes, true, true) : null;
  if (!whole) return meshes;
  whole.metadata = metadata;
  return [whole];
}

/**
 * What the three sizes mean depends on the kind: for a cylinder the third is the bottom diameter,
 * and a torus does not use it.
 */
function createPrimitive({ name, kind, size: [x, y, z] }: Shape, scene: Scene): Mesh {
  switch (kind) {
    case 'sphere':
      return CreateSphere(name, { segments: 10, diameterX: x, diameterY: y, diameterZ: z }, scene);
    case 'capsule': {
      const detail = { tessellation: 10, subdivisions: 1, capSubdivisions: 3 };
      // A capsule is round, so the narrower of width and depth decides: 0.2 by 0.16 gives a radius
      // of 0.08. The height includes the caps.
      return CreateCapsule(name, { height: y, radius: Math.min(x, z) / 2, ...detail }, scene);
    }
    case 'box':
      return createRoundedBox(name, x, y, z, 0.045, scene);
    case 'cylinder': {
      const form = { height: y, diameterTop: x, diameterBottom: z, tessellation: 16 };
      return CreateCylinder(name, form, scene);
    }
    case 'torus':
      return CreateTorus(name, { diameter: x, thickness: y, tessellation: 20 }, scene);
  }
}
