import '#world/scene/engine-bundle.ts';
import { SceneManager } from '#world/scene/office/scene-manager.ts';
import { LeanEngine } from './shaders/lean-engine.ts';

/** The canvas, the 3D engine on it and its one scene. */
export class Stage {
  readonly canvas: HTMLCanvasElement;
  readonly engine: LeanEngine;
  readonly #resizes: ResizeObserver;
  #sceneManager: SceneManager | undefined;

  constructor(canvas: HTMLCanvasElement) {
    this.canvas = canvas;
    // While it has no context yet: later, each of the two would wait for the graphics process.
    canvas.width = canvas.clientWidth || canvas.width;
    canvas.height = canvas.clientHeight || canvas.height;
    this.engine = new LeanEngine(canvas, true, {
      preserveDrawingBuffer: false,
      stencil: true,
      powerPreference: 'high-performance',
      // Its own choice would put the canvas before everything else in the order of the Tab key.
      canvasTabIndex: 0,
    });
    this.#resizes = new ResizeObserver(() => this.engine.resize());
    this.#resizes.observe(canvas);
  }

  /** The headset may ask for the scene before an office is loaded into it. */
  prepareScene(): SceneManager {
    this.#sceneManager ??= new SceneManager(this.engine);
    return this.#sceneManager;
  }

  dispose(): void {
    this.#resizes.disconnect();
    this.engine.stopRenderLoop();
    this.#sceneManager?.dispose();
    this.engine.dispose();
  }
}
