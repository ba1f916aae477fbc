import type { Clock } from '#service/frame/clock.ts';

interface Timer {
  dueAt: number;
  task: () => unknown;
}

/** Stands still until a test moves it. */
export class MovableClock implements Clock {
  readonly #timers = new Set<Timer>();
  #now: number;

  constructor(start = Date.now()) {
    this.#now = start;
  }

  now(): number {
    return this.#now;
  }

  after(delayMs: number, task: () => unknown): () => void {
    const timer = { dueAt: this.#now + delayMs, task };
    this.#timers.add(timer);
    return () => this.#timers.delete(timer);
  }

  /** Runs the tasks that fall due on the way, each at its own time and to its end. */
  async advance(durationMs: number): Promise<void> {
    const end = this.#now + durationMs;
    for (let timer = this.#firstDueBy(end); timer; timer = this.#firstDueBy(end)) {
      this.#timers.delete(timer);
      this.#now = Math.max(this.#now, timer.dueAt);
      await timer.task();
    }
    this.#now = Math.max(this.#now, end);
  }

  #firstDueBy(time: number): Timer | undefined {
    const due = [...this.#timers].filter((timer) => timer.dueAt <= time);
    return due.sort((one, other) => one.dueAt - other.dueAt)[0];
  }
}
