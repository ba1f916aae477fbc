import { builderToolStore } from '#world/builder/tool-settings.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';

/** The store's `busy`. Switches, syncs and publications overlap: the last to end clears it. */
export class Busy {
  readonly #lifetime: Lifetime;
  #running = 0;

  constructor(lifetime: Lifetime) {
    this.#lifetime = lifetime;
  }

  async during<Answer>(work: () => Promise<Answer>): Promise<Answer> {
    this.#count(1);
    try {
      return await work();
    } finally {
      this.#count(-1);
    }
  }

  #count(change: number): void {
    this.#running += change;
    if (!this.#lifetime.isOver) builderToolStore.setState({ busy: this.#running > 0 });
  }
}
