import { usePreferences } from '#core/preferences/preferences.ts';
import type { Lifetime } from '#world/engine/lifetime.ts';
import { worldUiStore } from '#world/state/world-ui-store.ts';

const COVER_MS = 140;
const UNCOVER_MS = 160;
const RELEASE_MS = 120;

/** The veil that the page draws over a jump. Of overlapping fades the last to end lifts it. */
export class Fade {
  readonly #lifetime: Lifetime;
  #running = 0;

  constructor(lifetime: Lifetime) {
    this.#lifetime = lifetime;
  }

  /** Makes the jump once the view is covered. */
  around(jump: () => void): void {
    this.#begin();
    const coverMs = usePreferences.getState().reducedMotion ? 0 : COVER_MS;
    this.#lifetime.delay(() => {
      this.#endAfter(UNCOVER_MS);
      jump();
    }, coverMs);
  }

  async during(work: () => Promise<void>): Promise<void> {
    this.#begin();
    try {
      await work();
    } finally {
      this.#endAfter(RELEASE_MS);
    }
  }

  #begin(): void {
    this.#running += 1;
    worldUiStore.setState({ fading: true });
  }

  #endAfter(delayMs: number): void {
    this.#lifetime.delay(() => {
      this.#running -= 1;
      if (this.#running === 0) worldUiStore.setState({ fading: false });
    }, delayMs);
  }
}
