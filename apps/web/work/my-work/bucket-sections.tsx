import { CalendarClock, CalendarDays, CircleAlert, Inbox, Sun } from 'lucide-react';
import { useState } from 'react';
import type { AssigneeScope, MyWork, WorkTask } from '#contracts/work/work.ts';
import { failureMessage } from '#core/errors/errors.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import type { Buckets } from '#rules/work/my-work-buckets.ts';
import { changeTask } from '#work/actions/over-newest.ts';
import { showUndoToast } from '#work/actions/work-toast.tsx';
import { CountLink } from '#work/layout/counts-bar.tsx';
import { WorkSection } from '#work/layout/work-sections.tsx';
import { useOpenTask, useOpenTaskId, useWorkNavigate } from '#work/model/task-address.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { TaskRow } from '#work/rows/task-row.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';

const SECTIONS = [
  { bucket: 'overdue', title: 'wkOverdue', Icon: CircleAlert, anchor: 'wk-overdue' },
  { bucket: 'today', title: 'wkToday', Icon: Sun, anchor: 'wk-today' },
  { bucket: 'week', title: 'wkThisWeek', Icon: CalendarDays, anchor: 'wk-week' },
  { bucket: 'later', title: 'wkLater', Icon: CalendarClock, anchor: undefined },
  { bucket: 'none', title: 'wkNoDate', Icon: Inbox, anchor: undefined },
] as const;

export function BucketLinks({ buckets }: { buckets: Buckets }) {
  const { w } = useWorkText();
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
          <b>{buckets[bucket].length}</b> {w(title)}
        </CountLink>
      ),
  );
}

interface BucketSectionsProps {
  work: MyWork;
  buckets: Buckets;
  assignees: AssigneeScope | null;
  onChanged(): void;
}

export function BucketSections({ work, buckets, assignees, onChanged }: BucketSectionsProps) {
  const { w } = useWorkText();
  const { updateTask } = useWorkPermissions();
  const go = useWorkNavigate();
  const openTask = useOpenTask();
  const openId = useOpenTaskId();
  const shown = SECTIONS.filter(({ bucket }) => bucket === 'today' || buckets[bucket].length > 0);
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
          count={buckets[bucket].length}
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

/** One refusal stops none of the others. */
function RescheduleButton({ tasks, day, onChanged }: RescheduleProps) {
  const { w, language } = useWorkText();
  const api = useWorkApi();
  const [busy, setBusy] = useState(false);

  async function reschedule() {
    setBusy(true);
    const outcomes = await Promise.allSettled(
      tasks.map((task) => changeTask(api, task, { dueOn: day })),
    );
    setBusy(false);
    onChanged();
    const refused = outcomes.filter((outcome) => outcome.status === 'rejected');
    showUndoToast(
      refused[0]
        ? w('wkBulkFailed', {
            n: refused.length,
            reason: failureMessage(refused[0].reason, language),
          })
        : w('wkBulkDone', { n: tasks.length }),
    );
  }

  return (
    <Button size="sm" variant="tertiary" disabled={busy} onClick={reschedule}>
      {w('wkReschedule')}
    </Button>
  );
}
