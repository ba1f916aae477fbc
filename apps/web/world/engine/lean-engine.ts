import { Engine } from '@babylonjs/core/Engines/engine.js';

const WIDE_INDICES = '#define VERTEX_PULLING_INDEX_BUFFER_32BITS\n';

/**
 * The 3D engine compiles a shader once more for meshes with 32-bit indices, over a switch that only
 * WebGPU reads. Merged furniture would pay for that with eight stalls in the first seconds.
 */
export class LeanEngine extends Engine {
  override createEffect(...request: Parameters<Engine['createEffect']>) {
    const [, options] = request;
    if (!Array.isArray(options) && typeof options.defines === 'string') {
      options.defines = options.defines.replace(WIDE_INDICES, '');
    }
    return super.createEffect(...request);
  }
}
