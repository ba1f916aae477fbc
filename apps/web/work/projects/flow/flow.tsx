/*
 * Shows a project's tasks as a graph that can be panned and zoomed, beside a card about the
 * selected task or dependency. `Flow` derives the layout from the graph, `useChoice` holds the
 * selection and whether the next click adds a dependency, and `FlowCanvas` holds the view.
 * Additions and removals go out through `useAction`, which gets `onChanged` as its reload. Nothing
 * here alters the graph itself, so a new edge appears only once it comes in through the props.
 */
import { ZoomIn, ZoomOut } from 'lucide-react';
import { type ReactNode, useMemo, useState } from 'react';
import type { DependencyEdge, ProjectGraph } from '#contracts/work/work.ts';
import { useAction } from '#core/async/use-action.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import { useOpenTask } from '#work/model/task-address.ts';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { formatShortDay } from '#work/texts/due-texts.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { EdgeDetails, FlowDetails, TaskDetails } from './flow-details.tsx';
import { FlowDrawing } from './flow-drawing.tsx';
import { type FlowLayout, layout, mirrored } from './flow-layout.ts';
import { CANVAS_HEIGHT, useFlowView } from './use-flow-view.ts';
import './flow.css';

export interface FlowProps extends Omit<ProjectGraph, 'day'> {
  onChanged(): void;
  readOnly: boolean;
}

export function Flow({ tasks, edges, milestones, onChanged, readOnly }: FlowProps) {
  const { w, language } = useProjectText();
  // Adding and removing both hang on this flag; without it the details get no callbacks and show
  // no buttons for them.
  const mayLink = useWorkPermissions().updateTask && !readOnly;
  // Goes down to the memoised drawing, which would be drawn anew on each render if this were a new
  // function every time.
  const openTask = useSteadyCallback(useOpenTask());
  const choice = useChoice(onChanged);
  const byId = useMemo(() => new Map(tasks.map((task) => [task.id, task])), [tasks]);
  // A choice renders `Flow` again but leaves these inputs alone, so the positions stay the same
  // map and the unselected boxes need no new drawing.
  const plan = useMemo(
    () => (language === 'ar' ? mirrored(layout(tasks, edges)) : layout(tasks, edges)),
    [tasks, edges, language],
  );
  // One selected id serves tasks and dependencies, so both lists are searched. When a reload no
  // longer brings the selected one, neither is found and the hint shows again.
  const task = tasks.find(({ id }) => id === choice.selectedId);
  const edge = edges.find(({ id }) => id === choice.selectedId);

  // Stands after the hooks, because React needs the same hooks to run whether or not there are
  // tasks.
  if (tasks.length === 0) {
    return (
      <Card>
        <p className="app-lead">{w('flowEmpty')}</p>
      </Card>
    );
  }
  return (
    <>
      <InlineError error={choice.error} />
      <div className="wk-flow" data-linking={choice.isLinking || undefined}>
        <FlowCanvas plan={plan}>
          <FlowDrawing
            tasks={byId}
            edges={edges}
            positions={plan.positions}
            selectedId={choice.selectedId}
            onChooseEdge={choice.select}
            onChooseTask={choice.chooseTask}
            onOpenTask={openTask}
          />
        </FlowCanvas>
        <FlowDetails>
          {task && (
            <TaskDetails
              task={task}
              isLinking={choice.isLinking}
              onLinking={mayLink ? choice.setLinking : undefined}
              onOpen={() => openTask(task.id)}
            />
          )}
          {edge && (
            <EdgeDetails
              waiting={byId.get(edge.task_id)}
              prerequisite={byId.get(edge.depends_on_id)}
              busy={choice.busy}
              onRemove={mayLink ? () => choice.remove(edge) : undefined}
            />
          )}
          {!task && !edge && <p className="app-note">{w('flowSelectHint')}</p>}
        </FlowDetails>
      </div>
      <MilestoneNote milestones={milestones} />
    </>
  );
}

/** While linking, the selected task is the prerequisite of the one that is chosen next. */
function useChoice(onChanged: () => void) {
  const api = useWorkApi();
  const { run, busy, error, clear } = useAction({ reload: onChanged });
  const [selectedId, setSelectedId] = useState<string | null>(null);
  // Switched on from the details of a task, so `selectedId` is then the id of a task and not of a
  // dependency.
  const [isLinking, setLinking] = useState(false);

  // A plain selection also leaves linking and takes away an old error, which would otherwise stand
  // beside details it has nothing to do with.
  const select = useSteadyCallback((id: string | null) => {
    setSelectedId(id);
    setLinking(false);
    if (error) clear();
  });
  const chooseTask = useSteadyCallback((id: string) => {
    // While linking, this also keeps a task from being made to wait for itself.
    if (id === selectedId) return;
    if (!isLinking || !selectedId) return select(id);
    // With A selected and B clicked this sends `addDependency(B, A)`: the waiting task comes
    // first.
    const link = () => api.addDependency(id, selectedId);
    // A click during a running write is dropped, not queued. Linking ends in `onDone` and not
    // before, and A stays selected, so its details remain open.
    if (!busy) void run(link, { onDone: () => setLinking(false) });
  });
  // The dependency is addressed through the task that waits. The selection is emptied afterwards
  // because it held the id of the removed edge.
  function remove({ id, task_id }: DependencyEdge) {
    const unlink = () => api.removeDependency(task_id, id);
    void run(unlink, { onDone: () => setSelectedId(null) });
  }
  return { selectedId, isLinking, setLinking, select, chooseTask, remove, busy, error };
}

/**
 * Panning and zooming change state in here only. `children` stays the same element meanwhile, so
 * React does not render the drawing again for each move.
 */
function FlowCanvas({ plan, children }: { plan: FlowLayout; children: ReactNode }) {
  const { w, language } = useProjectText();
  const isRtl = language === 'ar';
  const { scale, transform, zoom, fit, canvasProps } = useFlowView(plan, isRtl);
  // For Arabic the inner `svg` puts the origin at the right edge, and the hook's transform counts
  // leftwards from there. A drawing 660 wide at scale 1 with a view `x` of 300 is moved by -960,
  // so its right side ends 300 from that edge.
  return (
    <>
      <div className="wk-flow-tools">
        <IconButton size="sm" label={w('zoomIn')} icon={<ZoomIn />} onClick={() => zoom(1.2)} />
        <IconButton size="sm" label={w('zoomOut')} icon={<ZoomOut />} onClick={() => zoom(0.85)} />
        <SecondaryButton size="sm" onClick={fit}>
          {w('fitView')}
        </SecondaryButton>
        <Chip tone="outline">{`${Math.round(scale * 100)}%`}</Chip>
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: as an image it would hide its buttons from screen readers */}
      <svg
        className="wk-flow-canvas"
        role="group"
        aria-label={w('flowGraph')}
        height={CANVAS_HEIGHT}
        {...canvasProps}
      >
        <svg x={isRtl ? '100%' : 0} role="presentation">
          <g transform={transform}>{children}</g>
        </svg>
      </svg>
    </>
  );
}

function MilestoneNote({ milestones }: Pick<ProjectGraph, 'milestones'>) {
  const { w, language } = useProjectText();
  if (milestones.length === 0) return null;
  // Each name is isolated so that one written in the other direction does not reorder the brackets
  // and dots around it.
  const names = milestones.map(
    ({ name, due_on }) =>
      isolateText(name) + (due_on ? ` (${formatShortDay(due_on, language)})` : ''),
  );
  return <p className="app-note">{`${w('milestones')}: ${names.join(' · ')}`}</p>;
}
