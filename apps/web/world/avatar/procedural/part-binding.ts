/*
 * Puts a part's loaded model on a figure by copying its meshes and tying them to the figure's
 * skeleton. Each copy is first flattened, so its vertices hold the model's placement, and then
 * bound, either through its own joint weights or to a single bone.
 */
import type { Skeleton } from '@babylonjs/core/Bones/skeleton.js';
import { VertexBuffer } from '@babylonjs/core/Buffers/buffer.js';
import { Matrix } from '@babylonjs/core/Maths/math.vector.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { CharacterPart } from '#rules/avatar/recipe.ts';
import { boneNames, remapJoints } from '#world/avatar/rig/joints.ts';
import { loadCharacterModel } from '#world/avatar/rig/model-cache.ts';
import { fixToBone } from './skeleton.ts';

const JOINT_KINDS = [VertexBuffer.MatricesIndicesKind, VertexBuffer.MatricesIndicesExtraKind];

/** Binds a part's model to a figure. No meshes when it has none, or the figure has gone. */
export async function attachCharacterPart(
  scene: Scene,
  part: CharacterPart,
  root: TransformNode,
  skeleton: Skeleton,
): Promise<Mesh[]> {
  if (!part.model) return [];
  const model = await loadCharacterModel(scene, part.model);
  // The figure may have been disposed of while the model was loading, so this check has to follow
  // the await.
  if (root.isDisposed() || scene.isDisposed) return [];

  const meshes: Mesh[] = [];
  try {
    for (const source of model.meshes) {
      if (!(source instanceof Mesh) || source.getTotalVertices() === 0) continue;
      const mesh = flatCopy(source, `${root.name}:${part.id}:${source.name}`, root);
      // Listed before binding, so that a mesh whose binding throws is disposed of with the others.
      meshes.push(mesh);
      bind(mesh, part, skeleton);
    }
    return meshes;
  } catch (failure) {
    for (const mesh of meshes) mesh.dispose();
    throw failure;
  }
}

/** With vertices of its own, which lie where the model's nodes put the original's. */
function flatCopy(source: Mesh, name: string, parent: TransformNode): Mesh {
  // Clones share geometry, and baking or remapping would otherwise alter the source model.
  // Children are not cloned, since the loop visits the model's meshes itself.
  const mesh = source.clone(name, parent, true).makeGeometryUnique();
  mesh.bakeTransformIntoVertices(source.computeWorldMatrix(true));
  // The placement is now in the vertices; leaving it on the node too would apply it twice.
  mesh.position.setAll(0);
  mesh.scaling.setAll(1);
  mesh.rotationQuaternion = null;
  mesh.rotation.setAll(0);
  return mesh;
}

function bind(mesh: Mesh, part: CharacterPart, skeleton: Skeleton): void {
  if (mesh.skeleton && mesh.isVerticesDataPresent(VertexBuffer.MatricesIndicesKind)) {
    // Joint indices count bones in the model's own order, so they are translated by name. This
    // needs the copy's original skeleton, which is replaced further down.
    const [sourceNames, targetNames] = [boneNames(mesh.skeleton), boneNames(skeleton)];
    for (const kind of JOINT_KINDS) {
      const joints = mesh.getVerticesData(kind);
      if (joints) mesh.setVerticesData(kind, remapJoints(joints, sourceNames, targetNames));
    }
  } else {
    if (!part.attachmentBone) throw new Error(`Unskinned part requires attachmentBone: ${part.id}`);
    // The offset goes into the vertices before the mesh is fixed to its bone.
    mesh.bakeTransformIntoVertices(Matrix.Translation(...part.offset));
    fixToBone(mesh, skeleton, part.attachmentBone);
  }
  mesh.skeleton = skeleton;
  mesh.receiveShadows = true;
  mesh.isPickable = false;
  // Bones can move vertices outside the mesh's resting bounds, and culling by those could hide a
  // visible part.
  mesh.alwaysSelectAsActiveMesh = true;
  mesh.metadata = { characterSlot: part.slot };
}
