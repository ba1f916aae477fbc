/*
 * Keeps one `RemotePlayer` per session of the live office in step with the newest player list.
 * `show` takes a list and creates, feeds or disposes figures; `update` moves them on and tells
 * each whether it may animate at full rate. Both share one map, which owns the figures, so whoever
 * leaves it is disposed in the same step.
 */
import type { LiveState } from '#core/live/live-store.ts';
import type { PlanPoint } from '#rules/office/geometry/plane.ts';
import type { Systems } from '#world/engine/start/scene-systems.ts';
import { FULLY_UPDATED_PEOPLE, NEAREST_PEOPLE_REFRESH_MS } from '#world/state/live-limits.ts';
import { RemotePlayer } from './remote-player.ts';

type Parts = Systems<'scene' | 'materials'>;

/** Everybody else in the live office. */
export class RemotePeople {
  readonly #parts: Parts;
  readonly #bySession = new Map<string, RemotePlayer>();
  /** Set only in a crowd: those who may be animated in every frame. */
  #nearest: ReadonlySet<RemotePlayer> | undefined;
  /**
   * Makes the first `update` choose at once, because the time since then counts as infinite.
   */
  #chosenAt = -Infinity;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  get bySession(): ReadonlyMap<string, RemotePlayer> {
    return this.#bySession;
  }

  /** Takes the whole list: whoever is missing has left. */
  show(players: LiveState['players']): void {
    const { scene, materials } = this.#parts;
    const now = performance.now();
    for (const state of Object.values(players)) {
      const known = this.#bySession.get(state.sessionId);
      if (known) known.push(state, now);
      else this.#bySession.set(state.sessionId, new RemotePlayer(scene, materials, state));
    }
    for (const [sessionId, person] of this.#bySession) {
      // Relies on `players` being keyed by session id; under other keys, a figure just created
      // above would be disposed again here.
      if (sessionId in players) continue;
      person.dispose();
      this.#bySession.delete(sessionId);
    }
  }

  update(dt: number, viewer: PlanPoint, viewerFloorId: string): void {
    const now = performance.now();
    if (now - this.#chosenAt >= NEAREST_PEOPLE_REFRESH_MS) {
      this.#chosenAt = now;
      this.#nearest = this.#chooseNearest(viewer);
    }
    for (const person of this.#bySession.values()) {
      // Without a set everybody counts as near. With one, somebody who arrived after the last
      // choice gets `false` until the next.
      person.update(dt, viewer, viewerFloorId, this.#nearest?.has(person) ?? true);
    }
  }

  #chooseNearest(viewer: PlanPoint): ReadonlySet<RemotePlayer> | undefined {
    if (this.#bySession.size <= FULLY_UPDATED_PEOPLE) return undefined;
    const people = [...this.#bySession.values()];
    people.sort((a, b) => a.distanceTo(viewer) - b.distanceTo(viewer));
    return new Set(people.slice(0, FULLY_UPDATED_PEOPLE));
  }
}
