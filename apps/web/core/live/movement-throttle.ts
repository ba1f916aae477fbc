import type { MovementState } from '#contracts/office/live.ts';

const MIN_GAP_MS = 1000 / 15;
const REPEAT_UNCHANGED_MS = 1000;

/** The engine offers its state with every drawn frame; few of them are worth sending. */
export class MovementThrottle {
  #lastSend = Number.NEGATIVE_INFINITY;
  #lastState = '';

  /** True when `state` should be sent now; it then counts as sent. */
  admit(state: MovementState, nowMs: number): boolean {
    const sinceLast = nowMs - this.#lastSend;
    if (sinceLast < MIN_GAP_MS) return false;
    const text = JSON.stringify(state);
    if (text === this.#lastState && sinceLast < REPEAT_UNCHANGED_MS) return false;
    this.#lastState = text;
    this.#lastSend = nowMs;
    return true;
  }

  /** After a join the service has not heard the last state. */
  forgetState(): void {
    this.#lastState = '';
  }
}
