/*
 * Shows which tasks this one waits on and which ones wait on it, and lets a member with the right
 * to update add or remove the former. TaskDependencies holds the single writer, and its busy and
 * error states serve both the lists and the picker dialog. The picker searches the task's own
 * project, and hands the chosen task id back to TaskDependencies, which does the write and closes
 * the dialog as its follow-up. The lists change once the task itself comes back with new
 * dependencies.
 */
import { Plus, X } from 'lucide-react';
import { useState } from 'react';
import type { TaskDependency, WorkTaskDetail } from '#contracts/work/work.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { Button, IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlaySearch } from '#core/kit/overlay/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { keepShown } from '#core/resources/keep-shown.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useText } from '#core/texts/dictionary.ts';
import { TASK_STATUS_LABELS, TASK_STATUS_TONES } from '#work/model/status-looks.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { type TaskPartProps, useTaskWriter } from '#work/panel/use-task-writer.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { TaskLink, TaskSection } from './task-section.tsx';

const SEARCH_DELAY_MS = 250;
/**
 * Upper bound for one search reply. Tasks beyond it are reached by typing a narrower search.
 */
const MOST_OFFERED = 200;

export function TaskDependencies({
  onOpen,
  ...part
}: TaskPartProps & { onOpen(id: string): void }) {
  const { task } = part;
  const { w } = useWorkText();
  const { updateTask } = useWorkPermissions();
  const { api, write, busy, error } = useTaskWriter(part);
  const [isPicking, setPicking] = useState(false);
  const { dependsOn, blocks } = task.dependencies;
  // Without a project there is nothing to pick from, so the section appears only for links that
  // already exist. This return has to stay below the hooks, which React needs to run in the same
  // order on each render.
  if (!task.project_id && dependsOn.length + blocks.length === 0) return null;

  const close = () => setPicking(false);
  // Takes the id of the dependency, not of the task at its other end. A click during another write
  // is ignored.
  const remove = (id: string) => busy || write(() => api.removeDependency(task.id, id));
  // The picker lists tasks by project id, so without a project there is no button, even for a
  // member who may update.
  const add = updateTask && task.project_id && (
    <Button
      size="sm"
      variant="ghost"
      icon={<Plus />}
      aria-description={w('wkWaitingOn')}
      onClick={() => setPicking(true)}
    >
      {w('wkAddDependency')}
    </Button>
  );

  // The writer's error is shown in one place at a time: inside the dialog while it is open, under
  // the lists otherwise. The list of blocked tasks gets no onRemove; such a link is removed from
  // the task that waits.
  return (
    <TaskSection title={w('wkWaitingOn')} count={dependsOn.length} action={add}>
      <DependencyList
        items={dependsOn}
        onOpen={onOpen}
        onRemove={updateTask ? remove : undefined}
      />
      {blocks.length > 0 && (
        <h4>
          {w('wkBlocks')} <small>{blocks.length}</small>
        </h4>
      )}
      <DependencyList items={blocks} onOpen={onOpen} />
      {isPicking ? (
        <DependencyPicker
          {...{ task, busy, error }}
          onPick={(id) => write(() => api.addDependency(task.id, id), close)}
          onClose={close}
        />
      ) : (
        <InlineError error={error} />
      )}
    </TaskSection>
  );
}

interface DependencyListProps {
  items: readonly TaskDependency[];
  onOpen(taskId: string): void;
  /**
   * Left out for a list that may only be read; the remove buttons then disappear.
   */
  onRemove?(dependencyId: string): void;
}

/**
 * Each item carries two ids: its own, used as the key and for removing, and that of the linked
 * task, used for opening.
 */
function DependencyList({ items, onOpen, onRemove }: DependencyListProps) {
  const { t } = useText();
  if (items.length === 0) return null;
  return (
    <ul ref={keepFocusInList} className="wk-items">
      {items.map(({ id, task }) => (
        <li key={id}>
          <i className="vk-dot" data-tone={TASK_STATUS_TONES[task.status]} />
          <TaskLink name={task.name} onOpen={() => onOpen(task.id)} />
          <small>{t(TASK_STATUS_LABELS[task.status])}</small>
          {onRemove && (
            <IconButton
              size="sm"
              label={`${t('remove')}: ${task.name}`}
              icon={<X />}
              onClick={() => onRemove(id)}
            />
          )}
        </li>
      ))}
    </ul>
  );
}

interface DependencyPickerProps {
  task: WorkTaskDetail;
  busy: boolean;
  error: DisplayableError | null;
  onPick(taskId: string): void;
  onClose(): void;
}

/**
 * Stays mounted only while picking, so the search starts empty each time the dialog is opened. The
 * buttons are disabled while a write runs, which keeps a second pick from being sent alongside the
 * first.
 */
function DependencyPicker({ task, busy, error, onPick, onClose }: DependencyPickerProps) {
  const { t } = useText();
  const api = useWorkApi();
  const [search, setSearch] = useState('');
  // The field shows the search at once, but requests follow this delayed value, so fast typing
  // does not ask the server for each letter.
  const q = useDebouncedValue(search, SEARCH_DELAY_MS);
  const projectId = task.project_id;
  const found = useResource(
    () => api.tasks({ projectId, limit: MOST_OFFERED, includeSubtasks: true, q }),
    [api, projectId, q],
  );
  // A task cannot wait on itself, and one it already waits on need not be offered again.
  const taken = [task.id, ...task.dependencies.dependsOn.map((waited) => waited.task.id)];
  // Filtering happens after the reply, so fewer than the limit may remain: of 200 found, with the
  // task itself and 2 it waits on among them, 197 are offered. Until there is data the list is
  // empty.
  const offered = found.data?.items.filter(({ id }) => !taken.includes(id)) ?? [];

  return (
    <Dialog
      size="sm"
      title={t('addDependency')}
      lead={t('addDependencyLead')}
      closeLabel={t('close')}
      onClose={onClose}
    >
      <OverlaySearch
        autoFocus
        label={t('searchTasks')}
        placeholder={t('searchTasks')}
        value={search}
        onChange={setSearch}
      />
      <InlineError error={error} />
      <ResourceView resource={keepShown(found, offered.length === 0)} keep>
        {() =>
          offered.length === 0 ? (
            <p className="app-note">{t('noMatchingTasks')}</p>
          ) : (
            <ul className="wk-items wk-offered-tasks">
              {offered.map(({ id, name, status }) => (
                <li key={id}>
                  <span className="wk-item-name">
                    <bdi>{name}</bdi>
                    <span className="app-note">{t(TASK_STATUS_LABELS[status])}</span>
                  </span>
                  <SecondaryButton
                    size="sm"
                    aria-label={`${t('add')}: ${name}`}
                    disabled={busy}
                    onClick={() => onPick(id)}
                  >
                    {t('add')}
                  </SecondaryButton>
                </li>
              ))}
            </ul>
          )
        }
      </ResourceView>
    </Dialog>
  );
}
