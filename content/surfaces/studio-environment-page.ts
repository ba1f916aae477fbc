import { Engine } from '@babylonjs/core/Engines/engine.js';
import { CreateEnvTextureAsync } from '@babylonjs/core/Misc/environmentTextureTools.js';
import { Scene } from '@babylonjs/core/scene.js';
import { computeStudioEnvironment } from '#world/scene/office/light/studio-environment.ts';

declare global {
  interface Window {
    /** The bytes of the packed file. */
    packStudioEnvironment(): Promise<number[]>;
  }
}

window.packStudioEnvironment = async () => {
  const scene = new Scene(new Engine(document.createElement('canvas')));
  const environment = await computeStudioEnvironment(scene, new AbortController().signal);
  return [...new Uint8Array(await CreateEnvTextureAsync(environment))];
};
