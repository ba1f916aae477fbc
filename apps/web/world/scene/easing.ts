/** The share of the remaining way that is covered in `dt` seconds, the same at any frame rate. */
export function easedShare(ratePerSecond: number, dt: number): number {
  return 1 - Math.exp(-ratePerSecond * dt);
}

/** The turn from one heading to another, the shorter way round, in radians. */
export function shortestTurn(from: number, to: number): number {
  return Math.atan2(Math.sin(to - from), Math.cos(to - from));
}
