import type { Material } from '@babylonjs/core/Materials/material.js';
import { PBRMaterial } from '@babylonjs/core/Materials/PBR/pbrMaterial.js';
import type { IGLTFLoaderExtension } from '@babylonjs/loaders/glTF/2.0/glTFLoaderExtension.js';
import { registerGLTFExtension } from '@babylonjs/loaders/glTF/2.0/glTFLoaderExtensionRegistry.js';
import type { IMaterial } from '@babylonjs/loaders/glTF/2.0/glTFLoaderInterfaces.js';

declare module '@babylonjs/loaders/glTF/glTFFileLoader.js' {
  interface GLTFLoaderExtensionOptions {
    sharedMaterials: { from?: SharedMaterials };
  }
}

const NAME = 'sharedMaterials';
const WHITE = [1, 1, 1];

/**
 * Every file of our own pack brings the same few materials, pictures included. Handed those of
 * earlier files, the loader neither builds them nor decodes their pictures again.
 */
export class SharedMaterials implements IGLTFLoaderExtension {
  readonly name = NAME;
  readonly enabled = true;
  readonly #byKey = new Map<string, Material>();

  /** As they came from a file that has loaded completely, before any tuning. */
  add(materials: readonly Material[]): void {
    for (const material of materials.filter((made) => made instanceof PBRMaterial)) {
      const key = keyOf(material.name, material.albedoColor.asArray());
      if (!this.#byKey.has(key)) this.#byKey.set(key, material);
    }
  }

  has(material: Material): boolean {
    return [...this.#byKey.values()].includes(material);
  }

  createMaterial(_context: string, wanted: IMaterial): Material | null {
    const colour = wanted.pbrMetallicRoughness?.baseColorFactor ?? WHITE;
    return this.#byKey.get(keyOf(wanted.name, colour)) ?? null;
  }

  loadMaterialPropertiesAsync(_context: string, _wanted: IMaterial, made: Material) {
    return this.has(made) ? Promise.resolve() : null;
  }

  dispose(): void {
    // Each loader calls this when its file is done, and the next file still needs the materials.
  }
}

function keyOf(name: string | undefined, [red, green, blue]: readonly number[]): string {
  return [name, red, green, blue].join();
}

// The loader takes extensions only from this list, and asks it for every file.
registerGLTFExtension(
  NAME,
  false,
  (loader) => loader.parent.extensionOptions.sharedMaterials?.from ?? new SharedMaterials(),
);
