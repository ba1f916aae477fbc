/*
 * Shows the project linked to a room in a sheet: its standing, first milestones, the user's own
 * tasks and buttons that lead on. ProjectRoomSheet loads the room once through useRoomProject and
 * hands each part its slice, so the parts fetch nothing themselves. The lists are cut to a few
 * items, since the footer leads to the full project and its board. A room without a project still
 * opens the sheet, with a sentence in place of the parts.
 */
import type { WorkMilestone, WorkProject, WorkTask } from '#contracts/work/work.ts';
import { Badge } from '#core/kit/overlay/badge.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlaySheet } from '#core/kit/overlay/sheet.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { MILESTONE_STATE_LABELS, TASK_STATUS_LABELS } from '#work/model/status-looks.ts';
import { projectPath } from '#work/model/task-address.ts';
import { MilestoneFlag, ProjectHealthChip } from '#work/projects/project-marks.tsx';
import { formatShortDay } from '#work/texts/due-texts.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { openArea } from '#world/page/navigation/destinations.ts';
import type { OverlayProps } from '#world/page/overlays/overlays.tsx';
import { OpenBoardButton, ProgressBadge, RoomTask } from './room-parts.tsx';
import { useRoomProject } from './use-room-project.ts';

const ITEMS_SHOWN = 4;
/**
 * Each pair is a counter in the project's `tasks` and the text key shown beside it; the two may
 * differ, as `total` is labelled `tasks`. The `as const` keeps the literal types, so a misspelt
 * counter or key fails type checking.
 */
const FIGURES = [
  ['total', 'tasks'],
  ['completed', 'taskCompleted'],
  ['blocked', 'taskBlocked'],
  ['overdue', 'overdue'],
] as const;

export function ProjectRoomSheet({ worldId, roomId, onClose }: OverlayProps['projectRoom']) {
  const { w } = useProjectText();
  const room = useRoomProject(useWorkspace().organizationId, worldId, roomId);
  // Read outside ResourceView because the title and the footer need it too. Until it arrives, the
  // title falls back to the general room label and the footer is absent.
  const project = room.data?.project;
  return (
    <OverlaySheet
      label={w('projectRoom')}
      eyebrow={w('projectRoom')}
      title={<bdi>{project?.name ?? w('projectRoom')}</bdi>}
      closeLabel={w('close')}
      onClose={onClose}
      footer={project && <WaysOn project={project} />}
    >
      <ResourceView resource={room} keep>
        {(loaded) =>
          loaded?.project ? (
            <div className="wk-room">
              <Standing project={loaded.project} />
              <Milestones milestones={loaded.milestones} />
              <OwnTasks tasks={loaded.tasks} />
            </div>
          ) : (
            <p className="vk-lead">{w('roomWithoutProject')}</p>
          )
        }
      </ResourceView>
    </OverlaySheet>
  );
}

/**
 * A single blocked task is enough to turn the progress badge to `busy`. The bar is drawn only when
 * there are tasks to count, and a null progress then counts as 0. The percentage is left off the
 * bar because the badge above already states it.
 */
function Standing({ project }: { project: WorkProject }) {
  const { w, language } = useProjectText();
  const { description, due_on, progress, tasks } = project;
  return (
    <>
      <div className="wk-counts">
        <ProjectHealthChip project={project} />
        <ProgressBadge project={project} status={tasks.blocked > 0 ? 'busy' : 'available'} />
        {due_on && <Badge>{`${w('dueOn')} ${formatShortDay(due_on, language)}`}</Badge>}
      </div>
      {description && (
        <p className="vk-lead" dir="auto">
          {description}
        </p>
      )}
      <div className="wk-figures">
        {FIGURES.map(([counter, label]) => (
          <span key={counter}>
            <strong>{tasks[counter]}</strong> {w(label)}
          </span>
        ))}
      </div>
      {tasks.total > 0 && (
        <ProgressBar value={progress ?? 0} label={w('progress')} showValue={false} />
      )}
    </>
  );
}

/**
 * Takes the first four milestones in the order received, without sorting, and drops the whole
 * section, heading included, when there are none.
 */
function Milestones({ milestones }: { milestones: WorkMilestone[] }) {
  const { w } = useProjectText();
  if (milestones.length === 0) return null;
  return (
    <section>
      <h3>{w('milestones')}</h3>
      {milestones.slice(0, ITEMS_SHOWN).map(({ id, name, state }) => (
        <div key={id} className="wk-line">
          <MilestoneFlag state={state} />
          <span className="wk-named">
            <bdi>{name}</bdi>
          </span>
          <small className="vk-note">{w(MILESTONE_STATE_LABELS[state])}</small>
        </div>
      ))}
    </section>
  );
}

/**
 * Two kinds of emptiness differ here: a project without tasks hides the section, while a project
 * whose tasks leave nothing for this user keeps the heading and says so.
 */
function OwnTasks({ tasks }: { tasks: WorkTask[] }) {
  const { w } = useProjectText();
  const { user } = useWorkspace().me;
  if (tasks.length === 0) return null;
  // Matched by user id, since two people may have the same name. The limit is applied after this
  // filter; cutting first could hide the user's tasks behind those of others.
  const own = tasks.filter(
    ({ status, assignees }) =>
      status !== 'completed' && assignees.some(({ userId }) => userId === user.id),
  );
  return (
    <section>
      <h3>{w('myProjectTasks')}</h3>
      {own.slice(0, ITEMS_SHOWN).map((task) => (
        <RoomTask key={task.id} task={task}>
          {w(TASK_STATUS_LABELS[task.status])}
        </RoomTask>
      ))}
      {own.length === 0 && <p className="vk-note">{w('noOpenTasks')}</p>}
    </section>
  );
}

/**
 * Rendered only once a project is known, as its id goes into the addresses. The first two buttons
 * navigate within the workspace through `go`, while the last one uses openArea and does not depend
 * on the project.
 */
function WaysOn({ project }: { project: WorkProject }) {
  const { w } = useProjectText();
  const { go } = useWorkspace();
  return (
    <div className="wk-counts">
      <PrimaryButton onClick={() => go(`work/${projectPath(project.id)}`)}>
        {w('openFullProject')}
      </PrimaryButton>
      <OpenBoardButton project={project} />
      <SecondaryButton onClick={() => openArea('work')}>{w('myWork')}</SecondaryButton>
    </div>
  );
}
