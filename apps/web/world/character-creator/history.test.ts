/*
 * Checks the undo history as plain functions, with the time of an edit passed in as a number so
 * that no clock is involved. A helper replays a list of steps from a look of height 0, and the
 * tests read the heights left in past, present and future.
 */
import { expect, test } from 'vitest';
import { commitChange, type History, startHistory, stepBack, stepForward } from './history.ts';
import { setFields } from './look-changes.ts';

type Step = 'undo' | 'redo' | { atMs: number; group?: string };

/** Every edit sets the height to its own time, so that a look tells which edit made it. */
function after(steps: readonly Step[]): History {
  return steps.reduce<History>(
    (history, step) => {
      if (step === 'undo') return stepBack(history);
      if (step === 'redo') return stepForward(history);
      return commitChange(history, setFields({ height: step.atMs }), step.group, step.atMs);
    },
    startHistory({ presetId: 'business', height: 0 }),
  );
}

const press = (atMs: number) => ({ atMs });
const drag = (atMs: number, group = 'height') => ({ atMs, group });

// Edits of one group merge while the gap to the one before stays below 700 ms: 1, 700, 1399 and
// 2000 are 699, 699 and 601 apart and form one step, whereas 1 and 701 form two. A press has no
// group and is a step of its own.
test.each<{ story: string; steps: Step[]; past: number[]; now: number; future?: number[] }>([
  { story: 'two quick presses', steps: [press(1), press(2)], past: [0, 1], now: 2 },
  {
    story: 'a long drag with short pauses',
    steps: [drag(1), drag(700), drag(1399), drag(2000)],
    past: [0],
    now: 2000,
  },
  { story: 'a drag after a pause', steps: [drag(1), drag(701)], past: [0, 1], now: 701 },
  { story: 'two kinds of drag', steps: [drag(1), drag(2, 'colour')], past: [0, 1], now: 2 },
  { story: 'a press within a drag', steps: [drag(1), press(2), drag(3)], past: [0, 1, 2], now: 3 },
  { story: 'a drag right after undoing', steps: [drag(1), 'undo', drag(2)], past: [0], now: 2 },
  {
    story: 'undoing too often, then redoing',
    steps: [press(1), press(2), 'undo', 'undo', 'undo', 'redo'],
    past: [0],
    now: 1,
    future: [2],
  },
  {
    story: 'an edit in place of redoing',
    steps: [press(1), 'undo', press(2), 'redo'],
    past: [0],
    now: 2,
  },
])('$story', ({ steps, past, now, future = [] }) => {
  const history = after(steps);
  expect(history.past.map(({ height }) => height)).toEqual(past);
  expect(history.present.height).toBe(now);
  expect(history.future.map(({ height }) => height)).toEqual(future);
});

test('of 51 edits the last 50 can be undone', () => {
  const edits = Array.from({ length: 51 }, (_, index) => press(index + 1));
  // The 51st edit pushes the starting height 0 out of the past, so the 51st undo finds nothing
  // left and the height stays at 1.
  expect(after([...edits, ...edits.map(() => 'undo' as const)]).present.height).toBe(1);
});

test('a change that changes nothing is no step and keeps what can be redone', () => {
  const undone = after([press(1), 'undo']);
  // The function returns the look it was given, so the undone height 1 must remain in future; a
  // real edit would clear it.
  expect(commitChange(undone, (look) => look, undefined, 2)).toEqual(undone);
});
