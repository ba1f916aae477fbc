/*
 * Works out walls as lines on the floor plane. Nothing here changes its input: each edit returns a
 * new line.
 */
import type { WorldWall } from '#rules/office/world-document.ts';

export type Axis = 'x' | 'z';
type Line = Pick<WorldWall, 'start' | 'end'>;

/**
 * A tie goes to x, and so does a line without length.
 */
export function axisOf({ start, end }: Line): Axis {
  return Math.abs(end.x - start.x) >= Math.abs(end.z - start.z) ? 'x' : 'z';
}

/** From its start; a negative `reach` runs against the axis. */
export function drawnAlong({ start }: Line, axis: Axis, reach: number): Line {
  return { start, end: { ...start, [axis]: start[axis] + reach } };
}

export function withLength(line: Line, length: number): Line {
  const axis = axisOf(line);
  // Keeps the direction: a line from x 5 to x 2 given a length of 4 ends at x 1.
  return drawnAlong(line, axis, line.end[axis] < line.start[axis] ? -length : length);
}

export function startingAt({ start, end }: Line, axis: Axis, place: number): Line {
  // The end moves as far as the start: with x from 1 to 5, a start at 3 puts the end at 7.
  return {
    start: { ...start, [axis]: place },
    end: { ...end, [axis]: end[axis] + place - start[axis] },
  };
}
