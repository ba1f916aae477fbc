import { ChartGantt, ListChecks, Workflow } from 'lucide-react';
import { type ReactNode, useMemo } from 'react';
import type { ProjectGraph } from '#contracts/work/work.ts';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { WorkEmptyState } from '#work/layout/work-sections.tsx';
import type { FlowProps } from '#work/projects/flow/flow.tsx';
import type { ProjectPartProps } from '#work/projects/project-marks.tsx';
import { useProjectText } from '#work/projects/project-texts.ts';
import type { TimelineProps } from '#work/projects/timeline/timeline.tsx';
import { TasksView } from '#work/tasks/tasks-view.tsx';
import { WhileLoading } from '#work/work-tabs.tsx';

const Flow = lazyPage<'Flow', FlowProps>(() => import('#work/projects/flow/flow.tsx'), 'Flow');
const Timeline = lazyPage<'Timeline', TimelineProps>(
  () => import('#work/projects/timeline/timeline.tsx'),
  'Timeline',
);

export function ProjectTasks({
  p,
  graph,
  onChanged,
}: ProjectPartProps & { graph: ResourceState<ProjectGraph> }) {
  const { text } = useProjectText();
  const ofGraph = (draw: (loaded: ProjectGraph) => ReactNode) => (search: string) => (
    <ResourceView resource={graph} keep>
      {(loaded) => <Matching key={search} graph={loaded} search={search} draw={draw} />}
    </ResourceView>
  );
  const extraViews = [
    {
      value: 'timeline',
      label: text('timeline'),
      icon: <ChartGantt className="vk-mirror" />,
      render: ofGraph((loaded) => <Timeline {...loaded} today={loaded.day} />),
    },
    {
      value: 'flow',
      label: text('flow'),
      icon: <Workflow className="vk-mirror" />,
      render: ofGraph((loaded) => (
        <Flow {...loaded} onChanged={onChanged} readOnly={p.status === 'archived'} />
      )),
    },
  ];
  return <TasksView embedded projectId={p.id} milestones={p.milestones} extraViews={extraViews} />;
}

interface MatchingProps {
  graph: ProjectGraph;
  search: string;
  draw(graph: ProjectGraph): ReactNode;
}

function Matching({ graph, search, draw }: MatchingProps) {
  const wanted = search.trim().toLowerCase();
  const tasks = useMemo(
    () => graph.tasks.filter(({ name }) => name.toLowerCase().includes(wanted)),
    [graph, wanted],
  );
  if (wanted && tasks.length === 0) {
    return (
      <Card>
        <WorkEmptyState icon={<ListChecks />} title="noMatchingTasks" />
      </Card>
    );
  }
  return <WhileLoading>{draw({ ...graph, tasks })}</WhileLoading>;
}
