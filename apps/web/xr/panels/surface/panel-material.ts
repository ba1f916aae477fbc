import { ImageProcessingConfiguration } from '@babylonjs/core/Materials/imageProcessingConfiguration.js';
import type { StandardMaterial } from '@babylonjs/core/Materials/standardMaterial.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { unlitMaterial } from '#world/scene/play/unlit-material.ts';

/** Behind it are the office and the controllers, before it only what covers the whole view. */
export const PANEL_RENDERING_GROUP = 2;

/** Shows colours as the theme has them, whatever light and tone the office has. */
export function panelMaterial(name: string, scene: Scene): StandardMaterial {
  const material = unlitMaterial(name, scene);
  material.fogEnabled = false;
  material.imageProcessingConfiguration = new ImageProcessingConfiguration();
  return material;
}
