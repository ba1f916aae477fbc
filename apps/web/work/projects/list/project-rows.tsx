/*
 * Draws projects as table rows or as cards, with each project being one button that opens it. Both
 * lists turn a project's position into an isFar flag, and useOpener turns that flag into the
 * button's props and an isNear flag. Until isNear is true only the light parts are drawn, so a
 * long list starts cheaply. The small parts further down are shared by both shapes, so colour,
 * team, progress and due day look the same in each.
 */
import { todayIso } from '#contracts/calendar-days.ts';
import type { WorkProject } from '#contracts/work/work.ts';
import { DRAWN_AT_ONCE, useOnceNear } from '#core/kit/lists/use-once-near.ts';
import { Card } from '#core/kit/page/card.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { formatPercent } from '#rules/texts/formats.ts';
import { formatRelativeTime } from '#rules/texts/relative-time.ts';
import { projectColor } from '#work/model/project-colours.ts';
import { projectPath, useWorkNavigate } from '#work/model/task-address.ts';
import { ProjectHealthChip, UpdateDuePill } from '#work/projects/project-marks.tsx';
import { isUpdateDue } from '#work/projects/update-due-rules.ts';
import { AssigneeAvatars } from '#work/rows/task-marks.tsx';
import { formatShortDay } from '#work/texts/due-texts.ts';
import { useProjectText } from '#work/texts/project-texts.ts';

type OneProject = { project: WorkProject };

interface ListedProject extends OneProject {
  /** Far down the list, where only its name is drawn until it comes near the screen. */
  isFar: boolean;
}

/**
 * The heading spans and the children of a fully drawn ProjectRow use the same class and the same
 * order of six columns, so a column added to one needs its counterpart in the other. The heading
 * is hidden from assistive technology because its spans are not tied to the cells.
 */
export function ProjectRows({ projects }: { projects: WorkProject[] }) {
  const { w } = useProjectText();
  return (
    <Card flush>
      <div className="wk-project-row" aria-hidden="true">
        <span>{w('project')}</span>
        <span>{w('wkHealth')}</span>
        <span>{w('team')}</span>
        <span>{w('progress')}</span>
        <span>{w('dueOn')}</span>
        <span>{w('wkLastUpdate')}</span>
      </div>
      {projects.map((project, at) => (
        <ProjectRow key={project.id} project={project} isFar={at >= DRAWN_AT_ONCE} />
      ))}
    </Card>
  );
}

/**
 * The dot and the name are drawn for far rows too, so that each button has a readable label before
 * the rest appears. Empty cells show a dash instead of being left out, which keeps the later
 * columns in place.
 */
function ProjectRow({ project, isFar }: ListedProject) {
  const { opener, isNear } = useOpener(project, isFar);
  return (
    <button {...opener} className="wk-project-row">
      <strong>
        <ColorDot project={project} />
        <bdi>{project.name}</bdi>
      </strong>
      {isNear && (
        <>
          <ProjectHealthChip project={project} />
          <span>{project.members.length > 0 ? <Team project={project} /> : '—'}</span>
          <Meter project={project} />
          <DueDay project={project} />
          <LastUpdate project={project} />
        </>
      )}
    </button>
  );
}

export function ProjectCards({ projects }: { projects: WorkProject[] }) {
  return (
    <div className="wk-project-cards">
      {projects.map((project, at) => (
        <ProjectCard key={project.id} project={project} isFar={at >= DRAWN_AT_ONCE} />
      ))}
    </div>
  );
}

/**
 * A far card already holds its description as well as its name. Having no columns to keep, it
 * leaves out the due day when there is none.
 */
function ProjectCard({ project, isFar }: ListedProject) {
  const { opener, isNear } = useOpener(project, isFar);
  return (
    <button {...opener} className="app-card">
      <span className="wk-line">
        <ColorDot project={project} />
        {isNear && <ProjectHealthChip project={project} />}
      </span>
      <strong>
        <bdi>{project.name}</bdi>
      </strong>
      <span className="app-note" dir="auto">
        {project.description}
      </span>
      {isNear && (
        <>
          <Meter project={project} />
          <span className="wk-line">
            <Team project={project} />
            {project.due_on && <DueDay project={project} />}
          </span>
        </>
      )}
    </button>
  );
}

/** What makes a button of a row or card that opens the project. */
function useOpener(project: WorkProject, isFar: boolean) {
  // The flag is turned round for the hook, which gets true for the entries that are to be drawn at
  // once.
  const go = useWorkNavigate();
  const { row, isNear } = useOnceNear<HTMLButtonElement>(!isFar);
  // The ref has to land on the same button as the click, as it is what the hook watches. Without
  // "as const" the type would widen to string, which a button's props do not accept.
  const opener = { ref: row, type: 'button', onClick: () => go(projectPath(project.id)) } as const;
  return { opener, isNear };
}

function ColorDot({ project }: OneProject) {
  return <i className="vk-dot" style={{ '--mark': projectColor(project.id) }} />;
}

function Team({ project }: OneProject) {
  return <AssigneeAvatars people={project.members} total={project.member_count} max={3} />;
}

/**
 * A project without tasks has no meaningful share: the bar falls back to 0, while the text gets
 * null even if progress holds a number.
 */
function Meter({ project: { progress, tasks } }: OneProject) {
  const { w, language } = useProjectText();
  return (
    <span className="wk-project-meter">
      <ProgressBar value={progress ?? 0} label={w('progress')} showValue={false} />
      <small>{formatPercent(tasks.total > 0 ? progress : null, language)}</small>
    </span>
  );
}

/**
 * Days written as year-month-day sort as text in date order: "2025-03-09" is before "2025-03-10".
 * A project due today is not late yet, and one that is no longer active is never marked.
 */
function DueDay({ project: { status, due_on } }: OneProject) {
  const { language } = useProjectText();
  const isLate = status === 'active' && due_on !== null && due_on < todayIso();
  return (
    <small data-tone={isLate ? 'danger' : undefined}>{formatShortDay(due_on, language)}</small>
  );
}

/**
 * The pill takes the place of the age when an update is due; the dash is left for a project with
 * no update and none due.
 */
function LastUpdate({ project }: OneProject) {
  const { language } = useProjectText();
  const ago = project.last_update ? formatRelativeTime(project.last_update.at, language) : '—';
  return <small>{isUpdateDue(project) ? <UpdateDuePill /> : ago}</small>;
}
