/*
 * Puts the tasks page together, both for the page of all tasks and for a project's tab. The
 * address gives the filters and the view, queryOf makes a query of them, and the one answer feeds
 * either the board or the list. The toolbar and the filter row change the address, which leads to
 * a new query. Changes made in the board, the list or the quick add bar are announced through
 * announceWorkChanged, and tasks.reload is what this view hands to useWorkChanged.
 */
import { Columns3, List, Plus } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { todayIso } from '#contracts/calendar-days.ts';
import type { TaskList as Answer, Named } from '#contracts/work/work.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { keepShown } from '#core/resources/keep-shown.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { TaskBoard } from '#work/board/task-board.tsx';
import { NewTaskDialog } from '#work/dialogs/new-task-dialog.tsx';
import { useOpenTask } from '#work/model/task-address.ts';
import { announceWorkChanged, useWorkChanged } from '#work/model/work-changes.ts';
import { useAssignees, useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { QuickAddBar } from '#work/quick-add/quick-add-bar.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';
import { FilterRow } from './filter-row.tsx';
import { queryOf, TASKS_UNPAGED_LIMIT } from './task-filters.ts';
import { TaskList } from './task-list.tsx';
import { TasksToolbar } from './tasks-toolbar.tsx';
import { useTasksAddress } from './use-tasks-address.ts';
import '#work/layout/work-controls.css';
import './tasks-view.css';

export interface ExtraView {
  value: string;
  label: string;
  icon: ReactNode;
  /** Given what the toolbar's search box holds. */
  render(search: string): ReactNode;
}

export interface TasksViewProps {
  /** Limits the view to one project, as that project's tab. */
  projectId?: string;
  /**
   * Offered in the filter row and in the new task dialog; when left out, the milestone filter is
   * not drawn.
   */
  milestones?: readonly Named[];
  embedded?: boolean;
  /** Takes no new tasks. */
  isClosed?: boolean;
  extraViews?: readonly ExtraView[];
}

export function TasksView(props: TasksViewProps) {
  const { projectId, milestones, embedded, isClosed, extraViews = [] } = props;
  const { w } = useWorkText();
  const api = useWorkApi();
  // Governs the new task button and the quick add bar here, and is handed on to the board and the
  // list. Permission alone is not enough: a closed view takes no tasks from anyone.
  const mayAdd = useWorkPermissions().createTask && !isClosed;
  const assignees = useAssignees().data;
  const { me } = useWorkspace();
  // The assignee entry of the signed-in user, needed for its memberId, which differs from the user
  // id. It is undefined while the assignees are missing or when the user is not among them.
  const own = assignees?.items.find(({ userId }) => userId === me.user.id);
  const openTask = useOpenTask();
  const [isCreating, setCreating] = useState(false);

  const views = [
    { value: 'list', label: w('wkList'), icon: <List /> },
    { value: 'board', label: w('wkBoard'), icon: <Columns3 /> },
    ...extraViews,
  ];
  // Gets the values of all views, extra ones included; a view that is not among them falls back to
  // the list.
  const address = useTasksAddress(
    projectId,
    views.map(({ value }) => value),
  );
  const { filters, view } = address;
  const isBoard = view === 'board';
  // Undefined for list and board. When found, it replaces the filter row, the quick add bar and
  // the tasks with its own content.
  const extraView = extraViews.find(({ value }) => value === view);
  // Also decides whether scopes and a choice of project are offered, as all three make sense only
  // across projects.
  const showProject = !projectId;
  // The address holds an empty string for no milestone, while the board and the dialog are given
  // undefined.
  const milestoneId = filters.milestone || undefined;

  const query = queryOf(filters, { isBoard });
  // The query is a new object on each render, so its JSON text serves as the dependency. With the
  // object itself the tasks would count as changed every time.
  const tasks = useResource(() => api.tasks(query), [api, JSON.stringify(query)]);
  useWorkChanged(tasks.reload);

  return (
    <div className="wk-stack">
      <div className="app-tools">
        <TasksToolbar address={address} views={views} hasScopes={showProject}>
          {mayAdd && (embedded || !projectId) && (
            <PrimaryButton
              size={embedded ? 'sm' : 'md'}
              icon={<Plus />}
              onClick={() => setCreating(true)}
            >
              {w('newTask')}
            </PrimaryButton>
          )}
        </TasksToolbar>
        {!extraView && (
          <FilterRow
            {...{ address, assignees, milestones }}
            hasArchive={Boolean(tasks.data?.mayRestore)}
            choosesProject={showProject}
          />
        )}
      </div>
      {extraView ? (
        extraView.render(filters.q)
      ) : (
        <>
          {mayAdd && !isBoard && !filters.isFiltered && (
            <QuickAddBar
              today={todayIso()}
              people={assignees}
              defaults={{ projectId, assignSelf: filters.scope === 'mine' }}
              onCreated={announceWorkChanged}
              onOpen={({ id }) => openTask(id)}
            />
          )}
          <CutShortNote answer={tasks.data} />
          <ResourceView
            resource={keepShown(tasks, !isBoard && tasks.data?.items.length === 0)}
            keep
          >
            {(answer) =>
              isBoard ? (
                <TaskBoard
                  tasks={answer.items}
                  assigneeId={filters.scope === 'mine' ? own?.memberId : undefined}
                  {...{ projectId, milestoneId, showProject, mayAdd }}
                  onChanged={announceWorkChanged}
                />
              ) : (
                <TaskList
                  {...{ answer, address, assignees, showProject, mayAdd }}
                  onChanged={announceWorkChanged}
                />
              )
            }
          </ResourceView>
        </>
      )}
      {isCreating && (
        <NewTaskDialog
          milestones={milestones}
          choosesProject={showProject}
          defaults={{ projectId: filters.projectId, milestoneId }}
          onCreated={({ id }) => openTask(id)}
          onClose={() => setCreating(false)}
        />
      )}
    </div>
  );
}

/** The board and grouped lists have no pages, and their counts would pass for the whole. */
function CutShortNote({ answer }: { answer: Answer | null }) {
  const { t } = useText();
  const shown = answer?.items.length;
  // Shows the note only when the answer is full and more exist: 500 shown of 730 gives it, 500 of
  // 500 does not. A paged list asks for 100 at most and so does not reach this count.
  if (!answer || shown !== TASKS_UNPAGED_LIMIT || answer.total === shown) return null;
  return <p className="app-note">{t('onlyFirstTasks', { shown, total: answer.total })}</p>;
}
