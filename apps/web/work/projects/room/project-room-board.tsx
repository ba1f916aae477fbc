/*
 * Draws a compact board of the project linked to a room, one lane for each entry of
 * BOARD_STATUSES. ProjectRoomBoard gets the data from useRoomProject, sorts the tasks into lanes
 * and passes down one shared function for shortening names. Tasks with a status outside that list
 * appear in no lane.
 */
import type { TaskStatus, WorkTask } from '#contracts/work/work.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { joinNames } from '#rules/texts/formats.ts';
import { givenNamesIn } from '#rules/texts/given-name.ts';
import { BOARD_STATUSES } from '#rules/work/task-statuses.ts';
import { TASK_STATUS_LABELS, TASK_STATUS_TONES } from '#work/model/status-looks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import type { OverlayProps } from '#world/page/overlays/overlays.tsx';
import { OpenBoardButton, ProgressBadge, RoomTask } from './room-parts.tsx';
import { useRoomProject } from './use-room-project.ts';

const TASKS_IN_A_LANE = 6;

export function ProjectRoomBoard({ worldId, roomId }: OverlayProps['projectBoard']) {
  const { w } = useProjectText();
  const room = useRoomProject(useWorkspace().organizationId, worldId, roomId).data;
  // Covers both a load in progress and a room without a project: the board then takes up no space.
  if (!room?.project) return null;
  const { project, tasks } = room;
  // Built from the assignees of all tasks, not lane by lane, so that a person reads the same in
  // every lane and two people with one given name are told apart even when their tasks sit in
  // different lanes.
  const nameOf = givenNamesIn(tasks.flatMap(({ assignees }) => assignees.map(({ name }) => name)));
  return (
    <section className="wk-room wk-room-board">
      <header>
        <div>
          <h3>
            <bdi>{project.name}</bdi>
          </h3>
          <p className="vk-note">{`${w('board')} · ${w('liveView')}`}</p>
        </div>
        <ProgressBadge project={project} status="available" />
      </header>
      <div className="wk-room-lanes">
        {BOARD_STATUSES.map((status) => (
          <Lane
            key={status}
            status={status}
            tasks={tasks.filter((one) => one.status === status)}
            nameOf={nameOf}
          />
        ))}
      </div>
      <OpenBoardButton project={project} size="sm" />
    </section>
  );
}

interface LaneProps {
  status: TaskStatus;
  tasks: WorkTask[];
  nameOf(name: string): string;
}

/**
 * The heading counts the whole lane, not just the tasks drawn. A task whose joined names come out
 * empty reads as unassigned.
 */
function Lane({ status, tasks, nameOf }: LaneProps) {
  const { w, language } = useProjectText();
  // Nine tasks leave 3, shown as "+3"; six or fewer give zero or less, and the note is left out.
  const others = tasks.length - TASKS_IN_A_LANE;
  return (
    <section>
      <h4 data-tone={TASK_STATUS_TONES[status]}>
        {w(TASK_STATUS_LABELS[status])} <span>{tasks.length}</span>
      </h4>
      {tasks.slice(0, TASKS_IN_A_LANE).map((task) => (
        <RoomTask key={task.id} task={task}>
          {joinNames(
            task.assignees.map(({ name }) => nameOf(name)),
            language,
          ) || w('unassigned')}
        </RoomTask>
      ))}
      {others > 0 && (
        <p className="vk-note">
          <bdi dir="ltr">{`+${others}`}</bdi>
        </p>
      )}
    </section>
  );
}
