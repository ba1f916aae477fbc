import type { Scene } from '@babylonjs/core/scene.js';

const LASER_MATERIALS = ['laserPointerMat', 'targetMat'];
const EYE_TEXTURE = 'XR renderTargetTexture';

/** Every session leaves the 3D engine's own lasers and eye textures in the scene. */
export function releaseLeftovers(scene: Scene): void {
  for (const texture of scene.textures.filter(({ name }) => name === EYE_TEXTURE)) {
    // Its pixels belong to the browser, and went with the session.
    scene.removeTexture(texture);
  }
  // The lasers themselves go with the next frame.
  scene.onAfterRenderObservable.addOnce(() => {
    const inUse = new Set(scene.meshes.map(({ material }) => material));
    for (const material of [...scene.materials]) {
      if (LASER_MATERIALS.includes(material.name) && !inUse.has(material)) material.dispose();
    }
  });
}
