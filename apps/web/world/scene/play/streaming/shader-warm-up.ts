/*
 * Prepares shaders before meshes are first seen, in two ways. `warmUpMaterials` reduces the meshes
 * to distinct shader variants, compiles one mesh for each and waits for all of them up to a limit.
 * `readyMeshesInSlices` asks mesh after mesh to get ready and lets the scene draw in between, so
 * it suits a scene already on show.
 */
import type { Material } from '@babylonjs/core/Materials/material.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import { InstancedMesh } from '@babylonjs/core/Meshes/instancedMesh.js';
import { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import { withinLimit } from '#world/scene/within-limit.ts';
import { nextDrawnFrame } from './next-frame.ts';

interface ShaderVariant {
  material: Material;
  mesh: Mesh;
  useInstances: boolean;
}

/**
 * Bounds the wait, not the work: compilations still running then go on in the background.
 */
const WARM_UP_LIMIT_MS = 4000;
const READINESS_SLICE_MS = 4;

/** Compiles the meshes' shaders ahead of their first frame. What fails or is late compiles then. */
export async function warmUpMaterials(
  meshes: readonly AbstractMesh[],
  limitMs = WARM_UP_LIMIT_MS,
): Promise<void> {
  const variants = new Map<string, ShaderVariant>();
  for (const mesh of meshes) {
    const variant = variantOf(mesh);
    if (!variant) continue;
    const key = keyOf(variant);
    // The first mesh with a key stands for all others that share it.
    if (!variants.has(key)) variants.set(key, variant);
  }
  const compilations = [...variants.values()].map(({ material, mesh, useInstances }) =>
    material.forceCompilationAsync(mesh, { useInstances }),
  );
  // `allSettled` keeps one failed compilation from rejecting, or from ending the wait for the
  // rest.
  await withinLimit(Promise.allSettled(compilations), limitMs);
}

/** For a headset, which must go on drawing while the shaders are prepared. */
export async function readyMeshesInSlices(
  meshes: readonly AbstractMesh[],
  isCancelled: () => boolean,
  sliceMs = READINESS_SLICE_MS,
): Promise<void> {
  let sliceStart = performance.now();
  // A copy, since the list may be the scene's own and change while a frame is awaited. For the
  // same reason each mesh is checked for disposal just before it is asked.
  for (const mesh of [...meshes]) {
    if (isCancelled()) return;
    if (mesh.isDisposed()) continue;
    // Asking is what starts the work.
    mesh.isReady(true);
    if (performance.now() - sliceStart <= sliceMs) continue;
    await nextDrawnFrame(mesh.getScene());
    sliceStart = performance.now();
  }
}

function variantOf(placed: AbstractMesh): ShaderVariant | undefined {
  // An instance is drawn with its source's geometry and material, so the source is what gets
  // compiled.
  const mesh = placed instanceof InstancedMesh ? placed.sourceMesh : placed;
  const { material } = mesh;
  if (!material || !(mesh instanceof Mesh)) return undefined;
  if (placed.isDisposed() || mesh.getTotalVertices() === 0) return undefined;
  // True for the source itself as well, once it has instances.
  return { material, mesh, useInstances: mesh.instances.length > 0 || mesh.hasThinInstances };
}

/**
 * Joins what makes shaders differ. Material 7 on an instanced mesh that receives shadows, without
 * skeleton or morph targets, gives "7:0:1:0:1:position,normal,uv".
 */
function keyOf({ material, mesh, useInstances }: ShaderVariant): string {
  const traits = [mesh.skeleton, useInstances, mesh.morphTargetManager, mesh.receiveShadows];
  const flags = traits.map((trait) => (trait ? 1 : 0));
  return [material.uniqueId, ...flags, mesh.getVerticesDataKinds().join(',')].join(':');
}
