// The 3D engine without any of our code, loading model files one by one. The baseline of entering.
import '@babylonjs/loaders/glTF/2.0/glTFLoader.js';
import '@babylonjs/loaders/glTF/2.0/Extensions/KHR_mesh_quantization.js';
import { FreeCamera } from '@babylonjs/core/Cameras/freeCamera.js';
import { Engine } from '@babylonjs/core/Engines/engine.js';
import { HemisphericLight } from '@babylonjs/core/Lights/hemisphericLight.js';
import { LoadAssetContainerAsync } from '@babylonjs/core/Loading/sceneLoader.js';
import { Vector3 } from '@babylonjs/core/Maths/math.vector.js';
import { Scene } from '@babylonjs/core/scene.js';

declare global {
  interface Window {
    /** The model file of every piece, set before the page loads. */
    pieces: string[];
  }
}

const engine = new Engine(document.body.appendChild(document.createElement('canvas')), true);
const scene = new Scene(engine);
new FreeCamera('camera', new Vector3(0, 10, -10), scene).setTarget(Vector3.Zero());
new HemisphericLight('daylight', Vector3.Up(), scene);

async function place(file: string): Promise<void> {
  const model = await LoadAssetContainerAsync(file, scene);
  model.addAllToScene();
  const [, ...copies] = window.pieces.filter((piece) => piece === file);
  for (const _ of copies)
    model.instantiateModelsToScene(undefined, false, { doNotInstantiate: false });
}

void Promise.all([...new Set(window.pieces)].map(place)).then(async () => {
  await scene.whenReadyAsync();
  scene.render();
  requestAnimationFrame(() => performance.mark('shown'));
});
