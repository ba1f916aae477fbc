/*
 * Makes engine materials from the notes in pack files and hands the same object to every model
 * that asks for the same name and base colour. Pictures are shared likewise, by image name, across
 * materials and files. A file's bytes are read only when a material or picture is new, so the
 * first file to bring one decides how it looks. Materials and pictures belong to this class and
 * live until `dispose`, however many models use them.
 */
import { Material } from '@babylonjs/core/Materials/material.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import { Texture } from '@babylonjs/core/Materials/Textures/texture.js';
import { Color3 } from '@babylonjs/core/Maths/math.color.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { tuneMaterial } from '#world/scene/tune-material.ts';
import { bytesOf, itemAt, type MaterialNotes, type PackFile } from './pack-file.ts';

/** Every file of our own pack brings the same few materials and pictures; each is made once. */
export class PackMaterials {
  readonly #scene: Scene;
  readonly #byKey = new Map<string, PBRMaterial>();
  readonly #pictures = new Map<string, Texture>();

  constructor(scene: Scene) {
    this.#scene = scene;
  }

  get(notes: MaterialNotes, file: PackFile): PBRMaterial {
    // Gives for example `VK_wood 1,0.5,0,1`, or `VK_wood undefined` without a colour. Roughness,
    // pictures and the rest are not in the key, so files must agree on them wherever name and
    // colour are equal.
    const key = `${notes.name} ${notes.pbrMetallicRoughness.baseColorFactor}`;
    const known = this.#byKey.get(key);
    if (known) return known;
    const material = new PBRMaterial(notes.name, this.#scene);
    this.#byKey.set(key, material);
    // Otherwise every property looks through the whole scene for meshes to tell.
    material.atomicMaterialsUpdate(() => this.#finish(material, notes, file));
    return material;
  }

  dispose(): void {
    for (const material of this.#byKey.values()) material.dispose();
    // Disposing of a material leaves its textures alone, hence this second round.
    for (const picture of this.#pictures.values()) picture.dispose();
  }

  /** As the engine's loader would make it, so that both share their shaders. */
  #finish(material: PBRMaterial, notes: MaterialNotes, file: PackFile): void {
    const { baseColorFactor, baseColorTexture, roughnessFactor, metallicFactor } =
      notes.pbrMetallicRoughness;
    material.roughness = roughnessFactor;
    material.metallic = metallicFactor;
    // Reads the first three numbers only; the fourth, the opacity, counts just for blended
    // materials below.
    material.albedoColor = Color3.FromArray(baseColorFactor ?? [1, 1, 1]);
    material.emissiveColor = Color3.FromArray(notes.emissiveFactor ?? [0, 0, 0]);
    material.transparencyMode = Material.MATERIAL_OPAQUE;
    if (notes.alphaMode === 'BLEND') {
      material.transparencyMode = Material.MATERIAL_ALPHABLEND;
      material.alpha = baseColorFactor?.[3] ?? 1;
    }
    if (notes.doubleSided) {
      material.backFaceCulling = false;
      material.twoSidedLighting = true;
    }
    if (baseColorTexture) {
      material.albedoTexture = this.#picture(baseColorTexture.index, file, { isColour: true });
    }
    if (notes.normalTexture) {
      // A normal map holds directions, not colours, so its numbers must reach the shader without
      // sRGB decoding.
      const { index, scale } = notes.normalTexture;
      material.bumpTexture = this.#picture(index, file, { isColour: false });
      material.bumpTexture.level = scale;
      material.invertNormalMapX = true;
      material.forceIrradianceInFragment = true;
    }
    // Comes last, so that it finds the values from the file in place.
    tuneMaterial(material);
  }

  #picture(index: number, file: PackFile, { isColour }: { isColour: boolean }): Texture {
    const { name, mimeType, bufferView } = itemAt(file.images, itemAt(file.textures, index).source);
    // One name must mean one picture throughout the pack. `isColour` too has effect only when the
    // picture is first made.
    const picture =
      this.#pictures.get(name) ??
      new Texture(`data:furniture/${name}`, this.#scene, {
        buffer: bytesOf(file, bufferView),
        mimeType,
        invertY: false,
        useSRGBBuffer: isColour,
      });
    this.#pictures.set(name, picture);
    return picture;
  }
}
