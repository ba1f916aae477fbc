import { todayIso } from '#contracts/calendar-days.ts';
import type { WorkProject } from '#contracts/work/work.ts';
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

export function ProjectRows({ projects }: { projects: WorkProject[] }) {
  const { w } = useProjectText();
  const go = useWorkNavigate();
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
      {projects.map((project) => (
        <button
          key={project.id}
          type="button"
          className="wk-project-row"
          onClick={() => go(projectPath(project.id))}
        >
          <strong>
            <ColorDot project={project} />
            <bdi>{project.name}</bdi>
          </strong>
          <ProjectHealthChip project={project} />
          <span>{project.members.length > 0 ? <Team project={project} /> : '—'}</span>
          <Meter project={project} />
          <DueDay project={project} />
          <LastUpdate project={project} />
        </button>
      ))}
    </Card>
  );
}

export function ProjectCards({ projects }: { projects: WorkProject[] }) {
  const go = useWorkNavigate();
  return (
    <div className="wk-project-cards">
      {projects.map((project) => (
        <button
          key={project.id}
          type="button"
          className="app-card"
          onClick={() => go(projectPath(project.id))}
        >
          <span className="wk-line">
            <ColorDot project={project} />
            <ProjectHealthChip project={project} />
          </span>
          <strong>
            <bdi>{project.name}</bdi>
          </strong>
          <span className="app-note" dir="auto">
            {project.description}
          </span>
          <Meter project={project} />
          <span className="wk-line">
            <Team project={project} />
            {project.due_on && <DueDay project={project} />}
          </span>
        </button>
      ))}
    </div>
  );
}

function ColorDot({ project }: OneProject) {
  return <i className="vk-dot" style={{ '--mark': projectColor(project.id) }} />;
}

function Team({ project }: OneProject) {
  return <AssigneeAvatars people={project.members} total={project.member_count} max={3} />;
}

function Meter({ project: { progress, tasks } }: OneProject) {
  const { w, language } = useProjectText();
  return (
    <span className="wk-project-meter">
      <ProgressBar value={progress ?? 0} label={w('progress')} showValue={false} />
      <small>{formatPercent(tasks.total > 0 ? progress : null, language)}</small>
    </span>
  );
}

function DueDay({ project: { status, due_on } }: OneProject) {
  const { language } = useProjectText();
  const isLate = status === 'active' && due_on !== null && due_on < todayIso();
  return (
    <small data-tone={isLate ? 'danger' : undefined}>{formatShortDay(due_on, language)}</small>
  );
}

function LastUpdate({ project }: OneProject) {
  const { language } = useProjectText();
  const ago = project.last_update ? formatRelativeTime(project.last_update.at, language) : '—';
  return <small>{isUpdateDue(project) ? <UpdateDuePill /> : ago}</small>;
}
