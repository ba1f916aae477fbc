/*
 * Shows the work calendar as an agenda, or as a grid with the chosen day's list below it. The
 * toolbar's choices give a date range, for which work, events and bookings are requested
 * separately and then merged into one map of entries by day. A drop is resolved to a task and one
 * of its dates, and saved. Changes are announced through `announceWorkChanged`, and the page
 * listens for such news to reload its three answers.
 */
import { useState } from 'react';
import { useBookingPermissions, useBookingsApi } from '#business/bookings/bookings-api.ts';
import type { NewBookingDialogProps } from '#business/bookings/new-booking-dialog.tsx';
import { addDays, todayIso } from '#contracts/calendar-days.ts';
import type { WorkCalendar } from '#contracts/work/work.ts';
import { Card } from '#core/kit/page/card.tsx';
import { keepShown } from '#core/resources/keep-shown.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { formatCount } from '#rules/texts/formats.ts';
import { isUnfinished } from '#rules/work/task-statuses.ts';
import { useTaskDate } from '#work/actions/task-actions.ts';
import { useTellCreated } from '#work/actions/use-tell-created.ts';
import { NewTaskDialog } from '#work/dialogs/new-task-dialog.tsx';
import { announceWorkChanged, useWorkChanged } from '#work/model/work-changes.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { Agenda, DayList } from './calendar-agenda.tsx';
import { CalendarGrid } from './calendar-grid.tsx';
import { CalendarMarker } from './calendar-marker.tsx';
import { daysOf, entriesByDay, rangeOf, readDrop } from './calendar-rules.ts';
import { CalendarToolbar, useCalendarChoices } from './calendar-toolbar.tsx';
import '#work/layout/work-controls.css';
import './calendar-page.css';

/**
 * The dynamic import keeps the dialog's code from being loaded until somebody creates an
 * appointment.
 */
const NewBookingDialog = lazyPage<'NewBookingDialog', NewBookingDialogProps>(
  () => import('#business/bookings/new-booking-dialog.tsx'),
  'NewBookingDialog',
);

export function Calendar() {
  const choices = useCalendarChoices();
  const { view, day, layers, projectId } = choices;
  const range = rangeOf(view, day);
  const { work, events, bookings, reload } = useCalendarAnswers(range, projectId);
  const setDate = useTaskDate(announceWorkChanged);
  const tellCreated = useTellCreated();
  const [creating, setCreating] = useState<'task' | 'appointment' | null>(null);
  // Only the first failure is shown, and only once the work is ready. The calendar is still drawn
  // below it with the data that did arrive.
  const failed = [events, bookings].find(({ state }) => state === 'error');
  // At first all at once: one after the other they would push away what somebody is about to press.
  const [hasArrived, setArrived] = useState(false);
  // Only `loading` counts as waiting, so a failed request ends the wait too and cannot hold the
  // tasks back.
  const isArriving = !hasArrived && [events, bookings].some(({ state }) => state === 'loading');
  // Setting state while rendering makes React run the component again at once, and the test on
  // `hasArrived` stops it from repeating. From then on, moving to another range no longer waits
  // for events and bookings.
  if (!hasArrived && !isArriving) setArrived(true);

  function onDrop(payload: string, day: string) {
    // `day` is here the day dropped on, and hides the chosen day of the same name. The payload is
    // resolved against the loaded tasks, a list that is empty until the work has arrived; without
    // a result nothing is saved.
    const drop = readDrop(payload, work.data?.tasks ?? [], day);
    if (drop) void setDate(drop.task, day, drop.field);
  }

  return (
    <div className="wk-stack">
      <CalendarToolbar
        choices={choices}
        onNewTask={() => setCreating('task')}
        onNewAppointment={() => setCreating('appointment')}
      />
      {failed && work.state === 'ready' && (
        <ResourceView<unknown> resource={failed}>{() => null}</ResourceView>
      )}
      <ResourceView resource={isArriving ? { ...work, state: 'loading' } : keepShown(work)} keep>
        {(answer) => {
          // Events and bookings may be missing here, after a failure or where bookings are not
          // visible to the reader, and are then passed on as they are.
          const entries = entriesByDay(
            daysOf(range),
            layers,
            answer,
            events.data,
            bookings.data?.items,
          );
          // Shared by the agenda and the day list, so that drops and status changes work alike in
          // both.
          const list = { today: todayIso(), onDrop, onChanged: announceWorkChanged };
          return (
            <div className="wk-calendar">
              {view === 'agenda' ? (
                <Agenda entries={entries} {...list} />
              ) : (
                <div className="wk-stack">
                  <CalendarGrid
                    {...{ view, entries, onDrop }}
                    chosen={day}
                    onChoose={choices.setDay}
                  />
                  <DayList day={day} entries={entries.get(day) ?? []} {...list} />
                </div>
              )}
              {layers.includes('tasks') && <Unscheduled {...answer} />}
            </div>
          );
        }}
      </ResourceView>
      {creating === 'appointment' && (
        <PageBoundary>
          <NewBookingDialog
            only
            defaultDay={day}
            onCreated={reload}
            onClose={() => setCreating(null)}
          />
        </PageBoundary>
      )}
      {creating === 'task' && (
        <NewTaskDialog
          choosesProject
          defaults={{ dueOn: day, projectId }}
          onCreated={tellCreated}
          onClose={() => setCreating(null)}
        />
      )}
    </div>
  );
}

/**
 * Makes the three requests for a range. Only the work depends on the project, so choosing another
 * project asks for that answer alone, while a new range asks for all three.
 */
function useCalendarAnswers({ from, to }: { from: string; to: string }, projectId: string) {
  const api = useWorkApi();
  const bookingsApi = useBookingsApi();
  const { visible } = useBookingPermissions();
  const work = useResource(
    () => api.calendar({ from, to, scope: 'all', projectId }),
    [api, from, to, projectId],
  );
  // A day more on each side: the company's midnight need not be this device's.
  const events = useResource(
    () => api.calendarEvents({ from: addDays(from, -1), to: addDays(to, 1) }),
    [api, from, to],
  );
  // Without the permission this resolves to null and sends no request, so a reader who may not see
  // bookings gets no error on the calendar.
  const bookings = useResource(
    async () =>
      visible ? bookingsApi.calendar({ from: addDays(from, -1), to: addDays(to, 1) }) : null,
    [bookingsApi, visible, from, to],
  );

  // Asks for all three again, whichever of them has changed. It answers the signal for changed
  // work and is also handed to the booking dialog, for a newly created booking.
  function reload() {
    work.reload();
    events.reload();
    bookings.reload();
  }
  useWorkChanged(reload);
  return { work, events, bookings, reload };
}

/** Without a count, nobody can say that every task has a day. */
function Unscheduled({ tasks, undated: total }: Pick<WorkCalendar, 'tasks' | 'undated'>) {
  const { w, language } = useProjectText();
  const { updateTask } = useWorkPermissions();
  // A start date alone is enough to keep a task out of this list, and finished tasks are left out
  // whatever their dates. The markers below are entered as `due`, so a task dragged from here
  // carries that kind to the day it is dropped on.
  const undated = tasks.filter((task) => !task.due_on && !task.starts_on && isUnfinished(task));
  // An absent total differs from a total of 0, for which the card is drawn and says that
  // everything is scheduled. With 20 tasks here and a total of 30, the card shows the 20 and a
  // note that gives both numbers.
  if (total === undefined && undated.length === 0) return null;
  return (
    <Card
      className="wk-unscheduled"
      title={w('wkUnscheduled')}
      lead={undated.length === 0 ? w('allScheduled') : updateTask && w('wkDragHint')}
    >
      <div className="wk-markers">
        {undated.map((task) => (
          <CalendarMarker key={task.id} entry={{ key: task.id, kind: 'due', task }} />
        ))}
      </div>
      {total !== undefined && undated.length < total && (
        <p className="app-note">
          {w('onlyFirstUndated', {
            shown: formatCount(undated.length, language),
            total: formatCount(total, language),
          })}
        </p>
      )}
    </Card>
  );
}
