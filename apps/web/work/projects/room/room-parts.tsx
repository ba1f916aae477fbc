/*
 * Pieces shared by the room's board and sheet: a progress badge, a task button and a button that
 * opens the full board. They take a project or a task as a prop and leave loading to their
 * parents. Tasks open in a modal over the world, whereas the board button navigates to the work
 * pages.
 */
import type { ReactNode } from 'react';
import type { WorkProject, WorkTask } from '#contracts/work/work.ts';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { type ControlSize, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { formatPercent } from '#rules/texts/formats.ts';
import { projectPath } from '#work/model/task-address.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { openModal } from '#world/page/navigation/destinations.ts';
import '#work/layout/work-controls.css';
import './project-room.css';

/**
 * A null progress means there is nothing to measure and gets its own wording, so it is not
 * mistaken for 0 percent. The caller picks the status, because the board and the sheet judge it
 * differently.
 */
export function ProgressBadge({ project, status }: { project: WorkProject; status: string }) {
  const { w, language } = useProjectText();
  const done = w('percentComplete', { percent: formatPercent(project.progress, language) });
  return <Badge status={status}>{project.progress === null ? w('noWorkDefined') : done}</Badge>;
}

/**
 * The second line is up to the caller: the board puts assignees there, the sheet the task's
 * status.
 */
export function RoomTask({ task, children }: { task: WorkTask; children: ReactNode }) {
  return (
    <button type="button" className="wk-room-task" onClick={() => openModal('work-task', task.id)}>
      <bdi>{task.name}</bdi>
      <small className="vk-note">{children}</small>
    </button>
  );
}

/**
 * The view travels as a query inside the section argument, the same form that the project page's
 * redirects use.
 */
export function OpenBoardButton({ project, size }: { project: WorkProject; size?: ControlSize }) {
  const { w } = useProjectText();
  const { go } = useWorkspace();
  const open = () => go(`work/${projectPath(project.id, 'tasks?view=board')}`);
  return (
    <SecondaryButton size={size} onClick={open}>
      {w('openBoard')}
    </SecondaryButton>
  );
}
