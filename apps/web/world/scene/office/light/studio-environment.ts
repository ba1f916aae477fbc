import type { BaseTexture } from '@babylonjs/core/Materials/Textures/baseTexture.js';
import { CubeTexture } from '@babylonjs/core/Materials/Textures/cubeTexture.js';
import { HDRCubeTexture } from '@babylonjs/core/Materials/Textures/hdrCubeTexture.js';
import type { Scene } from '@babylonjs/core/scene.js';
import { STUDIO_ENVIRONMENT_URL } from '#rules/office/catalogue/surface-pictures.ts';
import { lastingAddress } from '#world/scene/lasting-address.ts';
import { LIGHT_EXTENSION } from './light-file.ts';
import { studioPanoramaFile } from './studio-panorama.ts';

const ENVIRONMENT_NAME = 'office-studio-environment';
const FILE_WAIT_MS = 8000;
const COMPUTED_SIZE_PX = 128;

type StartLoading = (onLoad: () => void, onError: (message?: string) => void) => BaseTexture;

export function loadStudioFile(scene: Scene, signal: AbortSignal): Promise<BaseTexture> {
  const start: StartLoading = (onLoad, onError) =>
    new CubeTexture(lastingAddress(STUDIO_ENVIRONMENT_URL), scene, {
      prefiltered: true,
      createPolynomials: true,
      // Otherwise the engine would look for six pictures.
      extensions: [],
      forcedExtension: LIGHT_EXTENSION,
      onLoad,
      onError,
    });
  const patience = AbortSignal.any([signal, AbortSignal.timeout(FILE_WAIT_MS)]);
  return loaded(start, patience, () => 'studio.light unavailable');
}

/** The same light as the studio file, worked out on the spot: far slower than loading it. */
export async function computeStudioEnvironment(
  scene: Scene,
  signal: AbortSignal,
): Promise<BaseTexture> {
  const url = URL.createObjectURL(studioPanoramaFile());
  const start: StartLoading = (onLoad, onError) =>
    // With mipmaps and harmonics, in linear space, prefiltered on load.
    new HDRCubeTexture(url, scene, COMPUTED_SIZE_PX, false, true, false, true, onLoad, onError);
  try {
    return await loaded(
      start,
      signal,
      (reason) => `Studio environment failed: ${reason || 'unknown'}`,
    );
  } finally {
    URL.revokeObjectURL(url);
  }
}

/**
 * A texture that fails is disposed. One that is given up through `signal` leaves the scene at once,
 * but is disposed only when its loading ends: the engine would put what it unpacks back on the card.
 */
async function loaded(
  start: StartLoading,
  signal: AbortSignal,
  describe: (reason?: string) => string,
): Promise<BaseTexture> {
  let texture: BaseTexture | undefined;
  const loading = new Promise<BaseTexture>((resolve, reject) => {
    const fail = (reason?: string) => reject(new Error(describe(reason)));
    const started: BaseTexture = start(() => queueMicrotask(() => resolve(started)), fail);
    started.name = ENVIRONMENT_NAME;
    texture = started;
  });
  const waiting = new AbortController();
  const givingUp = new Promise<never>((_, reject) => {
    const giveUp = () => reject(new Error(describe()));
    signal.addEventListener('abort', giveUp, { signal: waiting.signal });
  });
  try {
    return await Promise.race([loading, givingUp]);
  } catch (failure) {
    const release = () => texture?.dispose();
    texture?.getScene()?.removeTexture(texture);
    loading.then(release, release);
    throw failure;
  } finally {
    waiting.abort();
  }
}
