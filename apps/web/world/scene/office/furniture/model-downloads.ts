import { lastingAddress } from '#world/scene/lasting-address.ts';
import { fetchEntranceModels, type Models } from './model-bundle.ts';

/** The bytes of model files, fetched ahead: the line stays busy while the page reads earlier ones. */
export class ModelDownloads {
  readonly #waiting = new Map<string, Promise<Uint8Array>>();
  readonly #lifetime = new AbortController();
  readonly #bundled: Promise<Models>;

  /** With a template, the models around its entrance come in one file. */
  constructor(templateId?: unknown) {
    const loading = fetchEntranceModels(templateId, this.#lifetime.signal);
    this.#bundled = loading.catch(() => new Map());
  }

  /** The browser decides how many run at once, and lets more urgent requests pass. Never fails. */
  async start(url: string): Promise<void> {
    const download = this.#waiting.get(url) ?? this.#fetch(url, 'low');
    this.#waiting.set(url, download);
    // The file is asked for again when it is needed, and a failure is reported then.
    await download.catch(() => this.#waiting.get(url) === download && this.#waiting.delete(url));
  }

  /** The bytes are the caller's from here on. */
  take(url: string): Promise<Uint8Array> {
    const download = this.#waiting.get(url) ?? this.#fetch(url, 'auto');
    this.#waiting.delete(url);
    return download;
  }

  dispose(): void {
    this.#lifetime.abort();
    this.#waiting.clear();
  }

  async #fetch(url: string, priority: RequestPriority): Promise<Uint8Array> {
    const bundled = await this.#bundled;
    const model = bundled.get(url);
    if (model) {
      bundled.delete(url);
      return model;
    }
    const answer = await fetch(lastingAddress(url), { priority, signal: this.#lifetime.signal });
    if (!answer.ok) throw new Error(`${url}: ${answer.status}`);
    return new Uint8Array(await answer.arrayBuffer());
  }
}
