/*
 * Puts a project's tasks into the shared tasks view and adds two drawings to it, a timeline and a
 * flow. Both need the project's graph, which is fetched only once one of them is rendered. The
 * view hands its search text to `render`, `OfGraph` loads the graph, `Matching` narrows its tasks,
 * and the chosen drawing gets the result.
 */
import { ChartGantt, ListChecks, Workflow } from 'lucide-react';
import { type ReactNode, useEffect, useMemo, useRef } from 'react';
import type { ProjectGraph } from '#contracts/work/work.ts';
import { Card } from '#core/kit/page/card.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { containsFolded } from '#rules/texts/search-matching.ts';
import { WorkEmptyState } from '#work/layout/work-sections.tsx';
import { useWorkChanged } from '#work/model/work-changes.ts';
import { useWorkApi } from '#work/model/work-hooks.ts';
import type { FlowProps } from '#work/projects/flow/flow.tsx';
import type { ProjectPartProps } from '#work/projects/project-marks.tsx';
import type { TimelineProps } from '#work/projects/timeline/timeline.tsx';
import { TasksView } from '#work/tasks/tasks-view.tsx';
import { useProjectText } from '#work/texts/project-texts.ts';
import { WhileLoading } from '#work/work-tabs.tsx';

/**
 * Loaded by dynamic import when first needed; the type imports above add no code to this module.
 */
const Flow = lazyPage<'Flow', FlowProps>(() => import('#work/projects/flow/flow.tsx'), 'Flow');
const Timeline = lazyPage<'Timeline', TimelineProps>(
  () => import('#work/projects/timeline/timeline.tsx'),
  'Timeline',
);

export function ProjectTasks({ p, onChanged }: ProjectPartProps) {
  const { w } = useProjectText();
  const isClosed = p.status === 'archived';
  // Takes the drawing first and the search later, which gives each view the `render(search)`
  // function it needs.
  const ofGraph = (draw: (loaded: ProjectGraph) => ReactNode) => (search: string) => (
    <OfGraph {...{ p, search, draw }} />
  );
  const extraViews = [
    {
      value: 'timeline',
      label: w('timeline'),
      icon: <ChartGantt className="vk-mirror" />,
      render: ofGraph((loaded) => <Timeline {...loaded} today={loaded.day} />),
    },
    {
      value: 'flow',
      label: w('flow'),
      icon: <Workflow className="vk-mirror" />,
      render: ofGraph((loaded) => <Flow {...loaded} onChanged={onChanged} readOnly={isClosed} />),
    },
  ];
  return (
    <TasksView embedded projectId={p.id} milestones={p.milestones} {...{ isClosed, extraViews }} />
  );
}

interface DrawingProps {
  search: string;
  draw(graph: ProjectGraph): ReactNode;
}

/**
 * A large project's graph weighs a megabyte. It is loaded where it is drawn, and again after one's
 * own changes, or when the project, which is looked at each minute, tells of a colleague's.
 */
function OfGraph({ p, ...drawing }: DrawingProps & Pick<ProjectPartProps, 'p'>) {
  const api = useWorkApi();
  const graph = useResource(() => api.graph(p.id), [api, p.id]);
  // Changes with the project's version or its latest activity: version 7 and activity `a1` give `7
  // a1`. Without activity it ends in `undefined`, which compares just as well.
  const newest = `${p.version} ${p.activity[0]?.id}`;
  // Starts at the current value, so that the first effect does not load again what is being
  // loaded.
  const drawn = useRef(newest);
  const isOwn = useRef(false);
  const { reload } = graph;
  // An own change reloads at once. The flag then keeps the effect below from loading a second time
  // when the project reports that same change.
  useWorkChanged((own) => {
    if (own) reload();
    isOwn.current = own;
  });
  useEffect(() => {
    if (drawn.current === newest) return;
    drawn.current = newest;
    if (!isOwn.current) reload();
  }, [newest, reload]);
  return (
    <ResourceView resource={graph} keep>
      {(loaded) => <Matching key={drawing.search} graph={loaded} {...drawing} />}
    </ResourceView>
  );
}

/**
 * Narrows only the tasks; the rest of the graph stays as loaded. A project without tasks is still
 * drawn, as the empty state answers a search alone.
 */
function Matching({ graph, search, draw }: DrawingProps & { graph: ProjectGraph }) {
  const wanted = search.trim();
  const tasks = useMemo(
    () => graph.tasks.filter(({ name }) => containsFolded(name, wanted)),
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
