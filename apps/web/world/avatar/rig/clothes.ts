/*
 * Puts loaded models on one person: the base avatar or a complete model, and single wardrobe
 * pieces on the same skeleton. Both ways first fit the model's surfaces to the figure, then create
 * a mesh for each surface with a copied material in the person's colours. The loaded model is
 * shared, so a colour is set on the copy and not on the model's own material. What was created is
 * returned to the caller, who can then have covered surfaces hidden across all the pieces worn.
 */
import type { AssetContainer } from '@babylonjs/core/assetContainer.js';
import type { Skeleton } from '@babylonjs/core/Bones/skeleton.js';
import { VertexBuffer } from '@babylonjs/core/Buffers/buffer.js';
import type { Material } from '@babylonjs/core/Materials/material.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import type { Mesh } from '@babylonjs/core/Meshes/mesh.js';
import type { TransformNode } from '@babylonjs/core/Meshes/transformNode.js';
import type { Scene } from '@babylonjs/core/scene.js';
import type { CharacterRecipe } from '#rules/avatar/recipe.ts';
import { type FigureName, figureOf } from '#world/avatar/figure.ts';
import type { WardrobeItem } from '#world/avatar/wardrobe.ts';
import { linearColour } from '#world/scene/palette.ts';
import { loadCharacterModel } from './model-cache.ts';
import {
  createSurfaceMesh,
  drawnMeshes,
  fitSurfaces,
  type Mount,
  type Surface,
} from './surfaces.ts';

/** A surface on one person. */
export interface WornSurface {
  /**
   * Holds the notes on region and covering that `hideCoveredSurfaces` reads.
   */
  surface: Surface;
  mesh: Mesh;
}

export interface Worn {
  surfaces: WornSurface[];
  meshes: Mesh[];
  /** The person's own copies, in their colours. */
  materials: Material[];
}

/** All that a model says of a material without pictures; the engine's `clone` copies hundreds more. */
const PLAIN_PROPERTIES = [
  'albedoColor',
  'emissiveColor',
  'metallic',
  'roughness',
  'alpha',
  'alphaCutOff',
  'transparencyMode',
  'backFaceCulling',
  'twoSidedLighting',
  'enableSpecularAntiAliasing',
] as const;

/**
 * Looked for anywhere in a mesh name, not just at its start. The name of the style follows
 * directly.
 */
const HAIR_MESH_PREFIX = 'VLK_Hair_';

export const isHair = (source: Mesh) => source.name.includes(HAIR_MESH_PREFIX);

/** The base avatar brings every style, and the wardrobe has more, which take their place. */
export function isChosenHair({ name }: Mesh, { velHair = 'Sweep', velWardrobe }: CharacterRecipe) {
  // A hairstyle from the wardrobe rules out all of the base avatar's. Otherwise the name must
  // contain prefix and style, "VLK_Hair_Sweep" when the recipe names none; a longer name that goes
  // on after the style matches as well.
  return !velWardrobe?.hair && name.includes(HAIR_MESH_PREFIX + velHair);
}

/** The meshes of the base avatar or of a complete model, in the colours of the recipe. */
export function wearModel(
  name: string,
  model: AssetContainer,
  mount: Mount,
  recipe: CharacterRecipe,
  isWanted?: (source: Mesh) => boolean,
): Worn {
  // Whatever is not hair goes into the slot "skin", eyes and built-in clothing included; their
  // materials decide the colour.
  const surfaces = fitSurfaces(model, mount.skeleton, figureOf(recipe), isWanted);
  return wear(name, surfaces, mount, ({ source }) => ({
    slot: isHair(source) ? 'hair' : 'skin',
    colour: bodyColour(source.material?.name ?? '', recipe),
  }));
}

/**
 * Goes by the material's name and returns undefined for what should keep the model's own colour,
 * such as an outfit. The first match wins.
 */
function bodyColour(materialName: string, recipe: CharacterRecipe): string | undefined {
  if (materialName.includes('VLK_MAT_Hair')) return recipe.hairColor;
  if (materialName.includes('VLK_MAT_Iris')) return recipe.eyeColor;
  const isSkin = materialName.includes('SourcePBR') && !materialName.includes('Outfit');
  // White is the neutral tint: it multiplies the skin's picture by one and leaves it as it is.
  return isSkin ? (recipe.velSkinTint ?? '#ffffff') : undefined;
}

/** Loads one piece and binds it to the skeleton. An avatar that has gone meanwhile gets nothing. */
export async function wearWardrobeItem(
  scene: Scene,
  name: string,
  item: WardrobeItem,
  modelRoot: TransformNode,
  skeleton: Skeleton,
  colour?: string,
  figure: FigureName = 'masculine',
): Promise<Worn> {
  // Loading may outlast the avatar, so whether it is still there can only be asked afterwards,
  // before anything is created for it.
  const model = await loadCharacterModel(scene, item.file);
  if (modelRoot.isDisposed()) return { surfaces: [], meshes: [], materials: [] };
  // One rigid mesh refuses the whole piece, as it would not follow the bones.
  if (!drawnMeshes(model).every(isSkinned)) {
    throw new Error(`Wardrobe item ${item.id} is not skinned to the Velkari rig`);
  }
  const surfaces = fitSurfaces(model, skeleton, figure);
  return wear(`${name}:${item.id}`, surfaces, { modelRoot, skeleton }, ({ notes }) => ({
    slot: item.slot,
    colour: item.tintable && !notes.keepsColour ? colour : undefined,
  }));
}

function isSkinned(mesh: Mesh): boolean {
  // A skeleton alone is not enough; the vertices must also say which bones they follow.
  return mesh.skeleton !== null && mesh.isVerticesDataPresent(VertexBuffer.MatricesIndicesKind);
}

function wear(
  prefix: string,
  surfaces: readonly Surface[],
  mount: Mount,
  describe: (surface: Surface) => { slot: string; colour: string | undefined },
): Worn {
  // One copy for each material of the model, so surfaces that share a material there share the
  // copy here.
  const copies = new Map<Material, Material | null>();
  const worn = surfaces.map((surface) => {
    const { slot, colour } = describe(surface);
    const { name, material } = surface.source;
    const mesh = createSurfaceMesh(`${prefix}:${name}`, surface, mount, slot);
    if (material) {
      // The first surface that uses a material settles the colour of its copy; later ones take it
      // as it is.
      mesh.material = copies.get(material) ?? copyMaterial(material, prefix, colour);
      copies.set(material, mesh.material);
    }
    return { surface, mesh };
  });
  return {
    surfaces: worn,
    meshes: worn.map(({ mesh }) => mesh),
    materials: [...copies.values()].filter((copy) => copy !== null),
  };
}

function copyMaterial(material: Material, prefix: string, colour?: string): Material | null {
  const copy = cloneMaterial(material, `${prefix}:${material.name}`);
  // The shader calculates in linear light, so the hex colour is converted first. The colour object
  // is replaced and not changed in place, because a plain copy still shares it with the model.
  if (colour && copy instanceof PBRMaterial) copy.albedoColor = linearColour(colour);
  return copy;
}

function cloneMaterial(material: Material, name: string): Material | null {
  // Without pictures, a new material with the ten listed properties will do; everything else keeps
  // the engine's defaults.
  if (material instanceof PBRMaterial && material.getActiveTextures().length === 0) {
    const plain = new PBRMaterial(name, material.getScene());
    for (const property of PLAIN_PROPERTIES)
      Object.assign(plain, { [property]: material[property] });
    return plain;
  }
  const copy = material.clone(name);
  // A copy gets handles of its own on the model's pictures; the pictures stay with the model.
  const handles = copy?.getActiveTextures().filter((texture) => !material.hasTexture(texture));
  // Disposing a material leaves its textures alone by default, so the copy's own handles have to
  // go here. Those the model itself uses were filtered out before.
  copy?.onDisposeObservable.addOnce(() => {
    for (const handle of handles ?? []) handle.dispose();
  });
  return copy;
}

/** Skin under a shirt, sleeves under a jacket: what is covered is not drawn. */
export function hideCoveredSurfaces(worn: readonly WornSurface[]): void {
  // `isEnabled(false)` looks at the mesh alone and not at its parents, so the result is the same
  // while the whole avatar is hidden. A piece that is itself switched off covers nothing.
  const shown = worn.filter(({ mesh }) => mesh.isEnabled(false));
  // Collected before anything is hidden, so the order of the list does not matter: a shirt under a
  // jacket still hides the skin, even if the jacket hides parts of the shirt.
  const covered = new Set(shown.flatMap(({ surface }) => surface.notes.covers ?? []));
  for (const { surface, mesh } of worn) {
    // Meshes are only switched off here. One that is no longer covered has to be enabled elsewhere
    // before this runs again.
    if (surface.notes.region && covered.has(surface.notes.region)) mesh.setEnabled(false);
  }
}
