import { SECOND_MS } from '#service/frame/clock.ts';

/** Running is 6.8 m/s; the rest is room for uneven clocks. */
const TOP_SPEED_M_PER_S = 8.5;
/** Movements that were held up on the way arrive all at once. */
const MAX_SAVED_M = 10;
/** By then a page has heard where a portal took it. */
const SETTLES_AFTER_MS = SECOND_MS;

/** How far somebody can have come since they last moved. */
export class TravelAllowance {
  #metres = MAX_SAVED_M;
  #countedAt = 0;
  #arrivedAt = -Infinity;

  /** False, and nothing is spent, when the distance is more than anybody could have run. */
  spend(metres: number, nowMs: number): boolean {
    const earned = (Math.max(0, nowMs - this.#countedAt) / SECOND_MS) * TOP_SPEED_M_PER_S;
    this.#metres = Math.min(MAX_SAVED_M, this.#metres + earned);
    this.#countedAt = nowMs;
    if (metres > this.#metres) return false;
    this.#metres -= metres;
    return true;
  }

  /** After a portal, movements from before it are still under way and must lead nowhere. */
  arrive(nowMs: number): void {
    this.#metres = 0;
    this.#countedAt = nowMs;
    this.#arrivedAt = nowMs;
  }

  hasJustArrived(nowMs: number): boolean {
    return nowMs - this.#arrivedAt < SETTLES_AFTER_MS;
  }
}
