/*
 * Changes PBR materials in place, choosing the change by the material's name. The name loses any
 * prefix up to its last colon, and the rest is tried against an ordered table of rules. Materials
 * already seen are remembered and skipped, and a name that no rule knows keeps its finish apart
 * from specular anti-aliasing.
 */
import type { Material } from '@babylonjs/core/Materials/material.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import { clamp } from '#rules/office/geometry/plane.ts';
import { floorTexture } from './floor-texture.ts';
import { isColourText, linearColour } from './palette.ts';

interface TuningRule {
  appliesTo(key: string): boolean;
  tune(material: PBRMaterial): void;
}

/** Avatars and assistant characters arrive finished. */
const CHARACTER_KEY = /^(VLK|ALN)_/;

/** In order of precedence: a material takes the first rule that applies, and only that. */
const RULES: readonly TuningRule[] = [
  {
    // The underscore matters: VK_oak matches here, while vkOak falls through to the oak floor rule
    // further down. A name such as VK_oak_glass also stops here and never reaches the glass rule.
    appliesTo: (key) => /VK_(oak|walnut|ash|maple|wood)|^woodOak$/i.test(key),
    tune(material) {
      material.albedoColor = material.albedoColor.multiplyByFloats(1.1, 1.06, 1);
      material.roughness = 0.52;
      material.metallic = 0;
    },
  },
  {
    appliesTo: (key) =>
      /VK_(up_|felt|fabric|wool|cushion|carpet|rug|textile)|^(fabric|carpet|rug)/i.test(key),
    tune(material) {
      material.roughness = 0.94;
      material.metallic = 0;
      material.sheen.isEnabled = true;
      material.sheen.intensity = 0.32;
      material.sheen.color = Color3.White();
      material.sheen.roughness = 0.55;
    },
  },
  {
    appliesTo: (key) => /VK_(foliage|leaf|grass|ivy)|^(leaf|green)$/i.test(key),
    tune(material) {
      material.albedoColor = material.albedoColor.multiplyByFloats(1.02, 1.1, 1);
      material.roughness = 0.55;
      // Turns the normal round on back faces, so that a thin leaf is lit properly from behind too.
      material.twoSidedLighting = true;
    },
  },
  {
    appliesTo: (key) => /glass/i.test(key),
    tune(material) {
      material.albedoColor = linearColour('#eef3f1');
      // An opaque pane with alpha 1 comes down to 0.16, one at 0.05 goes up to 0.1, and 0.12
      // stays.
      material.alpha = clamp(material.alpha, 0.1, 0.16);
      material.roughness = 0.03;
      material.metallic = 0;
      material.environmentIntensity = 1.35;
      // These two keep reflections and highlights visible on a pane that is otherwise almost
      // transparent.
      material.useRadianceOverAlpha = true;
      material.useSpecularOverAlpha = true;
    },
  },
  {
    appliesTo: (key) =>
      /^metalBlack$|VK_(black_metal|metal_black|steel_black|frame_black)/i.test(key),
    tune(material) {
      material.albedoColor = linearColour('#2a2d2b');
      material.metallic = 0.55;
      material.roughness = 0.38;
    },
  },
  {
    appliesTo: (key) => key === 'vkMarble' || key === 'floor',
    tune(material) {
      material.albedoTexture = floorTexture(material.getScene(), 'stone');
      // The colour multiplies the texture, so white shows the stone unchanged.
      material.albedoColor = Color3.White();
      polish(material);
    },
  },
  { appliesTo: (key) => key === 'vkTerrazzo', tune: polish },
  {
    appliesTo: (key) => key === 'vkOak' || key === 'oakFloor',
    tune(material) {
      material.albedoTexture = floorTexture(material.getScene(), 'oak');
      material.albedoColor = Color3.White();
      material.roughness = 0.46;
    },
  },
  {
    appliesTo: (key) => key === 'vkDeck',
    tune(material) {
      // Replaces the colour instead of multiplying it. Values above 1 brighten any texture the
      // material has, blue the most.
      material.albedoColor = new Color3(1.02, 1.08, 1.16);
      material.roughness = 0.55;
    },
  },
  {
    appliesTo: (key) => key === 'woodDark',
    tune(material) {
      material.albedoColor = linearColour('#a07a55');
      material.roughness = 0.55;
    },
  },
  {
    appliesTo: (key) => key === 'concrete',
    tune(material) {
      material.albedoColor = linearColour('#d9d1c5');
      material.roughness = 0.9;
    },
  },
  {
    appliesTo: (key) => isColourText(key) || /^whiteWall$|VK_(plaster|paint|white)/i.test(key),
    // Only the finish changes here; the colour stays as the material brought it.
    tune(material) {
      material.roughness = 0.9;
      material.metallic = 0;
      material.environmentIntensity = 2.1;
    },
  },
];

/** Some rules multiply, so a second pass would change the colour again. */
const tuned = new WeakSet<Material>();

/** Gives a material the finish that its name stands for, so that all models look alike. */
export function tuneMaterial(material: Material): void {
  if (!(material instanceof PBRMaterial) || tuned.has(material)) return;
  // Marked before the name is read, so characters and unmatched names are not looked at again
  // either. The set is weak and doesn't keep discarded materials in memory.
  tuned.add(material);
  // Loaded models have it. Any material without would need a shader of its own.
  material.enableSpecularAntiAliasing = true;
  // A name like "pack:VK_oak" gives "VK_oak". Without a colon lastIndexOf returns -1, so the slice
  // starts at 0 and keeps the whole name.
  const key = material.name.slice(material.name.lastIndexOf(':') + 1);
  if (CHARACTER_KEY.test(key)) return;
  RULES.find((rule) => rule.appliesTo(key))?.tune(material);
}

/**
 * Sets neither texture nor colour, so terrazzo keeps its own, while the marble rule sets both
 * before calling this.
 */
function polish(material: PBRMaterial): void {
  material.roughness = 0.34;
  material.environmentIntensity = 0.7;
}
