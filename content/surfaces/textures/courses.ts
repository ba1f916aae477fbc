import { smoothstep } from '#content/shared/vector.ts';
import { fraction } from '#content/surfaces/noise.ts';

/** Planks, flags and pavers all lie in rows, each row shifted by a share of one piece. */
export interface Bond {
  rows: number;
  perRow: number;
  shift(row: number): number;
}

export interface LaidPiece {
  /** The same on both sides of the tile's edge. */
  id: number;
  /** Metres to the nearest joint between rows, and to the nearest end. */
  toSide: number;
  toEnd: number;
}

export function courseAt(u: number, v: number, { rows, perRow, shift }: Bond): LaidPiece {
  const row = Math.floor(v * rows);
  const along = u * perRow + shift(row);
  const toEdge = (share: number) => Math.min(fraction(share), 1 - fraction(share));
  return {
    id: row * perRow + (Math.floor(along) % perRow),
    toSide: toEdge(v * rows) / rows,
    toEnd: toEdge(along) / perRow,
  };
}

/** 1 on the piece, less by `darkness` in the middle of a joint. */
export function jointShade(
  { toSide, toEnd }: LaidPiece,
  halfWidth: number,
  darkness: number,
): number {
  return 1 - darkness * (1 - smoothstep(halfWidth / 3, halfWidth * 1.3, Math.min(toSide, toEnd)));
}
