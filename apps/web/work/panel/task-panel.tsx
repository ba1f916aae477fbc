/*
 * Loads one task and shows it in a side panel, as an editable body or, once archived, in a reduced
 * view. Data flows down as the loaded task; the parts write for themselves and then report through
 * `onChanged`, which announces the change. The panel listens for such announcements and reloads,
 * so the parts receive the new task and its new version. Archiving from the head departs from this
 * cycle: it closes the panel and holds back the reload.
 */
import { useRef, useState } from 'react';
import type { WorkTaskDetail } from '#contracts/work/work.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { SidePanel } from '#core/kit/panels/side-panel.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useHasModule } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { useTaskMove } from '#work/actions/task-actions.ts';
import { WriteError } from '#work/actions/write-error.tsx';
import { useOpenTask } from '#work/model/task-address.ts';
import { announceWorkChanged, useWorkChanged } from '#work/model/work-changes.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { CompleteCheckbox } from '#work/rows/task-marks.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';
import { ArchivedTask } from './archived-task.tsx';
import { TaskCommentComposer } from './sections/comment-composer.tsx';
import { TaskActivity } from './sections/task-activity.tsx';
import { TaskDependencies } from './sections/task-dependencies.tsx';
import { TaskFiles } from './sections/task-files.tsx';
import { TaskCode } from './sections/task-integrations.tsx';
import { TaskSubtasks } from './sections/task-subtasks.tsx';
import { TaskFields } from './task-fields.tsx';
import { TaskPanelHead } from './task-panel-head.tsx';
import { TaskDescription, TaskTitleEditor } from './task-title-and-description.tsx';
import { UnsavedTexts } from './unsaved-texts.tsx';
import { type TaskPartProps, useTaskWriter } from './use-task-writer.ts';
import '#work/layout/work-controls.css';
import './task-panel.css';

export interface TaskPanelProps {
  taskId: string;
  onClose(): void;
}

/** One task, edited in place. Give each task a panel of its own, by `key`. */
export function TaskPanel({ taskId, onClose }: TaskPanelProps) {
  const { t } = useText();
  const api = useWorkApi();
  const [expanded, setExpanded] = useState(false);
  // Another `taskId` loads another task, but the expanded state and the archived mark below would
  // carry over from the old one. That is why each task needs its own `key`.
  const resource = useResource(() => api.task(taskId), [api, taskId]);

  // After archiving, the panel stands a moment longer, and must not ask for what is no more.
  const isArchived = useRef(false);
  // Also when the list beside it made the change: the next write here needs the new version.
  useWorkChanged(() => {
    if (!isArchived.current) resource.reload();
  });

  // True once loading has ended with no task or with an archived one: there is then no editor left
  // to show text typed earlier, so UnsavedTexts is drawn instead. While loading it stays false, as
  // the answer is not known yet.
  const isGone = resource.state !== 'loading' && (!resource.data || resource.data.archived);

  // The order matters. The mark is set first, because the announcement on the last line also
  // reaches this panel's own listener, which would otherwise ask for the archived task again.
  function closeAndTell() {
    isArchived.current = true;
    onClose();
    announceWorkChanged();
  }

  // The skeleton is for a first load only. During a reload the earlier data is still there, so
  // ResourceView stays in place and the editors below are not swapped for a skeleton.
  return (
    <SidePanel label={t('taskDetails')} expanded={expanded} onClose={onClose}>
      <TaskPanelHead
        {...{ taskId, expanded, onClose }}
        task={resource.data}
        onExpand={setExpanded}
        onArchived={closeAndTell}
        onReload={resource.reload}
      />
      {resource.state === 'loading' && !resource.data ? (
        <PanelSection>
          <SkeletonLines rows={8} />
        </PanelSection>
      ) : (
        <ResourceView resource={resource} keep>
          {(task) =>
            task.archived ? (
              <ArchivedTask task={task} onChanged={announceWorkChanged} />
            ) : (
              <TaskBody task={task} onChanged={announceWorkChanged} />
            )
          }
        </ResourceView>
      )}
      {isGone && <UnsavedTexts taskId={taskId} />}
    </SidePanel>
  );
}

/**
 * Two kinds of write meet here: edits of fields through `writer`, and changes of status through
 * `move`. The fields are busy while either is running, whereas the checkbox waits only for a move.
 */
function TaskBody(part: TaskPartProps) {
  const { task, onChanged } = part;
  const { w, language } = useWorkText();
  const { updateTask } = useWorkPermissions();
  const integrations = useHasModule('module.integrations');
  const onOpen = useOpenTask();
  // Shared by the title and the description, so a failure of either shows in the one WriteError
  // below the title.
  const writer = useTaskWriter(part);
  // The id of the task being moved, or null when none is; hence the comparisons with null below.
  const { move, busy: movingId } = useTaskMove(onChanged);
  // The separator is part of the string, so a task without a creator shows the date alone, with no
  // stray dot before it. The name is isolated to keep its writing direction from reordering the
  // rest of the line.
  const creator = task.creator_name ? `${isolateText(task.creator_name)} · ` : '';

  // `data-done` becomes undefined instead of false because React would write out "false" for a
  // data attribute, and a style that asks only for its presence would still match.
  return (
    <>
      <div className="wk-task-body">
        <PanelSection>
          <div className="wk-task-title" data-done={task.status === 'completed' || undefined}>
            <CompleteCheckbox
              task={task}
              disabled={!updateTask || movingId !== null}
              onToggle={() => move(task, task.status === 'completed' ? 'open' : 'completed')}
            />
            <TaskTitleEditor task={task} disabled={!updateTask} onSave={writer.save} />
          </div>
          <TaskNotes task={task} />
          <WriteError action={writer} onReload={onChanged} />
          <TaskFields
            {...part}
            busy={writer.busy || movingId !== null}
            onMove={(status) => move(task, status)}
          />
        </PanelSection>
        {/* Empty, it only asks for more. */}
        {(updateTask || task.description) && (
          <TaskDescription task={task} disabled={!updateTask} onSave={writer.save} />
        )}
        <TaskSubtasks {...part} onOpen={onOpen} />
        <TaskDependencies {...part} onOpen={onOpen} />
        <TaskFiles {...part} integrations={integrations} />
        {integrations && <TaskCode task={task} />}
        <TaskActivity task={task} />
        <PanelSection>
          <p className="app-note">
            {`${w('wkFieldCreated')}: ${creator}${formatWorkDateTime(task.created_at, language)}`}
          </p>
        </PanelSection>
      </div>
      {updateTask && <TaskCommentComposer {...part} />}
    </>
  );
}

/**
 * An approval is shown only when the task requires one, even if a record of it exists. The chip
 * turns to the success tone for "approved" alone; a missing, pending or rejected approval shares
 * the other tone.
 */
function TaskNotes({ task: { approval_required, approval, meetings } }: { task: WorkTaskDetail }) {
  const { w } = useWorkText();
  // Avoids an empty line under the title when there is nothing to note.
  if (!approval_required && meetings.length === 0) return null;
  return (
    <div className="wk-task-line">
      {approval_required && (
        <Chip tone={approval?.status === 'approved' ? 'success' : 'purple'}>
          {w(approvalText(approval))}
        </Chip>
      )}
      {meetings.length > 0 && (
        <Chip>{`${w('wkFromMeeting')}: ${meetings.map(({ name }) => name).join('، ')}`}</Chip>
      )}
    </div>
  );
}

/**
 * Gives the key of a text, which the caller translates. No approval record means it is still to be
 * requested or given, and every status besides approved and rejected reads as pending.
 */
function approvalText(approval: WorkTaskDetail['approval']) {
  if (!approval) return 'approvalRequired';
  if (approval.status === 'approved') return 'approvalApproved';
  return approval.status === 'rejected' ? 'approvalRejected' : 'approvalPending';
}
