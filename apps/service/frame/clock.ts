import { MINUTE_MS } from '#contracts/durations.ts';

export { DAY_MS, HOUR_MS, MINUTE_MS, SECOND_MS } from '#contracts/durations.ts';

/** The service's only source of time, so that tests can move it. */
export interface Clock {
  /** Milliseconds since 1970. */
  now(): number;
  /**
   * Runs `task` once, `delayMs` from now. Gives the way to call it off. A restart forgets it: what
   * must happen is a job.
   */
  after(delayMs: number, task: () => unknown): () => void;
}

export const systemClock: Clock = {
  now: () => Date.now(),
  after(delayMs, task) {
    const dueAt = Date.now() + delayMs;
    let timer: NodeJS.Timeout;
    // By the minute: Node's timers stand still while the machine sleeps, and end at 24 days.
    const wait = () => {
      const leftMs = dueAt - Date.now();
      // They can also end a millisecond early, when the task would find nothing due.
      timer = (
        leftMs > MINUTE_MS ? setTimeout(wait, MINUTE_MS) : setTimeout(task, leftMs + 1)
      ).unref();
    };
    wait();
    return () => clearTimeout(timer);
  },
};

/** Now, or `offsetMs` from now, in the form in which records keep time. */
export function timestamp(clock: Clock, offsetMs = 0): string {
  return new Date(clock.now() + offsetMs).toISOString();
}

export function hasPassed(clock: Clock, time: string): boolean {
  return Date.parse(time) <= clock.now();
}
