import { describeApiError } from '#core/errors/errors.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';

/** One piece of a panel's data. Only the newest load, or reset, counts. */
export class AsyncSlot<Data> {
  state: 'idle' | 'loading' | 'ready' | 'error' = 'idle';
  data: Data | null = null;
  /** Of the last failure, in the wearer's language. */
  error: string | null = null;
  code: string | null = null;
  generation = 0;
  readonly #invalidate: () => void;

  constructor(invalidate: () => void) {
    this.#invalidate = invalidate;
  }

  /** Never rejects. A quiet reload leaves what is shown standing, also when it fails. */
  async load(fetch: () => Promise<Data>, quiet = false): Promise<void> {
    this.generation += 1;
    const { generation } = this;
    const keepsData = () => quiet && this.state === 'ready';
    if (!keepsData()) this.state = 'loading';
    this.#invalidate();
    try {
      const data = await fetch();
      if (generation !== this.generation) return;
      Object.assign(this, { data, state: 'ready', error: null, code: null });
    } catch (failure) {
      if (generation !== this.generation) return;
      this.error = errorText(failure);
      this.code = errorCode(failure);
      if (!keepsData()) this.state = 'error';
    }
    this.#invalidate();
  }

  reset(): void {
    this.generation += 1;
    Object.assign(this, { data: null, state: 'idle', error: null, code: null });
  }
}

export function errorText(failure: unknown): string {
  return describeApiError(failure, usePreferences.getState().language).message;
}

function errorCode(failure: unknown): string | null {
  const { code } = Object(failure) as { code?: unknown };
  return code === undefined || code === null ? null : String(code);
}
