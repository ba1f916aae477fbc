import type { AssetContainer } from '@babylonjs/core/assetContainer.js';
import { LoadAssetContainerAsync } from '@babylonjs/core/Loading/sceneLoader.js';
import type { AbstractMesh } from '@babylonjs/core/Meshes/abstractMesh.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { GLTFLoaderAnimationStartMode } from '@babylonjs/loaders/glTF/glTFFileLoader.js';
import { lastingAddress } from '#world/scene/lasting-address.ts';
import '@babylonjs/loaders/glTF/2.0/glTFLoader.js';
import '@babylonjs/loaders/glTF/2.0/glTFLoaderAnimation.js';
import '@babylonjs/loaders/glTF/2.0/Extensions/ExtrasAsMetadata.js';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_mesh_quantization.js';

const loadsByScene = new WeakMap<Scene, Map<string, Promise<AssetContainer>>>();

/** One load per scene and address, released with the scene. A failed load is tried anew. */
export function loadCharacterModel(scene: Scene, url: string): Promise<AssetContainer> {
  const loads = loadsByScene.get(scene) ?? new Map<string, Promise<AssetContainer>>();
  loadsByScene.set(scene, loads);
  let load = loads.get(url);
  if (!load) {
    load = loadInto(scene, url).catch((failure: unknown) => {
      loads.delete(url);
      throw failure;
    });
    loads.set(url, load);
  }
  return load;
}

async function loadInto(scene: Scene, url: string): Promise<AssetContainer> {
  const closed = new Promise<never>((_, reject) => {
    // The loader never answers once its scene is gone.
    scene.onDisposeObservable.addOnce(() => {
      reject(new Error('Avatar scene was closed during loading'));
    });
  });
  const loading = LoadAssetContainerAsync(lastingAddress(url), scene, {
    pluginExtension: '.glb',
    pluginOptions: {
      gltf: { animationStartMode: GLTFLoaderAnimationStartMode.NONE, onMeshLoaded: prepareSource },
    },
  }).then((model) => {
    // From here on the model itself follows the scene's end.
    if (scene.isDisposed) model.dispose();
    return model;
  });
  return Promise.race([closed, loading]);
}

/** It lends its vertices and is never drawn: no texture for its other figure, and no bounds. */
function prepareSource(mesh: AbstractMesh): void {
  if (mesh.morphTargetManager) mesh.morphTargetManager.useTextureToStoreTargets = false;
  mesh.refreshBoundingInfo = () => mesh;
}
