// Furniture that belongs together. Each group is drawn around its spot, looking south.
import { seededRandom } from '#content/shared/random.ts';
import { toRadians } from '#rules/office/geometry/plane.ts';
import { EAST, NORTH, SOUTH, WEST } from './compass.ts';
import { sizeOf } from './pieces.ts';
import type { Placed, Spot } from './spot.ts';

/** From a table's edge to the middle of a chair drawn up to it. */
const DRAWN_UP_M = 0.24;
const CHAIR_PITCH_M = 0.7;
/** Wide enough for a route between two rows that stand on the grid's lines. */
const ROW_PITCH_M = 1.5;

/** `count` offsets, `pitch` apart, around 0. */
export function spread(count: number, pitch: number): number[] {
  return Array.from({ length: count }, (_, index) => (index - (count - 1) / 2) * pitch);
}

/** Nobody leaves a chair straight. Its place decides the turn, so other edits leave it alone. */
function putAskew(spot: Spot, name: string, x: number, z: number, heading: number, most = 9): void {
  const { frame } = spot.at(x, z);
  const random = seededRandom(Math.round(frame.x * 100) * 7919 + Math.round(frame.z * 100));
  spot.put(name, x, z, heading + Math.round((random() * 2 - 1) * most));
}

/** The chair stands south of the desk. */
export function workplace(spot: Spot, desk: string, chair: string): void {
  spot.put(desk, 0, 0);
  putAskew(spot, chair, 0, -sizeOf(desk).depth / 2 - 0.3, NORTH, 22);
}

/** Pairs of desks back to back, in a row from west to east. */
export function deskIsland(spot: Spot, desk: string, chair: string, pairs: number): void {
  const { width, depth } = sizeOf(desk);
  for (const x of spread(pairs, width + 0.02)) {
    workplace(spot.at(x, -depth / 2 - 0.01), desk, chair);
    workplace(spot.at(x, depth / 2 + 0.01, NORTH), desk, chair);
  }
}

export function receptionDesk(spot: Spot, counter: string, chair: string): void {
  spot.put(counter, 0, 0);
  putAskew(spot, chair, 0.1, sizeOf(counter).depth / 2 + 0.35, SOUTH, 20);
}

/** Chairs along both long sides. */
export function longTable(spot: Spot, table: string, chair: string, perSide: number): Placed {
  const { width, depth } = sizeOf(table);
  const pitch = Math.max(CHAIR_PITCH_M, (width - 0.2) / perSide);
  for (const x of spread(perSide, pitch)) {
    putAskew(spot, chair, x, -depth / 2 - DRAWN_UP_M, NORTH);
    putAskew(spot, chair, x, depth / 2 + DRAWN_UP_M, SOUTH);
  }
  return spot.put(table, 0, 0);
}

/** The first chair stands west of the table. */
export function roundTable(spot: Spot, table: string, chair: string, seats: number): Placed {
  const radius = sizeOf(table).width / 2 + DRAWN_UP_M;
  for (let seat = 0; seat < seats; seat++) {
    const bearing = WEST + (360 * seat) / seats;
    const [x, z] = [Math.sin(toRadians(bearing)), Math.cos(toRadians(bearing))];
    putAskew(spot, chair, x * radius, z * radius, bearing - 180, 14);
  }
  return spot.put(table, 0, 0);
}

/** Stools along the south side. */
export function bar(spot: Spot, counter: string, stool: string, stools: number): Placed {
  const z = -sizeOf(counter).depth / 2 - 0.34;
  for (const x of spread(stools, CHAIR_PITCH_M)) putAskew(spot, stool, x, z, NORTH, 14);
  return spot.put(counter, 0, 0);
}

/** A bench with its back at the spot, a small table before it and a chair opposite. */
export function banquette(spot: Spot, chair: string): Placed {
  spot.put('Café banquette', 0, -0.47);
  putAskew(spot, chair, 0, -1.9, NORTH, 16);
  return spot.put('Round café table', 0, -1.25);
}

/** Rows of chairs that look north, the first at the spot and the others behind it. */
export function audience(spot: Spot, chair: string, perRow: number, rows: number): void {
  const pitch = sizeOf(chair).width + 0.2;
  for (let row = 0; row < rows; row++) {
    for (const x of spread(perRow, pitch)) putAskew(spot, chair, x, -row * ROW_PITCH_M, NORTH, 5);
  }
}

interface LoungePieces {
  sofa: string;
  chair: string;
  table: string;
  rug: string;
  lamp: string;
}

/** About 4 × 3.6 m: a low table, the sofa north of it, two armchairs turned towards them. */
export function lounge(spot: Spot, { sofa, chair, table, rug, lamp }: LoungePieces): Placed {
  const { width, depth } = sizeOf(sofa);
  spot.put(rug, 0, 0);
  spot.put(sofa, 0, 0.8 + depth / 2);
  spot.put(lamp, width / 2 + 0.42, 1.35, NORTH);
  spot.put('Pedestal side table', -width / 2 - 0.32, 1.2).topped('Money plant');
  putAskew(spot, chair, -1.3, -0.75, EAST - 35);
  putAskew(spot, chair, 1.3, -0.75, WEST + 35);
  return spot.put(table, 0, 0);
}

/** About 2.6 × 1.2 m: two armchairs with a small table between them. */
export function chatCorner(spot: Spot, chair: string, table = 'Fluted drum table'): Placed {
  const x = sizeOf(table).width / 2 + 0.6;
  putAskew(spot, chair, -x, 0, SOUTH - 28);
  putAskew(spot, chair, x, 0, SOUTH + 28);
  return spot.put(table, 0, -0.1);
}
