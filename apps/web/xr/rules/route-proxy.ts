interface Point {
  x: number;
  y: number;
  z: number;
}

const SPEED_M_PER_S = 6;
const SMALLEST_MOVE_M = 0.0005;

/**
 * The position that others see of somebody in a headset. A teleport moves the wearer at once;
 * this runs along the route, so that nobody vanishes and reappears.
 */
export class RouteProxy {
  readonly position: Point = { x: 0, y: 0, z: 0 };
  #route: Point[] = [];

  constructor(start: Point) {
    this.reset(start);
  }

  get transiting(): boolean {
    return this.#route.length > 0;
  }

  /** After the way that it is still on: straight from there to this one, a wall may stand. */
  follow(route: readonly Point[]): void {
    this.#route.push(...route.map(({ x, y, z }) => ({ x, y, z })));
  }

  reset({ x, y, z }: Point): void {
    this.#route = [];
    Object.assign(this.position, { x, y, z });
  }

  /** Runs along the route, or without one after the avatar. Tells whether it moved. */
  update(avatar: Point, seconds: number): boolean {
    const { x, z } = this.position;
    let metres = SPEED_M_PER_S * seconds;
    if (!this.transiting) this.#approach(avatar, metres);
    while (metres > 0 && this.#route[0]) {
      metres -= this.#approach(this.#route[0], metres);
      if (metres >= 0) this.#route.shift();
    }
    return Math.hypot(this.position.x - x, this.position.z - z) > SMALLEST_MOVE_M;
  }

  /** Goes at most `metres`; gives the distance that the target had before. */
  #approach(target: Point, metres: number): number {
    const { position } = this;
    const distance = Math.hypot(target.x - position.x, target.z - position.z);
    const share = distance <= metres ? 1 : metres / distance;
    position.x += (target.x - position.x) * share;
    position.z += (target.z - position.z) * share;
    position.y = target.y;
    return distance;
  }
}
