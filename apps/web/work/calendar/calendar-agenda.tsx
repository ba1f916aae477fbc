/*
 * Draws calendar entries as lists, with one card for each day. The agenda repeats the day list for
 * the days that have something in them, and the same list can stand alone for a single day. Task
 * entries become full rows that can be opened or given another status, while other entries become
 * compact markers. Each card also carries the drop handlers for its day.
 */
import { DRAWN_AT_ONCE } from '#core/kit/lists/use-once-near.ts';
import { Card } from '#core/kit/page/card.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { useTaskMove } from '#work/actions/task-actions.ts';
import { useOpenTask } from '#work/model/task-address.ts';
import { TaskListRow } from '#work/rows/task-list-row.tsx';
import { useProjectText } from '#work/texts/project-texts.ts';
import { CalendarMarker } from './calendar-marker.tsx';
import type { CalendarEntry } from './calendar-rules.ts';
import { type DropOnDay, useDayDrop } from './use-day-drop.ts';

interface ListProps {
  today: string;
  onDrop: DropOnDay;
  onChanged(): void;
}

export function Agenda({
  entries,
  ...list
}: ListProps & { entries: Map<string, CalendarEntry[]> }) {
  const { w } = useProjectText();
  // Days keep the order of the map. With seven days of which two have entries, two lists are
  // drawn; with none left, the empty state takes their place.
  const busyDays = [...entries].filter(([, ofDay]) => ofDay.length > 0);
  return (
    <div className="wk-stack">
      {busyDays.map(([day, ofDay]) => (
        <DayList key={day} day={day} entries={ofDay} {...list} />
      ))}
      {busyDays.length === 0 && (
        <Card>
          <EmptyState title={w('emptyRange')} />
        </Card>
      )}
    </div>
  );
}

/**
 * An empty day still gets its card, so that it can say so and take a drop. `Agenda` filters such
 * days out before it comes to this.
 */
export function DayList(props: ListProps & { day: string; entries: CalendarEntry[] }) {
  const { day, entries, today } = props;
  const { w, language } = useProjectText();
  const openTask = useOpenTask();
  // Compared with each task's id below, so that only the row whose move is under way is marked as
  // busy.
  const { move, busy } = useTaskMove(props.onChanged);
  const drop = useDayDrop(day, props.onDrop);
  const date = formatWorkDate(day, language, { weekday: 'long', day: 'numeric', month: 'long' });

  return (
    <Card
      flush
      className="wk-day-list"
      title={day === today ? `${w('today')} · ${date}` : date}
      {...drop}
    >
      <ul className="app-list">
        {entries.map((entry, at) =>
          'task' in entry ? (
            <TaskListRow
              key={entry.key}
              task={entry.task}
              today={today}
              isFar={at >= DRAWN_AT_ONCE}
              busy={busy === entry.task.id}
              onMove={(status) => move(entry.task, status)}
              onOpen={() => openTask(entry.task.id)}
            />
          ) : (
            <li key={entry.key}>
              <CalendarMarker entry={entry} />
            </li>
          ),
        )}
        {entries.length === 0 && <li className="app-lead">{w('emptyDay')}</li>}
      </ul>
    </Card>
  );
}
