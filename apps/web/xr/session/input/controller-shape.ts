/*
 * Builds a simple controller from a capsule and a glowing ring, and takes it apart again. The
 * body's material is passed in and shared, while the ring gets one under its own name, and that
 * difference decides how each is disposed of.
 */
import { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { CreateCapsule } from '@babylonjs/core/Meshes/Builders/capsuleBuilder.js';
import { CreateTorus } from '@babylonjs/core/Meshes/Builders/torusBuilder.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';

/** After the office, so that furniture does not swallow the wearer's hands. */
const RENDERING_GROUP = 1;
/**
 * In metres, as everywhere in a WebXR scene.
 */
const BODY = { radius: 0.022, height: 0.11, tessellation: 12, subdivisions: 2 };
const RING = { diameter: 0.06, thickness: 0.006, tessellation: 24 };
const ACCENT = '#3ddc84';

/** One for all controllers. */
export function controllerMaterial(scene: Scene): StandardMaterial {
  const material = new StandardMaterial('xr:controller-material', scene);
  material.diffuseColor = new Color3(0.13, 0.14, 0.18);
  material.emissiveColor = new Color3(0.08, 0.09, 0.13);
  material.specularColor = new Color3(0.3, 0.3, 0.35);
  return material;
}

/** Plain enough for every make. */
export function buildController(id: string, grip: TransformNode, material: StandardMaterial): Mesh {
  const scene = grip.getScene();
  const body = CreateCapsule(`xr:controller:${id}`, BODY, scene);
  body.material = material;
  body.parent = grip;
  // A capsule stands along y. About 69 degrees around x lays it almost flat along the grip.
  body.rotation.x = Math.PI / 2.6;
  body.position.z = -0.015;

  const ring = CreateTorus(`xr:controller-ring:${id}`, RING, scene);
  const colour = Color3.FromHexString(ACCENT);
  ring.material = unlitMaterial(`xr:controller-ring-material:${id}`, scene, colour);
  ring.parent = body;
  // Measured along the tilted body, whose half length is 0.055, so the ring sits close to one end.
  ring.position.y = 0.05;

  for (const mesh of [body, ring]) {
    // Otherwise the wearer's own laser could hit the controller it starts from.
    mesh.isPickable = false;
    mesh.renderingGroupId = RENDERING_GROUP;
  }
  return body;
}

export function disposeController(body: Mesh): void {
  // The second argument disposes of the material too. This has to come before the body, whose own
  // disposal would take the ring but leave that material behind.
  for (const ring of body.getChildMeshes()) ring.dispose(false, true);
  // Its material serves the other hand too.
  body.dispose();
}
