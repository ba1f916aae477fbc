import { Engine } from '@babylonjs/core/Engines/engine.js';
import type { WebGLPipelineContext } from '@babylonjs/core/Engines/WebGL/webGLPipelineContext.js';

const WIDE_INDICES = '#define VERTEX_PULLING_INDEX_BUFFER_32BITS\n';

/** The 3D engine without some of its stalls. */
export class LeanEngine extends Engine {
  /** What becomes signalled once a shader is compiled. */
  readonly #compilations = new WeakMap<WebGLPipelineContext, WebGLSync>();

  /**
   * The 3D engine compiles a shader once more for meshes with 32-bit indices, over a switch that
   * only WebGPU reads. Merged furniture would pay for that with eight stalls in the first seconds.
   */
  override createEffect(...request: Parameters<Engine['createEffect']>) {
    const [, options] = request;
    if (!Array.isArray(options) && typeof options.defines === 'string') {
      options.defines = options.defines.replace(WIDE_INDICES, '');
    }
    return super.createEffect(...request);
  }

  /** Where the browser cannot say whether a shader is compiled, the engine would wait for each. */
  override createPipelineContext(...request: Parameters<Engine['createPipelineContext']>) {
    const pipeline = super.createPipelineContext(...request) as WebGLPipelineContext;
    pipeline.isParallelCompiled = true;
    return pipeline;
  }

  override _isRenderingStateCompiled(pipeline: WebGLPipelineContext): boolean {
    if (this._caps.parallelShaderCompile) return super._isRenderingStateCompiled(pipeline);
    const gl = this._gl;
    const compilation = this.#compilations.get(pipeline);
    if (!compilation) {
      const fence = gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0);
      if (fence) this.#compilations.set(pipeline, fence);
      gl.flush();
      return false;
    }
    if (gl.getSyncParameter(compilation, gl.SYNC_STATUS) !== gl.SIGNALED) return false;
    gl.deleteSync(compilation);
    this._finalizePipelineContext(pipeline);
    return true;
  }

  override _initFeatures(): void {
    super._initFeatures();
    // Pictures are then decoded beside the page's own work.
    this._features.forceBitmapOverHTMLImageElement = true;
  }
}
