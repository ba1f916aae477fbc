import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { BOARD_STATUSES } from '#rules/work/task-rules.ts';

const LANES: readonly TaskStatus[] = BOARD_STATUSES;

/** The lane beside `lane` as the eye sees it; the outer lanes have none beyond them. */
export function laneBeside(lane: TaskStatus, key: 'ArrowLeft' | 'ArrowRight', dir: string) {
  const step = (key === 'ArrowRight') === (dir !== 'rtl') ? 1 : -1;
  return LANES[LANES.indexOf(lane) + step] ?? lane;
}

/** `loaded`, but with the objects of `before` wherever a task is still the same. */
export function keepUnchanged(before: readonly WorkTask[], loaded: readonly WorkTask[]) {
  const known = new Map(before.map((task) => [JSON.stringify(task), task]));
  return loaded.map((task) => known.get(JSON.stringify(task)) ?? task);
}
