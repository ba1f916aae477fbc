import { Engine } from '@babylonjs/core/Engines/engine.js';
import type { Effect, IShaderPath } from '@babylonjs/core/Materials/effect.js';
import { logger } from '#core/kit/logger.ts';
import { keepShaders, type ShaderTexts, takeKeptShaders } from './kept-shaders.ts';

export type EffectRequest = Parameters<Engine['createEffect']>;
type ShaderSource = EffectRequest[0];

/** Spares a visit the work of putting shaders' texts together, by those of the last visit. */
export class FinishedShaders {
  readonly #engine: Engine;
  #kept: ShaderTexts = new Map();
  readonly #watched = new WeakSet<Effect>();

  constructor(engine: Engine) {
    this.#engine = engine;
    void takeKeptShaders(this.#madeFor).then((kept) => {
      this.#kept = kept;
    });
    // A text that the browser refuses would otherwise hold up every later visit, too.
    engine.onEffectErrorObservable.addOnce(() => void keepShaders(this.#madeFor, new Map()));
  }

  /** The effect by the last visit's text, if there is one. A refused text is put together anew. */
  create(request: EffectRequest, create: (request: EffectRequest) => Effect): Effect {
    const [source, options, uniforms, samplers, defines, _fallbacks, ...others] = request;
    const isList = Array.isArray(options);
    const finished = this.#finished(source, isList ? defines : options.defines);
    if (!finished) return create(request);

    // Without what would fetch the text's parts, fill some of them in, or simplify them.
    const lean = { extraInitializationsAsync: undefined, processCodeAfterIncludes: undefined };
    const effect = create(
      isList
        ? [finished, options, uniforms, samplers, defines, undefined, ...others]
        : [finished, { ...options, ...lean, fallbacks: null }, uniforms],
    );
    if (this.#watched.has(effect)) return effect;
    this.#watched.add(effect);
    effect.onErrorObservable.addOnce(() =>
      queueMicrotask(() => this.#putTogether(effect, request)),
    );
    return effect;
  }

  keep(effects: Readonly<Record<string, Effect>>): void {
    const ready = Object.entries(effects).filter(([, effect]) => effect.isReady());
    if (ready.every(([name]) => this.#kept.has(name))) return;
    const texts = ready.map(([name, effect]) => {
      const vertex = markFinished(effect._vertexSourceCode);
      const fragment = markFinished(effect._fragmentSourceCode);
      return [name, { vertex, fragment }] as const;
    });
    void keepShaders(this.#madeFor, new Map(texts));
  }

  /** In the same object: materials hold it already, and ask it every frame whether it is ready. */
  #putTogether(effect: Effect, request: EffectRequest): void {
    this.#kept = new Map();
    const [source, options, , , , fallbacks, , , , , prepare] = request;
    const own = Array.isArray(options)
      ? { fallbacks, extraInitializationsAsync: prepare, processCodeAfterIncludes: undefined }
      : options;
    Object.assign(effect, {
      name: source,
      _fallbacks: own.fallbacks ?? null,
      _processCodeAfterIncludes: own.processCodeAfterIncludes ?? undefined,
      _pipelineContext: null,
      _compilationError: '',
      _allFallbacksProcessed: false,
    });
    effect
      ._processShaderCodeAsync(null, false, null, own.extraInitializationsAsync)
      .catch((failure) => logger.error('A shader could not be put together.', failure));
  }

  /** Under the name by which the 3D engine shares it. */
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
  get #madeFor(): string {
    const { webGLVersion, supportsUniformBuffers, _shouldUseHighPrecisionShader } = this.#engine;
    const means = [webGLVersion, supportsUniformBuffers, _shouldUseHighPrecisionShader];
    return [import.meta.url, Engine.Version, ...means].join(' ');
  }
}

/**
 * Such a text is compiled as it stands. In place of the line in which the engine names the shader,
 * for it writes one again: browsers know a compiled shader by its exact text.
 */
function markFinished(text: string): string {
  return `#version 300 es${text.slice(text.indexOf('\n') + 1)}`;
}
