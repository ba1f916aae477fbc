import type { Material } from '@babylonjs/core/Materials/material.js';
import type { MaterialLibrary } from '#world/scene/materials.ts';
import { DISPLAY_MATERIAL_PREFIX } from '#world/scene/office/mesh-tags.ts';

/** Keyed by both lines, so that displays which say the same share it and an edit shows. */
export function titleMaterial(
  materials: MaterialLibrary,
  title: string,
  subtitle: string,
): Material {
  const key = `${DISPLAY_MATERIAL_PREFIX}${title}:${subtitle}`;
  return materials.text(key, title, subtitle, undefined, undefined, 1024, 512);
}
