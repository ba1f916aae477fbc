/*
 * Draws the member's tasks in sections by due day, with links above that scroll to them. Both
 * parts take the same work and buckets and count through the same functions, so their numbers
 * agree. The overdue section can also move its tasks to the current day: it first gathers those
 * that the page does not list, then changes them in groups, reports the outcome and has the page
 * refreshed.
 */
import { CalendarClock, CalendarDays, CircleAlert, Inbox, Sun } from 'lucide-react';
import { useState } from 'react';
import type { AssigneeScope, MyWork, WorkTask } from '#contracts/work/work.ts';
import { failureMessage } from '#core/errors/errors.tsx';
import { DRAWN_AT_ONCE } from '#core/kit/lists/use-once-near.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import type { Buckets } from '#rules/work/my-work-buckets.ts';
import { changeTask } from '#work/actions/over-newest.ts';
import { showFailureToast, showUndoToast } from '#work/actions/work-toast.tsx';
import { CountLink } from '#work/layout/counts-bar.tsx';
import { WorkSection } from '#work/layout/work-sections.tsx';
import { useOpenTask, useOpenTaskId, useWorkNavigate } from '#work/model/task-address.ts';
import type { WorkApi } from '#work/model/work-api.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { TaskRow } from '#work/rows/task-row.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';

const PAGE_SIZE = 200;
/**
 * The most changes under way at one time: 45 tasks go out as 20, 20 and 5.
 */
const MOVED_AT_ONCE = 20;

/**
 * The order here is the order on the page, and it also decides which rows count as the first ones.
 * An `anchor` is both the section's element id and the sign that it gets a link.
 */
const SECTIONS = [
  { bucket: 'overdue', title: 'wkOverdue', Icon: CircleAlert, anchor: 'wk-overdue' },
  { bucket: 'today', title: 'wkToday', Icon: Sun, anchor: 'wk-today' },
  { bucket: 'week', title: 'wkThisWeek', Icon: CalendarDays, anchor: 'wk-week' },
  { bucket: 'later', title: 'wkLater', Icon: CalendarClock, anchor: undefined },
  { bucket: 'none', title: 'wkNoDate', Icon: Inbox, anchor: undefined },
] as const;

/** The service's own count of what lies in a bucket. */
const COUNTS = { overdue: 'overdue', today: 'today', week: 'upcoming' } as const;

/**
 * `buckets` must be made from this same `work`, since the counts compare the two.
 */
interface CountedWork {
  work: MyWork;
  buckets: Buckets;
}

/** The lists end after some fifty tasks, and the service counts on. */
function countIn(bucket: keyof typeof COUNTS, { work, buckets }: CountedWork): number {
  const count = COUNTS[bucket];
  // With 50 overdue tasks listed of 80, the list is cut and 80 is shown. With a full list the
  // bucket's own length holds. The greater number is taken because a bucket may hold more than the
  // list of that name.
  const isCut = work[count].length < work.counts[count];
  return Math.max(buckets[bucket].length, isCut ? work.counts[count] : 0);
}

/** None for later tasks of which some are not listed: the service counts them together only. */
function knownCountIn(bucket: keyof Buckets, { work, buckets }: CountedWork): number | undefined {
  if (bucket !== 'later' && bucket !== 'none') return countIn(bucket, { work, buckets });
  const { open, overdue, today, upcoming } = work.counts;
  // What is open but not overdue, today or upcoming must be later or undated. With 100 open and
  // 10, 5 and 25 of those, 60 remain; if 50 are listed, ten could belong to either bucket, so
  // neither shows a number.
  const isCut = work.later.length < open - overdue - today - upcoming;
  return isCut ? undefined : buckets[bucket].length;
}

export function BucketLinks({ work, buckets }: CountedWork) {
  const { w } = useWorkText();
  // An empty overdue or week bucket has a link but no section, and pressing it then does nothing.
  const scrollTo = (anchor: string) =>
    document.getElementById(anchor)?.scrollIntoView({ behavior: 'smooth', block: 'start' });
  return SECTIONS.map(
    ({ bucket, title, anchor }) =>
      anchor && (
        <CountLink
          key={bucket}
          isAlarming={bucket === 'overdue' && buckets.overdue.length > 0}
          onPress={() => scrollTo(anchor)}
        >
          <b>{countIn(bucket, { work, buckets })}</b> {w(title)}
        </CountLink>
      ),
  );
}

interface BucketSectionsProps extends CountedWork {
  assignees: AssigneeScope | null;
  onChanged(): void;
}

export function BucketSections({ work, buckets, assignees, onChanged }: BucketSectionsProps) {
  const { w } = useWorkText();
  const { updateTask } = useWorkPermissions();
  const go = useWorkNavigate();
  const openTask = useOpenTask();
  const openId = useOpenTaskId();
  // Today stays even when empty, since it carries the message that nothing is due. Other sections
  // appear when they have tasks.
  const shown = SECTIONS.filter(({ bucket }) => bucket === 'today' || buckets[bucket].length > 0);
  // Counted across the sections, not within each. The set holds the task objects themselves, so
  // the rows below must be drawn from these same buckets.
  const first = new Set(shown.flatMap(({ bucket }) => buckets[bucket]).slice(0, DRAWN_AT_ONCE));
  const nothingToday = w(work.counts.open === 0 ? 'wkAllDone' : 'wkNothingToday');
  const reschedule = updateTask && (
    <RescheduleButton tasks={buckets.overdue} day={work.day} onChanged={onChanged} />
  );

  return (
    <>
      <h2 className="vk-visually-hidden">{w('tasks')}</h2>
      {shown.map(({ bucket, title, Icon, anchor }) => (
        <WorkSection
          key={bucket}
          id={anchor}
          icon={<Icon />}
          title={w(title)}
          count={knownCountIn(bucket, { work, buckets })}
          tone={bucket === 'overdue' ? 'danger' : undefined}
          action={bucket === 'overdue' && reschedule}
          empty={buckets[bucket].length === 0 ? nothingToday : undefined}
        >
          {buckets[bucket].map((task) => (
            <TaskRow
              key={task.id}
              {...{ task, assignees, onChanged }}
              today={work.day}
              active={task.id === openId}
              showAssignees={false}
              isFar={!first.has(task)}
              onOpen={() => openTask(task.id)}
            />
          ))}
        </WorkSection>
      ))}
      {work.counts.open > Object.values(buckets).flat().length && (
        <div>
          <SecondaryButton onClick={() => go('tasks?scope=mine')}>{w('wkShowAll')}</SecondaryButton>
        </div>
      )}
    </>
  );
}

interface RescheduleProps {
  tasks: readonly WorkTask[];
  day: string;
  onChanged(): void;
}

/** The page lists only the first of the overdue tasks. */
async function withUnlisted(api: WorkApi, listed: readonly WorkTask[]): Promise<WorkTask[]> {
  // Keyed by id, so a task that is both listed and fetched is moved once, in its freshly fetched
  // form.
  const tasks = new Map(listed.map((task) => [task.id, task]));
  // `total` starts at 1 just to enter the loop. All pages are read before anything is moved,
  // because a moved task is no longer overdue and would shift the later pages.
  for (let offset = 0, total = 1; offset < total; ) {
    const page = await api.tasks({ scope: 'mine', overdue: true, limit: PAGE_SIZE, offset });
    for (const task of page.items) tasks.set(task.id, task);
    // Advances by what arrived, so pages shorter than `PAGE_SIZE` leave no gap.
    offset += page.items.length;
    // An empty page ends the loop; the offset would otherwise stand still and the loop would never
    // finish.
    total = page.items.length > 0 ? page.total : 0;
  }
  return [...tasks.values()];
}

/** Gives the refusals, of which none stops the others. */
async function moveAll(
  api: WorkApi,
  tasks: readonly WorkTask[],
  { day, tellDone }: { day: string; tellDone(count: number): void },
): Promise<unknown[]> {
  const refusals: unknown[] = [];
  for (let start = 0; start < tasks.length; start += MOVED_AT_ONCE) {
    // Told before each group, so 45 tasks report 0, 20 and 40. Refused ones count as done too.
    tellDone(start);
    const outcomes = await Promise.allSettled(
      tasks
        .slice(start, start + MOVED_AT_ONCE)
        .map((task) => changeTask(api, task, { dueOn: day })),
    );
    for (const outcome of outcomes)
      if (outcome.status === 'rejected') refusals.push(outcome.reason);
  }
  return refusals;
}

function RescheduleButton({ tasks, day, onChanged }: RescheduleProps) {
  const { w, language } = useWorkText();
  const api = useWorkApi();
  // Null means that nothing is running. While it is set the button is disabled, so a second press
  // cannot start another run.
  const [progress, setProgress] = useState<{ done: number; total: number } | null>(null);

  async function reschedule() {
    // Shows the listed number at first; the true total follows once the unlisted tasks are known.
    setProgress({ done: 0, total: tasks.length });
    try {
      const all = await withUnlisted(api, tasks);
      const refusals = await moveAll(api, all, {
        day,
        tellDone: (done) => setProgress({ done, total: all.length }),
      });
      // The first refusal gives the reason in the message, and the rest are just counted.
      const [reason] = refusals;
      showUndoToast(
        refusals.length > 0
          ? w('wkBulkFailed', { n: refusals.length, reason: failureMessage(reason, language) })
          : w('wkBulkDone', { n: all.length }),
      );
    } catch (failure) {
      // A failure while gathering the tasks ends here, before any was moved. Refused changes do
      // not, as `moveAll` collects them.
      showFailureToast(failure);
    }
    // Reached after success and failure alike, so the button is freed and the page reloads in both
    // cases.
    setProgress(null);
    onChanged();
  }

  return (
    <Button size="sm" variant="tertiary" disabled={!!progress} onClick={reschedule}>
      {progress ? w('wkRescheduling', progress) : w('wkReschedule')}
    </Button>
  );
}
