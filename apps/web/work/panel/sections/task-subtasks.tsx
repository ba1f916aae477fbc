/*
 * Shows a task's subtasks with their progress, lets them be ticked off or opened, and adds new
 * ones by name. Ticking and adding go through separate hooks, but both are given the same
 * onChanged, through which the parent learns of the change. Nothing is copied into local state
 * here: the counts and ticks are worked out from the task passed in, so they move when it does.
 */
import { Plus } from 'lucide-react';
import { type KeyboardEvent, useId } from 'react';
import { todayIso } from '#contracts/calendar-days.ts';
import type { WorkTask } from '#contracts/work/work.ts';
import { MAX_WORK_NAME_LENGTH } from '#contracts/work/work-limits.ts';
import { leaveField } from '#core/browser/use-heading-focus.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { isOverdue } from '#rules/work/due-rules.ts';
import { useTaskMove } from '#work/actions/task-actions.ts';
import { useTypedTask } from '#work/actions/use-typed-task.ts';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import type { TaskPartProps } from '#work/panel/use-task-writer.ts';
import { AssigneeAvatars, CompleteCheckbox } from '#work/rows/task-marks.tsx';
import { formatShortDay } from '#work/texts/due-texts.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { TaskLink, TaskSection } from './task-section.tsx';

export function TaskSubtasks({
  task,
  onChanged,
  onOpen,
}: TaskPartProps & { onOpen(id: string): void }) {
  const { w } = useWorkText();
  // Besides the permission, the task's project must not be called off. Existing subtasks stay
  // visible either way.
  const mayAdd = useWorkPermissions().createTask && task.calledOff !== 'project';
  const { subtasks } = task;
  const done = subtasks.filter(({ status }) => status === 'completed').length;
  if (subtasks.length === 0 && !mayAdd) return null;
  // With 3 subtasks and 1 completed the count reads "1/3"; with none it is the number 0, which
  // TaskSection hides. The progress bar is left out for an empty list, so its division by the
  // length never meets 0.
  return (
    <TaskSection title={w('wkSubtasks')} count={subtasks.length && `${done}/${subtasks.length}`}>
      {subtasks.length > 0 && (
        <>
          <ProgressBar
            value={done / subtasks.length}
            tone="success"
            label={w('wkSubtasks')}
            showValue={false}
          />
          <ul className="wk-items">
            {subtasks.map((subtask) => (
              <Subtask key={subtask.id} task={subtask} {...{ onChanged, onOpen }} />
            ))}
          </ul>
        </>
      )}
      {mayAdd && <NewSubtask task={task} onChanged={onChanged} />}
    </TaskSection>
  );
}

interface SubtaskProps {
  task: WorkTask;
  onChanged(): void;
  onOpen(id: string): void;
}

function Subtask({ task, onChanged, onOpen }: SubtaskProps) {
  const { language } = useWorkText();
  const { updateTask } = useWorkPermissions();
  // Each row has its own move state, so saving one subtask does not disable the checkboxes of the
  // others.
  const { move, busy } = useTaskMove(onChanged);
  const isDone = task.status === 'completed';
  // Ties the checkbox to the visible name, so assistive technology can tell which subtask it
  // completes.
  const nameId = useId();
  // Undefined removes the attribute. With false React would write data-done="false", which a style
  // rule for [data-done] would still match.
  return (
    <li data-done={isDone || undefined}>
      <CompleteCheckbox
        task={task}
        describedBy={nameId}
        disabled={!updateTask || busy !== null}
        onToggle={() => move(task, isDone ? 'open' : 'completed', { undo: false })}
      />
      <TaskLink id={nameId} name={task.name} onOpen={() => onOpen(task.id)} />
      <AssigneeAvatars people={task.assignees.slice(0, 1)} />
      {task.due_on && (
        <small data-tone={isOverdue(task, todayIso()) ? 'danger' : 'muted'}>
          {formatShortDay(task.due_on, language)}
        </small>
      )}
    </li>
  );
}

function NewSubtask({ task, onChanged }: TaskPartProps) {
  const { w } = useWorkText();
  // Places the new task under this one and in the same project. A task without a project has null
  // there, which is passed on as undefined.
  const place = { parentId: task.id, projectId: task.project_id ?? undefined };
  const { name, setName, busy, add } = useTypedTask(place, onChanged);

  function submit() {
    void add();
  }

  /** The next one closes the panel. */
  function leaveOnEscape(event: KeyboardEvent<HTMLInputElement>) {
    // With an empty name, Escape is left alone and acts on the panel at once. With a name typed,
    // the first press is used up here: it leaves the field and the text stays.
    if (event.key !== 'Escape' || !name.trim()) return;
    event.preventDefault();
    leaveField(event.currentTarget);
  }

  return (
    <Form busy={busy} className="wk-new-subtask" onSend={submit}>
      <Plus />
      <TextInput
        data-outlasts-layer
        aria-label={w('wkAddSubtask')}
        placeholder={w('wkAddSubtask')}
        maxLength={MAX_WORK_NAME_LENGTH}
        value={name}
        onChange={setName}
        onKeyDown={leaveOnEscape}
      />
    </Form>
  );
}
