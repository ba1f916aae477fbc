/*
 * Lists the projects of the given source with their due date, task count and progress. A row opens
 * its own project, while the header link and the button of the empty state both lead to the
 * project list. The source goes to the card frame, and the rows are built from the items it hands
 * back.
 */
import type { WorkProject } from '#contracts/work/work.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useMay } from '#core/session/workspace.tsx';
import type { ProjectsSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { useWorkNavigate } from '#work/embedded-work.tsx';
import { HomeCard, MoreLink, Rows } from './home-card.tsx';

export function ProjectsCard({ projects }: { projects: ProjectsSource }) {
  const { h } = useHomeText();
  const goToWork = useWorkNavigate();
  const openAll = () => goToWork('projects');
  // Becomes false without the permission, and the empty state then has no button. The button only
  // goes to the project list; it creates nothing by itself.
  const begin = useMay()('projects.create') && (
    <SecondaryButton size="sm" onClick={openAll}>
      {h('projects')}
    </SecondaryButton>
  );
  return (
    <HomeCard
      title={h('projectProgress')}
      className="ws-projects"
      action={<MoreLink onClick={openAll} />}
      source={projects}
    >
      {({ items }) => (
        <Rows
          of={items}
          empty={
            <EmptyState title={h('noProjectsYet')} lead={h('noProjectsLead')} action={begin} />
          }
        >
          {(project) => (
            <ProjectRow
              key={project.id}
              project={project}
              onOpen={() => goToWork(`projects/${project.id}`)}
            />
          )}
        </Rows>
      )}
    </HomeCard>
  );
}

/**
 * A project without tasks gets a note in place of the bar, as there is nothing to measure. Any
 * blocked or overdue task turns the bar to the warning tone, however far the project has come.
 */
function ProjectRow({ project, onOpen }: { project: WorkProject; onOpen(): void }) {
  const { h, language, counted } = useHomeText();
  const { name, due_on, progress, tasks } = project;
  const due = due_on
    ? ` · ${formatWorkDate(due_on, language, { month: 'short', day: 'numeric' })}`
    : '';
  // A single task has a fixed phrase of its own; other numbers, 0 included, go through counted.
  const total = tasks.total === 1 ? h('oneTask') : counted(tasks.total, h('tasks'));
  return (
    <li>
      <ListEntry title={name} note={total + due} onOpen={onOpen} />
      {tasks.total > 0 ? (
        <ProgressBar
          value={progress}
          label={h('progress')}
          tone={tasks.blocked || tasks.overdue ? 'warning' : 'success'}
        />
      ) : (
        <span className="app-note">{h('noWorkDefined')}</span>
      )}
    </li>
  );
}
