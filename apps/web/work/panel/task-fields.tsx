/*
 * Shows a task's status, priority, people, dates, project, milestone and labels, and saves a
 * change as soon as it is made. TaskFields owns the writer and a record of the edits just sent;
 * the fields for priority, dates, project and milestone lay those edits over the task, so a choice
 * is visible before the reloaded task arrives. Status moves go to the parent through onMove, and
 * people are assigned by calls of their own. Without the right to update, onEdit is null and those
 * fields show plain values.
 */
import { ArrowRight, UserPlus } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { todayIso } from '#contracts/calendar-days.ts';
import type { Named, TaskStatus, WorkTaskDetail } from '#contracts/work/work.ts';
import { RecordChoice } from '#core/kit/forms/record-choice.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { WriteError } from '#work/actions/write-error.tsx';
import { optionsOf } from '#work/model/named-options.ts';
import { PROJECTS } from '#work/model/project-choice.ts';
import { PRIORITY_TONES } from '#work/model/status-looks.ts';
import {
  useAssignees,
  useWorkApi,
  useWorkOptions,
  useWorkPermissions,
} from '#work/model/work-hooks.ts';
import { CalledOffChip, PriorityChip, ProjectTag } from '#work/rows/task-marks.tsx';
import { AssigneeMenu, DuePicker, TaskMoveMenu, triggerProps } from '#work/rows/task-menus.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';
import { TaskLabels } from './task-labels.tsx';
import { type TaskEdit, type TaskPartProps, useTaskWriter } from './use-task-writer.ts';

interface TaskFieldsProps extends TaskPartProps {
  /**
   * Belongs to the status move made by the parent, and is separate from the busy state of the
   * writer below.
   */
  busy: boolean;
  onMove(status: TaskStatus): void;
}

interface FieldProps {
  task: WorkTaskDetail;
  /** What is being saved, shown ahead of the reload. */
  chosen: TaskEdit;
  /** Null for a member who may only read. */
  onEdit: ((edit: TaskEdit) => void) | null;
}

export function TaskFields({ busy, onMove, ...part }: TaskFieldsProps) {
  const { task } = part;
  const { w } = useWorkText();
  const { updateTask } = useWorkPermissions();
  const writer = useTaskWriter(part);
  // Remembers which task object the edits were laid over; a different object means a reload has
  // come. If a save is still running, the edits are moved onto the new object, otherwise they are
  // dropped. An error with no save running drops them too, so the fields fall back to the stored
  // values.
  const [sent, setSent] = useState<{ over: WorkTaskDetail; edit: TaskEdit } | null>(null);

  function onEdit(edit: TaskEdit) {
    // Edits add up: a priority followed by a due date before the reload keeps both on show. For
    // the same field the later choice wins.
    setSent((now) => ({ over: task, edit: { ...now?.edit, ...edit } }));
    // Sends the new edit alone, not the merged record, which serves display.
    void writer.save(edit);
  }

  // Does not go through the sent edits, so the row of people changes when the reloaded task
  // arrives.
  function assign(memberId: string, isAdded: boolean) {
    void writer.write(() => writer.api[isAdded ? 'assign' : 'unassign'](task.id, memberId));
  }

  // A reload that comes while the next choice is being saved does not know that one yet.
  if (sent && writer.busy && sent.over !== task) setSent({ ...sent, over: task });
  else if (sent && (writer.error || sent.over !== task)) setSent(null);
  // Shared by the four editable fields. Setting state during render, as above, makes React start
  // this component again at once, and it settles because afterwards sent is null or is laid over
  // the current task.
  const field = { task, chosen: sent?.edit ?? {}, onEdit: updateTask ? onEdit : null };

  return (
    <>
      <dl className="wk-task-fields wk-quiet-selects">
        <TaskField label={w('wkFieldStatus')}>
          <TaskMoveMenu task={task} disabled={!updateTask} busy={busy} onMove={onMove} />
          <CalledOffChip task={task} />
        </TaskField>
        <PriorityField {...field} />
        <AssigneesField task={task} onAssign={assign} />
        <DatesField {...field} />
        <ProjectField {...field} />
        <MilestoneField {...field} />
        <TaskField label={w('wkFieldLabels')}>
          <TaskLabels {...part} />
        </TaskField>
      </dl>
      <WriteError action={writer} onReload={part.onChanged} />
    </>
  );
}

function TaskField({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div>
      <dt>{label}</dt>
      <dd ref={keepFocusInList} className="wk-task-line">
        {children}
      </dd>
    </div>
  );
}

function PriorityField({ task, chosen, onEdit }: FieldProps) {
  const { w } = useWorkText();
  const { priorities } = useWorkOptions();
  // The choice being saved wins over the stored one, so the colour of the select changes together
  // with its value.
  const { priority = task.priority } = chosen;
  return (
    <TaskField label={w('wkFieldPriority')}>
      {onEdit ? (
        <span className="wk-toned-select" data-tone={PRIORITY_TONES[priority]}>
          <Select
            actsAtOnce
            size="sm"
            label={w('wkFieldPriority')}
            options={priorities}
            value={priority}
            onChange={(priority) => onEdit({ priority })}
          />
        </span>
      ) : (
        <PriorityChip priority={priority} />
      )}
    </TaskField>
  );
}

interface AssigneesFieldProps {
  task: WorkTaskDetail;
  onAssign(memberId: string, isAdded: boolean): void;
}

function AssigneesField({ task, onAssign }: AssigneesFieldProps) {
  const { w } = useWorkText();
  const { updateTask } = useWorkPermissions();
  const assignees = useAssignees(updateTask).data;
  const label = w('wkFieldAssignees');
  // The word for "unassigned" appears when nobody is assigned and there is nobody to offer either,
  // be it an empty list or one not loaded. Otherwise the add button carries the text itself, and
  // shrinks to an icon once somebody is assigned.
  const isEmpty = task.assignees.length === 0;
  return (
    <TaskField label={label}>
      {task.assignees.map(({ employeeId, userId, name }) => (
        <Person key={employeeId} size="sm" name={name} seed={userId ?? employeeId} />
      ))}
      {isEmpty && !assignees?.items.length && w('unassigned')}
      <AssigneeMenu {...{ task, assignees, onAssign, label }}>
        {(menu) => (
          <Button
            size="sm"
            variant="ghost"
            icon={<UserPlus />}
            aria-label={`${w('wkAddPerson')}: ${label}`}
            {...triggerProps(menu)}
          >
            {isEmpty && w('wkAddPerson')}
          </Button>
        )}
      </AssigneeMenu>
    </TaskField>
  );
}

function DatesField({ task, chosen, onEdit }: FieldProps) {
  const { w, language } = useWorkText();
  // A default replaces undefined but not null. A date just cleared is null in the edit and
  // therefore shows as empty at once, instead of falling back to the stored day.
  const { startsOn = task.starts_on, dueOn = task.due_on } = chosen;
  // Days are compared as text, which agrees with calendar order for ISO days. A task due today is
  // not late yet, and a completed one is never marked. The chosen day is used, so the tone follows
  // a new choice without waiting for the reload.
  const isLate = dueOn !== null && task.status !== 'completed' && dueOn < todayIso();
  const arrow = <ArrowRight className="vk-mirror" />;
  return (
    <TaskField label={w('wkFieldDates')}>
      {onEdit ? (
        <>
          <DuePicker
            placeholder={w('wkStart')}
            value={startsOn}
            onPick={(startsOn) => onEdit({ startsOn })}
          />
          {arrow}
          <DuePicker
            placeholder={w('wkDue')}
            tone={isLate ? 'danger' : undefined}
            value={dueOn}
            onPick={(dueOn) => onEdit({ dueOn })}
          />
        </>
      ) : (
        <>
          <span>{formatWorkDate(startsOn, language)}</span>
          {arrow}
          <span>{formatWorkDate(dueOn, language)}</span>
        </>
      )}
    </TaskField>
  );
}

function ProjectField({ task, chosen, onEdit }: FieldProps) {
  const { w } = useWorkText();
  const { projectId = task.project_id } = chosen;
  // A subtask shows its project as plain text, even to a member who may edit. The stored project
  // name is passed along only while the stored project is the one selected, or a new choice would
  // carry the old name. Choosing another project also clears the milestone, which belongs to the
  // project being left; an empty id is saved as null.
  return (
    <TaskField label={w('wkFieldProject')}>
      {onEdit && !task.parent_id ? (
        <RecordChoice
          size="sm"
          source={PROJECTS}
          label={w('wkFieldProject')}
          placeholder={w('wkNoProject')}
          chosenName={projectId === task.project_id ? (task.project_name ?? undefined) : undefined}
          value={projectId ?? ''}
          onChange={(id) => onEdit({ projectId: id || null, milestoneId: null })}
        />
      ) : (
        <ProjectTag id={task.project_id} name={task.project_name} />
      )}
    </TaskField>
  );
}

function MilestoneField({ task, chosen, onEdit }: FieldProps) {
  const { w } = useWorkText();
  const api = useWorkApi();
  // The milestones on offer follow the stored project, not one that is still being saved.
  const { project_id: projectId, milestone_id: id, milestone_name: name } = task;
  const mayRead = useWorkPermissions().has('projects.read');
  // Without a project, or without the right to read projects, this settles on null and no request
  // is made.
  const project = useResource(
    async () => (projectId && mayRead ? api.project(projectId) : null),
    [api, projectId, mayRead],
  ).data;
  // Data held from another project must not supply milestones for this one, so its id is checked
  // first. While nothing has loaded, the list is empty.
  const milestones = project?.id === projectId ? (project?.milestones ?? []) : [];
  const { milestoneId = id } = chosen;
  // A milestone already set keeps the field visible even when the project offers none or could not
  // be read. The return stays below the hooks so that their order does not change.
  if (!projectId || (milestones.length === 0 && !id)) return null;
  // The select uses an empty text for no milestone; it is turned back into null for saving.
  return (
    <TaskField label={w('wkFieldMilestone')}>
      {onEdit ? (
        <Select
          actsAtOnce
          size="sm"
          label={w('wkFieldMilestone')}
          placeholder={w('wkNoMilestone')}
          options={optionsWith(id && name ? { id, name } : null, milestones)}
          value={milestoneId ?? ''}
          onChange={(id) => onEdit({ milestoneId: id || null })}
        />
      ) : (
        <bdi>{name ?? w('wkNoMilestone')}</bdi>
      )}
    </TaskField>
  );
}

/** The task's own choice stays selectable when it is no longer, or not yet, among the offered. */
function optionsWith(own: Named | null, offered: readonly Named[]) {
  // With A stored and B and C offered, the result is A, B, C. If A is among the offered, or there
  // is no stored choice, the offered list is used as it is and nothing appears twice.
  return optionsOf(own && !offered.some(({ id }) => id === own.id) ? [own, ...offered] : offered);
}
