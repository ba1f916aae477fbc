import { Engine } from '@babylonjs/core/Engines/engine.js';
import { EngineStore } from '@babylonjs/core/Engines/engineStore.js';
import type { WebGLPipelineContext } from '@babylonjs/core/Engines/WebGL/webGLPipelineContext.js';
import type { IShaderPath } from '@babylonjs/core/Materials/effect.js';
import { keepShaders, type ShaderTexts, takeKeptShaders } from './start/kept-shaders.ts';

const WIDE_INDICES = '#define VERTEX_PULLING_INDEX_BUFFER_32BITS\n';

/** One pixel the colour of pale oak. */
const PALE_PICTURE =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAIAAACQd1PeAAAACXBIWXMAAAPoAAAD6AG1e1JrAAAADElEQVQImWO4c2IFAATQAk1xDSUSAAAAAElFTkSuQmCC';

type ShaderSource = Parameters<Engine['createEffect']>[0];

/** The 3D engine without some of its stalls. */
export class LeanEngine extends Engine {
  /** What becomes signalled once a shader is compiled. */
  readonly #compilations = new WeakMap<WebGLPipelineContext, WebGLSync>();

  #kept: ShaderTexts = new Map();

  constructor(...options: ConstructorParameters<typeof Engine>) {
    super(...options);
    void takeKeptShaders(this.#textsAreFor).then((kept) => {
      this.#kept = kept;
    });
    // A text that the browser refuses would otherwise keep every later visit from opening, too.
    this.onEffectErrorObservable.addOnce(() => void keepShaders(this.#textsAreFor, new Map()));
  }

  override createEffect(...request: Parameters<Engine['createEffect']>) {
    const [source, options, , , switches] = request;
    if (Array.isArray(options)) {
      request[0] = this.#finished(source, switches) ?? source;
      return super.createEffect(...request);
    }
    // The 3D engine compiles a shader once more for meshes with 32-bit indices, over a switch that
    // only WebGPU reads. Merged furniture would pay for that with eight stalls in the first seconds.
    options.defines = options.defines.replace(WIDE_INDICES, '');
    const finished = this.#finished(source, options.defines);
    if (finished) {
      request[0] = finished;
      // What would fetch the text's parts, and fill in some of them.
      options.extraInitializationsAsync = undefined;
      options.processCodeAfterIncludes = undefined;
    }
    return super.createEffect(...request);
  }

  /** Spares the next visit the work of putting the shaders' texts together. */
  keepShaders(): void {
    const ready = Object.entries(this._compiledEffects).filter(([, effect]) => effect.isReady());
    if (ready.every(([name]) => this.#kept.has(name))) return;
    const texts = ready.map(([name, effect]) => {
      const vertex = markFinished(effect._vertexSourceCode);
      const fragment = markFinished(effect._fragmentSourceCode);
      return [name, { vertex, fragment }] as const;
    });
    void keepShaders(this.#textsAreFor, new Map(texts));
  }

  /** The last visit's text, if there is one, under the name by which the 3D engine shares it. */
  #finished(source: ShaderSource, switches = ''): ShaderSource | undefined {
    const { vertex, fragment }: IShaderPath =
      typeof source === 'string' ? { vertex: source, fragment: source } : source;
    const kept = this.#kept.get(`${vertex}+${fragment}@${switches}`);
    return (
      kept && {
        vertex,
        fragment,
        vertexToken: vertex,
        fragmentToken: fragment,
        vertexSource: kept.vertex,
        fragmentSource: kept.fragment,
      }
    );
  }

  /** Another build, or a browser that draws by other means, needs texts of its own. */
  get #textsAreFor(): string {
    const { webGLVersion, supportsUniformBuffers, _shouldUseHighPrecisionShader } = this;
    const means = [webGLVersion, supportsUniformBuffers, _shouldUseHighPrecisionShader];
    return [import.meta.url, Engine.Version, ...means].join(' ');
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
    // A floor whose picture never arrives would otherwise be black.
    EngineStore.FallbackTexture = PALE_PICTURE;
  }
}

/**
 * Such a text is compiled as it stands. In place of the line in which the engine names the shader,
 * for it writes one again: browsers know a compiled shader by its exact text.
 */
function markFinished(text: string): string {
  return `#version 300 es${text.slice(text.indexOf('\n') + 1)}`;
}
