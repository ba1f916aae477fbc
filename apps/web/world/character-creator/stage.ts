import { Engine } from '@babylonjs/core/Engines/engine.js';
import type { EngineOptions } from '@babylonjs/core/Engines/thinEngine.js';
import { Color4 } from '@babylonjs/core/Maths/math.color.js';
import { Scene } from '@babylonjs/core/scene.js';

export const AVATAR_PREVIEW_BACKGROUND = '#1b1e26';

const LONGEST_STEP_S = 0.05;

/** A small 3D scene with an engine of its own, on a canvas that fills `host`. */
export class Stage {
  readonly canvas = document.createElement('canvas');
  readonly scene: Scene;
  readonly #engine: Engine;
  readonly #sizes = new ResizeObserver(() => {
    this.#isResized = true;
  });
  #isResized = false;

  constructor(host: HTMLElement, options: EngineOptions = {}) {
    // The context is given up at the end: a browser that runs out of them takes the oldest, which
    // is the office's. A canvas cannot get a second one, so every stage brings its own.
    const ownOptions = { ...options, loseContextOnDispose: true, canvasTabIndex: 0 };
    this.#engine = new Engine(this.canvas, true, ownOptions, true);
    this.canvas.role = 'img';
    Object.assign(this.canvas.style, { display: 'block', width: '100%', height: '100%' });
    host.append(this.canvas);
    this.#engine.resize();
    this.#sizes.observe(this.canvas);
    this.scene = new Scene(this.#engine);
    this.scene.clearColor = Color4.FromHexString(`${AVATAR_PREVIEW_BACKGROUND}ff`);
    this.scene.skipPointerMovePicking = true;
  }

  /** Draws from now on; `advance` gets the seconds since the frame before. */
  run(advance?: (dt: number) => void): void {
    this.#engine.runRenderLoop(() => {
      // Only right before drawing, because it empties the canvas.
      if (this.#isResized) this.#engine.resize();
      this.#isResized = false;
      advance?.(Math.min(this.#engine.getDeltaTime() / 1000, LONGEST_STEP_S));
      this.scene.render();
    });
  }

  /** With the scene go its avatars, materials and lights. */
  dispose(): void {
    this.#sizes.disconnect();
    this.#engine.dispose();
    this.canvas.remove();
  }
}
