import { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { Scene } from '@babylonjs/core/scene.js';

/** Marks the player and the builder's selection until the user's own accent is known. */
export const DEFAULT_ACCENT = '#6469ff';

/** For markers, which show their emissive colour whatever light falls on them. */
export function unlitMaterial(
  name: string,
  scene: Scene,
  colour = Color3.Black(),
): StandardMaterial {
  const material = new StandardMaterial(name, scene);
  material.disableLighting = true;
  material.emissiveColor = colour;
  return material;
}
