/*
 * Shows four figures above the cards of the home page. Three come from the member's work counts;
 * the fourth is the number of active projects for those who may read projects, and otherwise the
 * tasks completed today. One helper turns a count and its source into the loading flag and the
 * text of a figure.
 */
import { CalendarCheck, CircleCheck, ClockAlert, FolderKanban, ListChecks } from 'lucide-react';
import { StatCard } from '#core/kit/page/card.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { isAwaited, type MyWorkSource, type ProjectsSource } from '#home/home-sources.ts';
import { useHomeText } from '#home/home-texts.ts';

export function Statistics({ work, projects }: { work: MyWorkSource; projects: ProjectsSource }) {
  const { h, count } = useHomeText();
  const may = useMay();
  // Undefined while there is no data, which figure shows as a dash. A real 0 is formatted as a
  // number.
  const counts = work.data?.counts;
  // After a failure a figure is unknown, not 0; its card below says why.
  const figure = (value: number | undefined, source: MyWorkSource | ProjectsSource = work) => ({
    loading: isAwaited(source),
    value: value === undefined ? '—' : count(value),
  });
  // The overdue figure takes the danger tone from 1 up; 0 and unknown both leave the tone unset.
  return (
    <div className="app-stats">
      <StatCard icon={<CalendarCheck />} label={h('dueToday')} {...figure(counts?.today)} />
      <StatCard
        icon={<ListChecks />}
        tone="purple"
        label={h('myOpenTasks')}
        {...figure(counts?.open)}
      />
      <StatCard
        icon={<ClockAlert />}
        tone={counts?.overdue ? 'danger' : undefined}
        label={h('overdue')}
        {...figure(counts?.overdue)}
      />
      {may('projects.read') ? (
        <StatCard
          icon={<FolderKanban />}
          tone="success"
          label={h('activeProjects')}
          {...figure(projects.data?.summary.active, projects)}
        />
      ) : (
        <StatCard
          icon={<CircleCheck />}
          tone="success"
          label={h('completedToday')}
          {...figure(counts?.completedToday)}
        />
      )}
    </div>
  );
}
