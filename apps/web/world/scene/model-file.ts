import '@babylonjs/loaders/glTF/2.0/glTFLoader.js';
import '@babylonjs/loaders/glTF/2.0/Extensions/EXT_texture_webp.js';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_materials_emissive_strength.js';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_materials_unlit.js';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_mesh_quantization.js';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_texture_transform.js';
import type { AssetContainer } from '@babylonjs/core/assetContainer.js';
import { LoadAssetContainerAsync } from '@babylonjs/core/Loading/sceneLoader.js';
import type { Scene } from '@babylonjs/core/scene.js';

/** Reads a glTF binary, whatever its address ends in. Nothing of it is in the scene yet. */
export function loadModelFile(
  url: string,
  bytes: Uint8Array,
  scene: Scene,
): Promise<AssetContainer> {
  return LoadAssetContainerAsync(bytes, scene, {
    // For the pictures that a file may name beside itself.
    rootUrl: url.slice(0, url.lastIndexOf('/') + 1),
    pluginExtension: '.glb',
    pluginOptions: {
      gltf: {
        // Callers decide themselves which meshes become instances.
        createInstances: false,
      },
    },
  });
}
