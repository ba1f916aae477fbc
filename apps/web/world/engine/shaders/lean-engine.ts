import { Engine } from '@babylonjs/core/Engines/engine.js';
import { EngineStore } from '@babylonjs/core/Engines/engineStore.js';
import type { WebGLPipelineContext } from '@babylonjs/core/Engines/WebGL/webGLPipelineContext.js';
import { CompileFences } from './compile-fences.ts';
import { type EffectRequest, FinishedShaders } from './finished-shaders.ts';

const WIDE_INDICES = '#define VERTEX_PULLING_INDEX_BUFFER_32BITS\n';

/** One pixel the colour of pale oak. */
const PALE_PICTURE =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAIAAACQd1PeAAAACXBIWXMAAAPoAAAD6AG1e1JrAAAADElEQVQImWO4c2IFAATQAk1xDSUSAAAAAElFTkSuQmCC';

/** The 3D engine without some of its stalls. What it overrides belongs to the engine's inside. */
export class LeanEngine extends Engine {
  readonly #fences = new CompileFences();
  readonly #shaders = new FinishedShaders(this);

  override createEffect(...request: EffectRequest) {
    const [, options] = request;
    // The 3D engine compiles a shader once more for meshes with 32-bit indices, over a switch that
    // only WebGPU reads. Merged furniture would pay for that with eight stalls in the first seconds.
    if (!Array.isArray(options)) options.defines = options.defines.replace(WIDE_INDICES, '');
    return this.#shaders.create(request, (finished) => super.createEffect(...finished));
  }

  /** For the next visit. */
  keepShaders(): void {
    this.#shaders.keep(this._compiledEffects);
  }

  /** Where the browser cannot say whether a shader is compiled, the engine would wait for each. */
  override createPipelineContext(...request: Parameters<Engine['createPipelineContext']>) {
    const pipeline = super.createPipelineContext(...request) as WebGLPipelineContext;
    pipeline.isParallelCompiled = true;
    return pipeline;
  }

  override _isRenderingStateCompiled(pipeline: WebGLPipelineContext): boolean {
    if (this._caps.parallelShaderCompile) return super._isRenderingStateCompiled(pipeline);
    if (!this.#fences.isPassed(pipeline, this._gl)) return false;
    this._finalizePipelineContext(pipeline);
    return true;
  }

  override _initFeatures(): void {
    super._initFeatures();
    // Pictures are then decoded beside the page's own work.
    this._features.forceBitmapOverHTMLImageElement = true;
    // A floor whose picture never arrives would otherwise be black.
    EngineStore.FallbackTexture = PALE_PICTURE;
  }
}
