import type { WebGLPipelineContext } from '@babylonjs/core/Engines/WebGL/webGLPipelineContext.js';

/** Tells whether a shader is compiled where the browser itself cannot say so without a stall. */
export class CompileFences {
  /** Null once it was signalled. */
  readonly #fences = new WeakMap<WebGLPipelineContext, WebGLSync | null>();

  isPassed(pipeline: WebGLPipelineContext, gl: WebGL2RenderingContext): boolean {
    const fence = this.#fences.get(pipeline);
    if (fence === undefined) {
      this.#fences.set(pipeline, gl.fenceSync(gl.SYNC_GPU_COMMANDS_COMPLETE, 0));
      gl.flush();
      return false;
    }
    if (fence === null) return true;
    if (gl.getSyncParameter(fence, gl.SYNC_STATUS) !== gl.SIGNALED) return false;
    gl.deleteSync(fence);
    this.#fences.set(pipeline, null);
    return true;
  }
}
