import { logger } from '#core/kit/logger.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { messageOf } from '#world/engine/notices.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';
import { worldText } from '#world/vocabulary/world-texts.ts';
import type { Busy } from './busy.ts';

type Show = (changed: WorldDocument) => Promise<void>;

/** Every change of the document reaches the scene through here: in order, never two at once. */
export class SyncQueue {
  readonly #lifetime: Lifetime;
  readonly #busy: Busy;
  readonly #show: Show;
  #tail: Promise<void> = Promise.resolve();
  #last: { ok: true } | { ok: false; failure: unknown } = { ok: true };

  constructor(lifetime: Lifetime, busy: Busy, show: Show) {
    this.#lifetime = lifetime;
    this.#busy = busy;
    this.#show = show;
  }

  queue(changed: WorldDocument): void {
    this.#tail = this.#tail.then(() => this.#busy.during(() => this.#run(changed)));
  }

  /** Changes wait for this work too: the first build of the scene reads the same document. */
  holdFor(work: Promise<unknown>): void {
    this.#tail = Promise.allSettled([this.#tail, work]).then(() => {});
  }

  /** Also waits for changes that are queued meanwhile. Rejects when the last one failed. */
  async settled(): Promise<void> {
    let awaited: Promise<void>;
    do {
      awaited = this.#tail;
      await awaited;
    } while (awaited !== this.#tail);
    if (!this.#last.ok) throw this.#last.failure;
  }

  async #run(changed: WorldDocument): Promise<void> {
    const lifetime = this.#lifetime;
    if (lifetime.isOver) return;
    try {
      await this.#show(changed);
      this.#last = { ok: true };
    } catch (failure) {
      if (lifetime.isOver) return;
      this.#last = { ok: false, failure };
      logger.error('Office sync failed', failure);
      worldUiStore.getState().notify(messageOf(failure, worldText('officeSyncFailed')));
    }
  }
}
