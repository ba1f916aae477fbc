/*
 * Checks the limits of time, distance and drag within which two clicks make a pair.
 */
import { expect, test } from 'vitest';
import { DoubleClicks } from './double-clicks.ts';

// Each row sits close to a limit: 300 ms and 330 ms lie on either side of 320, 7 px is over 6, and
// a drag of 6 px is over the 5 allowed within one click.
test.each([
  { second: 'soon and near', afterMs: 300, awayPx: 5, counts: true },
  { second: 'too late', afterMs: 330, awayPx: 0, counts: false },
  { second: 'too far', afterMs: 100, awayPx: 7, counts: false },
  { second: 'dragged', afterMs: 100, awayPx: 0, draggedPx: 6, counts: false },
])('a second click that is $second counts: $counts', ({ afterMs, awayPx, draggedPx, counts }) => {
  const clicks = new DoubleClicks();
  const click = (timeStamp: number, clientX: number, dragged = 0) => {
    clicks.press({ timeStamp, clientX, clientY: dragged });
    return clicks.release({ timeStamp, clientX, clientY: 0 });
  };
  expect(click(0, 0)).toBe(false);
  expect(click(afterMs, awayPx, draggedPx)).toBe(counts);
  // A completed pair is forgotten, so a third quick click starts afresh.
  if (counts) expect(click(afterMs + 50, awayPx)).toBe(false);
});
