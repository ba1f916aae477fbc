import type { PlayerState } from '#contracts/office/live.ts';
import { clamp } from '#rules/office/geometry/plane.ts';
import { shortestTurn } from '#world/scene/easing.ts';

type Place = Pick<PlayerState, 'position' | 'rotation' | 'timestamp'>;

interface Sample<State> {
  state: State;
  arrivedAt: number;
}

/** Nearly two frames of the channel, so that there is usually a next state to move towards. */
const DRAWN_LATE_MS = 120;
const MAX_SAMPLES = 16;

/** Somebody's last states, replayed by their arrival times: the clocks of others are unknown. */
export class MotionTrail<State extends Place> {
  readonly position = { x: 0, y: 0, z: 0 };
  /** In radians. */
  heading = 0;
  readonly #samples: Sample<State>[];
  #newest: State;

  constructor(first: State, nowMs: number) {
    this.#samples = [{ state: first, arrivedAt: nowMs }];
    this.#newest = first;
    this.advance(nowMs);
  }

  get newest(): State {
    return this.#newest;
  }

  push(state: State, nowMs: number): void {
    if (state.timestamp <= this.#newest.timestamp) return;
    this.#newest = state;
    this.#samples.push({ state, arrivedAt: nowMs });
    if (this.#samples.length > MAX_SAMPLES) this.#samples.shift();
  }

  /** Sets `position` and `heading`; gives the state that they are moving towards. */
  advance(nowMs: number): State {
    const samples = this.#samples;
    const shownMs = nowMs - DRAWN_LATE_MS;
    while (samples.length > 2 && (samples[1]?.arrivedAt ?? Infinity) <= shownMs) samples.shift();
    const from = samples[0];
    const to = samples[1] ?? from;
    if (!from || !to) return this.#newest;

    // Whoever stood still sent nothing for a while: their first step did not take all that time.
    const leftAt = Math.max(from.arrivedAt, to.arrivedAt - DRAWN_LATE_MS);
    const spanMs = to.arrivedAt - leftAt;
    const share = spanMs > 0 ? clamp((shownMs - leftAt) / spanMs, 0, 1) : 1;
    this.#blend(from.state, to.state, share);
    return to.state;
  }

  #blend({ position: a, rotation }: Place, { position: b, rotation: goal }: Place, share: number) {
    this.position.x = a.x + (b.x - a.x) * share;
    this.position.y = a.y + (b.y - a.y) * share;
    this.position.z = a.z + (b.z - a.z) * share;
    this.heading = rotation + shortestTurn(rotation, goal) * share;
  }
}
