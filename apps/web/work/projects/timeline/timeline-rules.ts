import { addDays, daysBetween } from '#contracts/calendar-days.ts';
import type { Named, TaskStatus, WorkMilestone, WorkTask } from '#contracts/work/work.ts';

// Distances count from the first day and the first row, in the direction of reading.

export const ZOOMS = {
  week: { days: 14, daysBefore: 3 },
  month: { days: 42, daysBefore: 7 },
  quarter: { days: 120, daysBefore: 20 },
};
const TIMELINE_DAY_WIDTH = { week: 64, month: 34, quarter: 14 };
export const ROW_HEIGHT = 44;
const BAR_INSET = 3;
const MARKER_WIDTH = 12;
const LINE_STUB = 10;

export type Zoom = keyof typeof ZOOMS;
export type DayWindow = ReturnType<typeof windowAround>;

export interface TimelineRow extends Named {
  start: string;
  end: string;
  /** A point is a task with only one of its two days. */
  shape: 'bar' | 'point' | 'milestone';
  status?: TaskStatus;
}

export function timelineRows(
  tasks: readonly Pick<WorkTask, 'id' | 'name' | 'status' | 'starts_on' | 'due_on'>[],
  milestones: readonly Pick<WorkMilestone, 'id' | 'name' | 'due_on'>[],
): TimelineRow[] {
  const rows: TimelineRow[] = [];
  for (const { id, name, status, starts_on, due_on } of tasks) {
    const start = starts_on ?? due_on;
    const shape = starts_on && due_on ? 'bar' : 'point';
    if (start) rows.push({ id, name, status, shape, start, end: due_on ?? start });
  }
  for (const { id, name, due_on } of milestones) {
    if (due_on) rows.push({ id, name, shape: 'milestone', start: due_on, end: due_on });
  }
  return rows.sort(
    (one, other) => daysBetween(other.start, one.start) || one.name.localeCompare(other.name),
  );
}

function dayRange(first: string, last: string): string[] {
  return Array.from({ length: daysBetween(first, last) + 1 }, (_, day) => addDays(first, day));
}

export function windowAround(anchor: string, zoom: Zoom) {
  const first = addDays(anchor, -ZOOMS[zoom].daysBefore);
  const last = addDays(first, ZOOMS[zoom].days - 1);
  return { zoom, first, last, days: dayRange(first, last), dayWidth: TIMELINE_DAY_WIDTH[zoom] };
}

/** What lies outside the window is placed at its edge, where lines still lead. */
export function placeOf(row: TimelineRow, { first, last, days, dayWidth }: DayWindow) {
  const column = (day: string) => Math.min(days.length - 1, Math.max(0, daysBetween(first, day)));
  const dayCount = Math.max(1, column(row.end) - column(row.start) + 1);
  return {
    isVisible: row.end >= first && row.start <= last,
    offset: column(row.start) * dayWidth + BAR_INSET,
    width: row.shape === 'bar' ? dayCount * dayWidth - 2 * BAR_INSET : MARKER_WIDTH,
  };
}

/** Stays where it is while the upper half of the frame has a bar, else goes to the first one. */
export function scrollTopFor(
  rows: readonly TimelineRow[],
  shown: DayWindow,
  { top, height }: { top: number; height: number },
): number {
  const bars = rows.flatMap((row, index) =>
    placeOf(row, shown).isVisible ? index * ROW_HEIGHT : [],
  );
  return bars.some((y) => y >= top && y < top + height / 2) ? top : (bars[0] ?? top);
}

/** On a phone the days before the anchor would fill the frame: there it starts on the eve of it. */
export function scrollStartFor({ zoom, dayWidth }: DayWindow, room: number): number {
  const { daysBefore } = ZOOMS[zoom];
  return (daysBefore + 1) * dayWidth > room ? (daysBefore - 1) * dayWidth : 0;
}

/** A path for each dependency whose two tasks have a row. */
export function dependencyLines(
  edges: readonly { id: string; task_id: string; depends_on_id: string }[],
  rows: readonly TimelineRow[],
  shown: DayWindow,
) {
  const places = new Map(
    rows.map((row, index) => [row.id, { ...placeOf(row, shown), y: (index + 0.5) * ROW_HEIGHT }]),
  );
  return edges.flatMap(({ id, task_id, depends_on_id }) => {
    const [from, to] = [places.get(depends_on_id), places.get(task_id)];
    if (!from || !to) return [];
    return {
      id,
      path: `M${from.offset + from.width} ${from.y} h${LINE_STUB} V${to.y} H${to.offset}`,
    };
  });
}
