import type { Booking } from '#contracts/bookings/bookings.ts';
import { addDays, daysBetween, todayIso, weekStart } from '#contracts/calendar-days.ts';
import type { CalendarEvents, WorkCalendar, WorkTask } from '#contracts/work/work.ts';

export const CALENDAR_LAYERS = ['tasks', 'milestones', 'meetings', 'leave'] as const;
export const CALENDAR_VIEWS = ['month', 'week', 'agenda'] as const;

export type CalendarLayer = (typeof CALENDAR_LAYERS)[number];
export type CalendarView = (typeof CALENDAR_VIEWS)[number];

export type CalendarEntry = { key: string } & (
  | { kind: 'start' | 'due'; task: WorkTask }
  | { kind: 'milestone'; milestone: WorkCalendar['milestones'][number] }
  | { kind: 'meeting'; meeting: CalendarEvents['meetings'][number] }
  | { kind: 'booking'; booking: Booking }
  | { kind: 'leave'; name: string }
);

const AGENDA_DAYS = 28;

/** The days that a view shows around `day`; a month in whole weeks. */
export function rangeOf(view: CalendarView, day: string) {
  if (view === 'agenda') return { from: day, to: addDays(day, AGENDA_DAYS - 1) };
  const first = view === 'month' ? monthStart(day) : day;
  const last = view === 'month' ? addDays(turnPage('month', day, 1), -1) : day;
  return { from: weekStart(first), to: addDays(weekStart(last), 6) };
}

export function daysOf({ from, to }: { from: string; to: string }): string[] {
  return Array.from({ length: daysBetween(from, to) + 1 }, (_, index) => addDays(from, index));
}

export function turnPage(view: CalendarView, day: string, step: 1 | -1): string {
  if (view === 'month') return monthStart(addDays(monthStart(day), step === 1 ? 31 : -1));
  return addDays(day, step * (view === 'week' ? 7 : AGENDA_DAYS));
}

function monthStart(day: string): string {
  return `${day.slice(0, 7)}-01`;
}

export function entriesByDay(
  days: readonly string[],
  layers: readonly CalendarLayer[],
  { tasks, milestones }: Pick<WorkCalendar, 'tasks' | 'milestones'>,
  events: CalendarEvents | null,
  bookings: readonly Booking[] = [],
): Map<string, CalendarEntry[]> {
  const entries = new Map(days.map((day) => [day, [] as CalendarEntry[]]));
  const shown = <Item>(layer: CalendarLayer, items: readonly Item[] = []) =>
    layers.includes(layer) ? items : [];
  const put = (day: string | null, entry: CalendarEntry) => day && entries.get(day)?.push(entry);

  // First, since a full day shows only its beginning.
  for (const [index, { name, startsOn, endsOn }] of shown('leave', events?.leave).entries()) {
    for (const day of days.filter((day) => startsOn <= day && day <= endsOn)) {
      put(day, { key: `leave ${index}`, kind: 'leave', name });
    }
  }
  for (const milestone of shown('milestones', milestones)) {
    put(milestone.due_on, { key: milestone.id, kind: 'milestone', milestone });
  }
  const timed = timedEntries(shown('meetings', events?.meetings), shown('meetings', bookings));
  for (const { startsAt, entry } of timed) put(todayIso(new Date(startsAt)), entry);
  const live = shown('tasks', tasks).filter(({ status }) => status !== 'cancelled');
  for (const task of live) put(task.due_on, { key: `due ${task.id}`, kind: 'due', task });
  for (const task of live.filter(({ starts_on, due_on }) => starts_on !== due_on)) {
    put(task.starts_on, { key: `start ${task.id}`, kind: 'start', task });
  }
  return entries;
}

/** In the order of their starts. A booking stands for its own meeting too. */
function timedEntries(
  meetings: Readonly<CalendarEvents['meetings']>,
  bookings: readonly Booking[],
) {
  const booked = new Set(bookings.map(({ meetingId }) => meetingId));
  const at = (startsAt: string, entry: CalendarEntry) => ({ startsAt, entry });
  return [
    ...meetings
      .filter(({ id }) => !booked.has(id))
      .map((meeting) => at(meeting.startsAt, { key: meeting.id, kind: 'meeting', meeting })),
    ...bookings.map((booking) =>
      at(booking.startsAt, { key: booking.id, kind: 'booking', booking }),
    ),
  ].sort((a, b) => a.startsAt.localeCompare(b.startsAt));
}

/** What dropping this text on `day` changes. Anything may be dropped, from any program. */
export function readDrop(payload: string, tasks: readonly WorkTask[], day: string) {
  const marker = parseMarker(payload);
  const task = tasks.find(({ id }) => id === marker?.id);
  if (!task) return null;
  const field = marker?.kind === 'start' ? 'startsOn' : 'dueOn';
  const before = field === 'startsOn' ? task.starts_on : task.due_on;
  return before === day ? null : ({ task, field } as const);
}

function parseMarker(payload: string): { id?: unknown; kind?: unknown } | null {
  try {
    return JSON.parse(payload);
  } catch {
    return null;
  }
}
