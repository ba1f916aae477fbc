import type { Scene } from '@babylonjs/core/scene.js';
import { withinLimit } from '#world/scene/within-limit.ts';

const FRAME_WAIT_MS = 100;

/** Of the page. A headset may suspend the page's frames while it shows its own. */
export async function nextPageFrame(): Promise<void> {
  await withinLimit(new Promise(requestAnimationFrame), FRAME_WAIT_MS);
}

/** Of the scene, on the page or in a headset. Nobody draws while a headset is taken off. */
export async function nextDrawnFrame(scene: Scene, limitMs = FRAME_WAIT_MS): Promise<void> {
  let stopWaiting = () => {};
  const drawn = new Promise((resolve) => {
    const observer = scene.onAfterRenderObservable.add(resolve);
    stopWaiting = () => observer.remove();
  });
  await withinLimit(drawn, limitMs);
  stopWaiting();
}
