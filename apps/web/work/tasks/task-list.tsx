/*
 * Shows one answer of tasks as a flat paged list, as titled groups, or as rows of archived tasks,
 * with a bar for the ticked ones. The filters in the address decide the form, and turning a page
 * writes a new offset there instead of keeping it here. The ticks are the only state held, tied to
 * the current filters by useSelection. Rows are memoized, so the callbacks and values handed to
 * them should change only when a row has to be redrawn.
 */
import { ChevronLeft, ChevronRight, ListChecks } from 'lucide-react';
import { type ComponentProps, memo, useRef, useState } from 'react';
import { todayIso } from '#contracts/calendar-days.ts';
import type { TaskList as Answer, AssigneeScope, WorkTask } from '#contracts/work/work.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { DRAWN_AT_ONCE } from '#core/kit/lists/use-once-near.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { WorkEmptyState, WorkSection } from '#work/layout/work-sections.tsx';
import { useOpenTask, useOpenTaskId } from '#work/model/task-address.ts';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import { ArchivedRow } from '#work/rows/archived-row.tsx';
import { TaskRow } from '#work/rows/task-row.tsx';
import { BulkBar } from './bulk-bar.tsx';
import { TASKS_PAGE_SIZE, type TaskFilters } from './task-filters.ts';
import { groupTasks } from './task-groups.ts';
import type { TasksAddress } from './use-tasks-address.ts';

interface TaskListProps {
  answer: Answer;
  address: TasksAddress;
  assignees: AssigneeScope | null;
  showProject: boolean;
  mayAdd: boolean;
  onChanged(): void;
}

export function TaskList({
  answer,
  address,
  assignees,
  mayAdd,
  onChanged,
  ...props
}: TaskListProps) {
  const { t } = useText();
  const { updateTask } = useWorkPermissions();
  const openId = useOpenTaskId();
  const onOpen = useSteadyCallback(useOpenTask());
  const { items, total } = answer;
  const { filters } = address;
  // Under a project heading the project on each row would only repeat it.
  const showProject = props.showProject && filters.group !== 'project';
  const { selectedIds, onSelect, clear } = useSelection(items, JSON.stringify(filters));
  const today = todayIso();
  const heading = useRef<HTMLHeadingElement>(null);
  const groups = filters.group === 'none' ? [] : groupTasks(items, filters.group, t);
  // The order in which rows appear on screen, which grouping can make different from the order of
  // items.
  const inOrder = filters.group === 'none' ? items : groups.flatMap(({ tasks }) => tasks);
  // Holds the task objects themselves. Grouping passes the same objects on, so first.has(task)
  // works in both forms; rows outside this set are marked isFar.
  const first = new Set(inOrder.slice(0, DRAWN_AT_ONCE));

  function turnPage(offset: number) {
    // The first page is written as an empty offset. For other pages the given offset overrides the
    // blank one that change puts in first.
    address.change({ offset: offset ? String(offset) : '' });
    // Scrolls before focusing, and preventScroll keeps the focus from moving the page a second
    // time. The focus lets keyboard and screen reader users start at the top of the new page.
    heading.current?.scrollIntoView({ block: 'center' });
    heading.current?.focus({ preventScroll: true });
  }

  // Archived rows need both the filter and the right to restore, and they take no ticks. Without
  // that right the ordinary rows are drawn.
  const rows = (tasks: readonly WorkTask[]) =>
    filters.archived && answer.mayRestore
      ? tasks.map((task) => (
          <ArchivedRow key={task.id} {...{ task, showProject, onChanged }} onOpen={onOpen} />
        ))
      : tasks.map((task) => (
          <SteadyRow
            key={task.id}
            {...{ task, today, assignees, showProject, onOpen, onSelect, onChanged }}
            active={task.id === openId}
            selectable={updateTask}
            selected={selectedIds.includes(task.id)}
            isFar={!first.has(task)}
          />
        ));

  return (
    <>
      <h2 ref={heading} tabIndex={-1} className="vk-visually-hidden">
        {t('tasks')}
      </h2>
      {selectedIds.length > 0 && (
        <BulkBar ids={selectedIds} tasks={items} onClear={clear} {...{ assignees, onChanged }} />
      )}
      {items.length === 0 && (
        <Card>
          <WorkEmptyState icon={<ListChecks />} {...emptyTexts(filters, mayAdd)} />
        </Card>
      )}
      {items.length > 0 && filters.group === 'none' && (
        <Card flush>
          <ul ref={keepFocusInList} className="wk-rows">
            {rows(items)}
          </ul>
        </Card>
      )}
      {groups.map(({ key, label, tasks }) => (
        <WorkSection key={key} title={label} count={tasks.length}>
          {rows(tasks)}
        </WorkSection>
      ))}
      {filters.group === 'none' && (total > TASKS_PAGE_SIZE || filters.offset > 0) && (
        <Pager offset={filters.offset} total={total} onGo={turnPage} />
      )}
    </>
  );
}

function emptyTexts({ isFiltered, scope, offset }: TaskFilters, canAdd: boolean) {
  // An offset beyond the last page gives an empty answer even when tasks exist, so it gets the "no
  // matching" text and not the one for an empty list.
  if (isFiltered || offset > 0) return { title: 'noMatchingTasks' } as const;
  const title = scope === 'mine' ? 'myTasksEmpty' : 'noTasksYet';
  return { title, lead: canAdd ? 'addTaskAbove' : undefined } as const;
}

/** Lasts through every reload, without the tasks that it takes away; another page or filter starts anew. */
function useSelection(items: readonly WorkTask[], place: string) {
  const [selection, setSelection] = useState({ place, ids: [] as string[] });
  // Setting state during render makes React render again at once, before the children are drawn
  // with old ticks. The comparison stops this from looping, since the new state holds the current
  // place.
  if (selection.place !== place) setSelection({ place, ids: [] });
  // Works on what is visible now: with ids a and b stored and b gone from items, only a is
  // selected.
  const selectedIds = selection.ids.filter((id) => items.some((task) => task.id === id));
  const onSelect = useSteadyCallback((id: string, isSelected: boolean) => {
    // Takes the id out before adding it back, so ticking twice cannot store it twice. Starting
    // from selectedIds also drops vanished ids for good at the next tick.
    const others = selectedIds.filter((other) => other !== id);
    setSelection({ place, ids: isSelected ? [...others, id] : others });
  });
  return { selectedIds, onSelect, clear: () => setSelection({ place, ids: [] }) };
}

/**
 * Here the callbacks take the task's id, so one function can serve all rows. SteadyRow makes the
 * per-row functions inside the memo, where they do not upset its comparison of props.
 */
interface SteadyRowProps extends Omit<ComponentProps<typeof TaskRow>, 'onOpen' | 'onSelect'> {
  onOpen(id: string): void;
  onSelect(id: string, isSelected: boolean): void;
}

/** Ticking or opening one of five hundred rows draws only that one. */
const SteadyRow = memo(({ onOpen, onSelect, ...row }: SteadyRowProps) => (
  <TaskRow
    {...row}
    onOpen={() => onOpen(row.task.id)}
    onSelect={(isSelected) => onSelect(row.task.id, isSelected)}
  />
));

interface PagerProps {
  offset: number;
  total: number;
  onGo(offset: number): void;
}

/**
 * With offset 100 and total 250 it shows 101–200 / 250 and next goes to 200. There 201–250 is
 * shown and next is disabled, as 300 is not below 250. Past the end, at offset 300 of 250, the
 * range is hidden but previous still leads back.
 */
function Pager({ offset, total, onGo }: PagerProps) {
  const { t } = useText();
  const end = offset + TASKS_PAGE_SIZE;
  return (
    <div className="wk-pager">
      {offset < total && <bdi dir="ltr">{`${offset + 1}–${Math.min(end, total)} / ${total}`}</bdi>}
      <IconButton
        label={t('previous')}
        icon={<ChevronLeft className="vk-mirror" />}
        disabled={offset === 0}
        onClick={() => onGo(Math.max(0, offset - TASKS_PAGE_SIZE))}
      />
      <IconButton
        label={t('next')}
        icon={<ChevronRight className="vk-mirror" />}
        disabled={end >= total}
        onClick={() => onGo(end)}
      />
    </div>
  );
}
