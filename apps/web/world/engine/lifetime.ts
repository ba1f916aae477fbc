/** The life of one engine: what it owns, what it has put off and what it still waits for. */
export class Lifetime {
  readonly #controller = new AbortController();
  readonly #timers = new Set<ReturnType<typeof setTimeout>>();
  readonly #endings: Array<() => void> = [];

  get signal(): AbortSignal {
    return this.#controller.signal;
  }

  get isOver(): boolean {
    return this.signal.aborted;
  }

  /** At the end things go in the reverse order of their making. */
  own<Owned extends { dispose(): void }>(owned: Owned): Owned {
    this.onEnd(() => owned.dispose());
    return owned;
  }

  onEnd(ending: () => void): void {
    this.#endings.push(ending);
  }

  delay(callback: () => void, delayMs: number): void {
    if (this.isOver) return;
    const timer = setTimeout(() => {
      this.#timers.delete(timer);
      callback();
    }, delayMs);
    this.#timers.add(timer);
  }

  /**
   * The work's answer, or an "AbortError" as soon as the life ends. It does not wait for the work
   * to notice: a disposed scene never answers at all.
   */
  async unlessOver<Answer>(work: Promise<Answer>): Promise<Answer> {
    const { signal } = this;
    const answer = await new Promise<Answer>((resolve, reject) => {
      const giveUp = () => reject(signal.reason);
      if (signal.aborted) giveUp();
      signal.addEventListener('abort', giveUp);
      work.then(resolve, reject).finally(() => signal.removeEventListener('abort', giveUp));
    });
    signal.throwIfAborted();
    return answer;
  }

  end(): void {
    this.#controller.abort();
    for (const timer of this.#timers) clearTimeout(timer);
    this.#timers.clear();
    for (const ending of this.#endings.splice(0).reverse()) ending();
  }
}
