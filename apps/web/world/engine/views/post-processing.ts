/*
 * Builds one render pipeline for one camera: an optional glow first, then the smoothing of edges.
 * The constructor also registers the pipeline with the scene and attaches the camera, so an
 * instance works as soon as it exists. Dispose undoes this in reverse. The bare import is needed
 * for its side effect: it gives the scene the pipeline manager that both use.
 */
import '@babylonjs/core/PostProcesses/RenderPipeline/postProcessRenderPipelineManagerSceneComponent.js';
import type { Camera } from '@babylonjs/core/Cameras/camera.js';
import { Texture } from '@babylonjs/core/Materials/Textures/texture.js';
import { BloomEffect } from '@babylonjs/core/PostProcesses/bloomEffect.js';
import { FxaaPostProcess } from '@babylonjs/core/PostProcesses/fxaaPostProcess.js';
import { PostProcessRenderEffect } from '@babylonjs/core/PostProcesses/RenderPipeline/postProcessRenderEffect.js';
import { PostProcessRenderPipeline } from '@babylonjs/core/PostProcesses/RenderPipeline/postProcessRenderPipeline.js';

const NAME = 'quality';
const BLOOM = { threshold: 0.86, weight: 0.22, kernel: 48, scale: 0.5 };

/**
 * Smooth edges and, on request, a glow around what is bright. Not the 3D engine's default pipeline,
 * which also fetches and compiles seven effects that stay switched off.
 */
export class PostProcessing extends PostProcessRenderPipeline {
  readonly #camera: Camera;
  readonly #bloom: BloomEffect | undefined;
  readonly #fxaa: FxaaPostProcess;

  constructor(camera: Camera, { hasBloom, samples }: { hasBloom: boolean; samples: number }) {
    const scene = camera.getScene();
    const engine = scene.getEngine();
    super(engine, NAME);
    this.#camera = camera;
    if (hasBloom) {
      // The kernel grows with the drawing resolution, so that the glow keeps its width on the
      // screen: at a hardware scaling level of 0.5 it is 48 / 0.5 = 96 pixels.
      const kernel = BLOOM.kernel / engine.getHardwareScalingLevel();
      this.#bloom = new BloomEffect(scene, BLOOM.scale, BLOOM.weight, kernel);
      this.#bloom.threshold = BLOOM.threshold;
      this.addEffect(this.#bloom);
    }
    this.#fxaa = new FxaaPostProcess('fxaa', 1, null, Texture.BILINEAR_SAMPLINGMODE, engine);
    this.addEffect(new PostProcessRenderEffect(engine, 'fxaa', () => this.#fxaa));
    scene.postProcessRenderPipelineManager.addPipeline(this);
    scene.postProcessRenderPipelineManager.attachCamerasToRenderPipeline(NAME, camera);
    this._enableMSAAOnFirstPostProcess(samples);
  }

  override dispose(): void {
    const pipelines = this.#camera.getScene().postProcessRenderPipelineManager;
    // The manager finds the pipeline by its name, so the camera is detached while that name is
    // still registered.
    pipelines.detachCamerasFromRenderPipeline(NAME, this.#camera);
    pipelines.removePipeline(NAME);
    this.#bloom?.disposeEffects(this.#camera);
    this.#fxaa.dispose(this.#camera);
    super.dispose();
  }
}
