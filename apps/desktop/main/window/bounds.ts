/*
 * Works out where the window opens and which display it belongs to. A saved value of unknown shape
 * goes through sanitizeBounds, and initialBounds fits the result to the displays connected now.
 * visibleOn and findDisplayOf both build on the overlap between a rectangle and a display's work
 * area.
 */
import { isRecord } from '#desktop/main/files.ts';
import type { Display, Rectangle } from '#desktop/runtime/runtime.ts';

export interface WindowBounds {
  x?: number;
  y?: number;
  width: number;
  height: number;
  maximized: boolean;
  fullscreen: boolean;
  displayId?: number;
}

/** What the window can be drawn down to. */
export const MINIMUM_SIZE = { width: 960, height: 680 };
const DEFAULT_SIZE = { width: 1440, height: 900 };
const SMALLEST_REMEMBERED = { width: 640, height: 480 };
const LARGEST_SIDE = 16_384;
/** Enough of a window to take hold of. */
const VISIBLE_PART = { width: 120, height: 80 };

/**
 * A missing or non-numeric side counts as 0 and so fails the size check: 639 by 900 gives null as
 * a whole. A bad x or y loses just the position.
 */
export function sanitizeBounds(value: unknown): WindowBounds | null {
  if (!isRecord(value)) return null;
  const width = wholeNumber(value.width) ?? 0;
  const height = wholeNumber(value.height) ?? 0;
  const isTooSmall = width < SMALLEST_REMEMBERED.width || height < SMALLEST_REMEMBERED.height;
  if (isTooSmall || Math.max(width, height) > LARGEST_SIDE) return null;
  return {
    x: wholeNumber(value.x),
    y: wholeNumber(value.y),
    width,
    height,
    maximized: value.maximized === true,
    fullscreen: value.fullscreen === true,
    displayId: wholeNumber(value.displayId),
  };
}

function wholeNumber(value: unknown): number | undefined {
  return typeof value === 'number' && Number.isFinite(value) ? Math.round(value) : undefined;
}

/** Without a position the window opens centred. */
export function initialBounds(saved: WindowBounds | null, displays: Display[]): WindowBounds {
  const room = displays.find(({ isPrimary }) => isPrimary)?.workArea ?? DEFAULT_SIZE;
  if (!saved) {
    return {
      width: Math.min(DEFAULT_SIZE.width, room.width),
      height: Math.min(DEFAULT_SIZE.height, room.height),
      maximized: false,
      fullscreen: false,
    };
  }
  const { x, y, maximized, fullscreen } = saved;
  // A saved 2560 by 1440 on a work area of 1280 by 760 opens at 1280 by 760. The inner maximum
  // stops a tiny work area from pushing the size below 640 by 480.
  const width = Math.min(saved.width, Math.max(room.width, SMALLEST_REMEMBERED.width));
  const height = Math.min(saved.height, Math.max(room.height, SMALLEST_REMEMBERED.height));
  if (x === undefined || y === undefined) return { width, height, maximized, fullscreen };
  // On a display 1280 wide, a window at x 1160 shows 120 pixels and keeps its place; at 1180 it
  // shows 100 and loses its position and full screen, but stays maximised.
  return visibleOn({ x, y, width, height }, displays)
    ? { x, y, width, height, maximized, fullscreen }
    : { width, height, maximized, fullscreen: false };
}

export function visibleOn(rectangle: Rectangle, displays: Display[]): boolean {
  // One display has to show enough by itself; parts on two displays are not added up.
  return displays.some(({ workArea }) => {
    const { width, height } = overlap(rectangle, workArea);
    return width >= VISIBLE_PART.width && height >= VISIBLE_PART.height;
  });
}

/** The display that shows most of the rectangle. */
export function findDisplayOf(rectangle: Rectangle, displays: Display[]): Display | undefined {
  const shownOn = ({ workArea }: Display) => {
    const { width, height } = overlap(rectangle, workArea);
    return width * height;
  };
  // toSorted leaves the caller's list alone. On a tie, even with no overlap at all, the earlier
  // display wins; undefined comes from an empty list.
  return displays.toSorted((one, other) => shownOn(other) - shownOn(one))[0];
}

/**
 * Rectangles that lie apart give negative differences, which are cut to 0; two of them multiplied
 * would otherwise look like a shared area.
 */
function overlap(a: Rectangle, b: Rectangle) {
  return {
    width: Math.max(0, Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x)),
    height: Math.max(0, Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y)),
  };
}
