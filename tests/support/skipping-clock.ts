import { type Clock, systemClock } from '#service/frame/clock.ts';

interface Timer {
  dueAt: number;
  task: () => unknown;
  disarm?: () => void;
}

/** Goes with the real time, which a browser lives in, and can skip ahead of it. */
export class SkippingClock implements Clock {
  readonly #timers = new Set<Timer>();
  #aheadMs = 0;
  #isHeld = false;

  now(): number {
    return Date.now() + this.#aheadMs;
  }

  after(delayMs: number, task: () => unknown): () => void {
    const timer = { dueAt: this.now() + delayMs, task };
    this.#timers.add(timer);
    this.#arm(timer);
    return () => this.#drop(timer);
  }

  /** Runs the tasks that fall due on the way, each at its own time and to its end. */
  async advance(durationMs: number): Promise<void> {
    const finalAheadMs = this.#aheadMs + durationMs;
    for (;;) {
      const [next] = [...this.#timers].sort((one, other) => one.dueAt - other.dueAt);
      if (!next || next.dueAt > Date.now() + finalAheadMs) break;
      this.#aheadMs = Math.max(this.#aheadMs, next.dueAt - Date.now());
      await this.#run(next);
    }
    this.#aheadMs = finalAheadMs;
    for (const timer of this.#timers) this.#arm(timer);
  }

  /** Until the given function is called, nothing falls due by itself, however slow a page is. */
  hold(): () => void {
    const set = (isHeld: boolean) => {
      this.#isHeld = isHeld;
      for (const timer of this.#timers) this.#arm(timer);
    };
    set(true);
    return () => set(false);
  }

  #arm(timer: Timer): void {
    timer.disarm?.();
    if (this.#isHeld) return;
    timer.disarm = systemClock.after(timer.dueAt - this.now(), () => this.#run(timer));
  }

  #run(timer: Timer): unknown {
    this.#drop(timer);
    return timer.task();
  }

  #drop(timer: Timer): void {
    timer.disarm?.();
    this.#timers.delete(timer);
  }
}
