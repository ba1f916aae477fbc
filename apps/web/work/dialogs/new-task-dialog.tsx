import { SlidersHorizontal } from 'lucide-react';
import { type MouseEvent, useState } from 'react';
import { flushSync } from 'react-dom';
import {
  type Named,
  type TaskStatus,
  USUAL_TASK_PRIORITY,
  type WorkTask,
} from '#contracts/work/work.ts';
import type { NewTask } from '#contracts/work/work-calls.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { RecordChoice } from '#core/kit/forms/record-choice.tsx';
import { useKeptFields } from '#core/kit/forms/use-kept-text.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useCreateTask } from '#work/actions/use-create-task.ts';
import { optionsOf } from '#work/model/named-options.ts';
import { PROJECTS } from '#work/model/project-choice.ts';
import { announceWorkChanged } from '#work/model/work-changes.ts';
import { useAssignees, useWorkOptions, useWorkPermissions } from '#work/model/work-hooks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { AssigneeSelect, DayField, DescriptionField, FieldRow, NameField } from './work-fields.tsx';

export interface TaskDefaults {
  dueOn?: string | null;
  projectId?: string | null;
  milestoneId?: string | null;
  parentId?: string | null;
  status?: TaskStatus;
}

interface NewTaskDialogProps {
  onClose(): void;
  /** `onClose` follows it. */
  onCreated(task: WorkTask): void;
  defaults?: TaskDefaults;
  /** Otherwise it is set by where the dialog was opened. */
  choosesProject?: boolean;
  milestones?: readonly Named[];
}

type Draft = ReturnType<typeof firstDraft>;

export function NewTaskDialog({
  onClose,
  onCreated,
  defaults = {},
  choosesProject = false,
  milestones,
}: NewTaskDialogProps) {
  const { w } = useWorkText();
  const assignees = useAssignees().data;
  const createTask = useCreateTask();
  const { run, busy, error } = useAction();
  const blank = firstDraft(defaults);
  // The page beneath may change, and with it the defaults.
  const [key] = useState(() => `new-task-dialog/${JSON.stringify(defaults)}`);
  const { draft, isBegun, change, drop, dropSent } = useKeptFields(key, blank);
  // Neither a project that is set in advance, and can be changed, nor what was left may stand unseen.
  const [showsMore, setShowsMore] = useState(
    !!(choosesProject && defaults.projectId) || draft !== blank,
  );

  async function create() {
    // A project chosen where there was a choice must not be meant unseen where there is none.
    const shown = choosesProject ? draft : { ...draft, projectId: blank.projectId };
    const task = await createTask(bodyOf(shown, defaults), defaults.status);
    dropSent();
    // Here, because the dialog may have been closed meanwhile.
    announceWorkChanged();
    return task;
  }

  /** The button goes, and the keyboard goes on with what takes its place. */
  function showMore({ currentTarget }: MouseEvent): void {
    const before = currentTarget.previousElementSibling;
    flushSync(() => setShowsMore(true));
    before?.nextElementSibling?.querySelector<HTMLElement>('select, input')?.focus();
  }

  return (
    <ConfirmDialog
      size="md"
      title={w(defaults.parentId ? 'newSubtask' : 'newTask')}
      lead={w('newTaskLead')}
      confirm={w('createTask')}
      disabled={!draft.name.trim()}
      onConfirm={() =>
        run(create, {
          onDone: (task) => {
            onCreated(task);
            onClose();
          },
        })
      }
      isBegun={isBegun}
      onClose={() => {
        drop();
        onClose();
      }}
      {...{ busy, error }}
    >
      <NameField label={w('taskName')} value={draft.name} onChange={(name) => change({ name })} />
      <FieldRow>
        <AssigneeSelect
          assignees={assignees}
          value={draft.memberId}
          onChange={(memberId) => change({ memberId })}
        />
        <DayField
          label={w('dueOn')}
          min={draft.startsOn}
          value={draft.dueOn}
          onChange={(dueOn) => change({ dueOn })}
        />
      </FieldRow>
      {showsMore ? (
        <MoreOptions
          {...{ draft, change, milestones }}
          choosesProject={choosesProject && !defaults.parentId}
        />
      ) : (
        <Button
          size="sm"
          className="wk-more-options"
          icon={<SlidersHorizontal />}
          onClick={showMore}
        >
          {w('moreOptions')}
        </Button>
      )}
    </ConfirmDialog>
  );
}

interface MoreOptionsProps extends Pick<NewTaskDialogProps, 'choosesProject' | 'milestones'> {
  draft: Draft;
  change(changes: Partial<Draft>): void;
}

function MoreOptions({ draft, change, choosesProject, milestones = [] }: MoreOptionsProps) {
  const { t } = useText();
  const { priorities } = useWorkOptions();
  const mayRead = useWorkPermissions().has('projects.read');
  return (
    <>
      <FieldRow>
        {choosesProject && mayRead && (
          <Field label={t('project')}>
            <RecordChoice
              source={PROJECTS}
              placeholder={t('noProject')}
              value={draft.projectId}
              onChange={(projectId) => change({ projectId, milestoneId: '' })}
            />
          </Field>
        )}
        <Field label={t('priority')}>
          <Select
            label={t('priority')}
            options={priorities}
            value={draft.priority}
            onChange={(priority) => change({ priority })}
          />
        </Field>
        {milestones.length > 0 && draft.projectId && (
          <Field label={t('milestone')}>
            <Select
              label={t('milestone')}
              placeholder={t('noMilestone')}
              options={optionsOf(milestones)}
              value={draft.milestoneId}
              onChange={(milestoneId) => change({ milestoneId })}
            />
          </Field>
        )}
        <DayField
          label={t('startsOn')}
          max={draft.dueOn}
          value={draft.startsOn}
          onChange={(startsOn) => change({ startsOn })}
        />
      </FieldRow>
      <DescriptionField
        value={draft.description}
        onChange={(description) => change({ description })}
      />
    </>
  );
}

function firstDraft(defaults: TaskDefaults) {
  return {
    name: '',
    memberId: '',
    dueOn: defaults.dueOn ?? '',
    startsOn: '',
    projectId: defaults.projectId ?? '',
    milestoneId: defaults.milestoneId ?? '',
    priority: USUAL_TASK_PRIORITY,
    description: '',
  };
}

function bodyOf(draft: Draft, { parentId }: TaskDefaults): NewTask {
  return {
    name: draft.name.trim(),
    priority: draft.priority,
    description: draft.description.trim() || undefined,
    projectId: draft.projectId || undefined,
    milestoneId: (draft.projectId && draft.milestoneId) || undefined,
    parentId: parentId || undefined,
    dueOn: draft.dueOn || undefined,
    startsOn: draft.startsOn || undefined,
    assignee: draft.memberId ? { type: 'member', memberId: draft.memberId } : undefined,
  };
}
