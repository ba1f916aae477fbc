// biome-ignore-all lint/a11y/useSemanticElements: a drawing has no buttons of its own

import { type KeyboardEvent, memo, useId } from 'react';
import type { DependencyEdge, TaskStatus, WorkTask } from '#contracts/work/work.ts';
import type { Tone } from '#core/kit/styles/tone.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { TASK_STATUS_LABELS } from '#work/model/status-looks.ts';
import { formatShortDay } from '#work/texts/due-texts.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import {
  curveBetween,
  FLOW_NODE_HEIGHT,
  FLOW_NODE_WIDTH,
  type Point,
  shortName,
} from './flow-layout.ts';

/**
 * A status without an entry gets no `data-tone` attribute at all. The legend reads the same table,
 * so a tone changed here changes in both places.
 */
export const FLOW_TONES: Partial<Record<TaskStatus, Tone>> = {
  completed: 'success',
  in_progress: 'primary',
  blocked: 'danger',
};

/**
 * Both maps have task ids as keys. The memoised parts compare props by identity, so the maps and
 * callbacks must stay the same objects between renders, or every box and arrow is drawn anew.
 */
interface FlowDrawingProps {
  tasks: ReadonlyMap<string, WorkTask>;
  edges: readonly DependencyEdge[];
  positions: ReadonlyMap<string, Point>;
  /** Of a task or a dependency. */
  selectedId: string | null;
  onChooseEdge(id: string): void;
  onChooseTask(id: string): void;
  onOpenTask(id: string): void;
}

/** Told only whether it is the selected one, so that a choice draws two parts anew, not all. */
type PartProps = Omit<FlowDrawingProps, 'selectedId'> & { isSelected: boolean };

/** Stands still while the view around it is panned and zoomed. */
export const FlowDrawing = memo(function FlowDrawing({ selectedId, ...flow }: FlowDrawingProps) {
  // SVG paints in document order, so the arrows come first and the boxes lie over them.
  return (
    <>
      {flow.edges.map((edge) => (
        <Arrow key={edge.id} edge={edge} isSelected={edge.id === selectedId} {...flow} />
      ))}
      {[...flow.tasks.values()].map((task) => (
        <TaskBox key={task.id} task={task} isSelected={task.id === selectedId} {...flow} />
      ))}
    </>
  );
});

/**
 * Gives an SVG shape what a button has by itself: a role, a place in the tab order, a pressed
 * state and the keys. Arrows spread it on their group, boxes on their rectangle.
 */
function pressable(label: string, isSelected: boolean, choose: () => void) {
  return {
    role: 'button',
    tabIndex: 0,
    'aria-label': label,
    'aria-pressed': isSelected,
    onClick: choose,
    onKeyDown(event: KeyboardEvent) {
      // Other keys pass untouched, so Tab still moves the focus on.
      if (event.key !== 'Enter' && event.key !== ' ') return;
      // Space would otherwise scroll the page as well.
      event.preventDefault();
      choose();
    },
  };
}

const Arrow = memo(function Arrow({
  edge,
  tasks,
  positions,
  ...flow
}: PartProps & { edge: DependencyEdge }) {
  const { w, language } = useProjectText();
  // Ids count for the whole page, so a fixed one would let several arrows refer to the same
  // marker.
  const head = useId();
  // `from` is the box of the prerequisite and `to` that of the waiting task, the reverse of the
  // order in the label. An edge with an end that was not laid out is not drawn.
  const [from, to] = [positions.get(edge.depends_on_id), positions.get(edge.task_id)];
  if (!from || !to) return null;
  const prerequisite = tasks.get(edge.depends_on_id);
  const label = `${tasks.get(edge.task_id)?.name} ${w('dependsOn')} ${prerequisite?.name}`;
  const curve = curveBetween(from, to, language === 'ar');
  // `|| undefined` removes `data-blocked` once the prerequisite is completed; a written `false`
  // would still match a selector for the attribute.
  return (
    <g
      className="wk-flow-edge"
      data-blocked={prerequisite?.status !== 'completed' || undefined}
      {...pressable(label, flow.isSelected, () => flow.onChooseEdge(edge.id))}
    >
      {/* A marker takes its colour from where it stands, so each arrow has its own. */}
      <marker id={head} markerWidth="7" markerHeight="7" refX="7" refY="3.5" orient="auto">
        <polygon points="0 0 7 3.5 0 7" />
      </marker>
      <path className="wk-flow-grip" d={curve} />
      <path d={curve} markerEnd={`url(#${head})`} />
    </g>
  );
});

const TaskBox = memo(function TaskBox({
  task,
  positions,
  ...flow
}: PartProps & { task: WorkTask }) {
  const { w, language } = useProjectText();
  const { id, name, status, due_on } = task;
  const place = positions.get(id);
  if (!place) return null;
  // Counts an offset from the side where reading starts: 18 stays 18 from left to right and
  // becomes 200 - 18 = 182 in Arabic.
  const fromStart = (x: number) => (language === 'ar' ? FLOW_NODE_WIDTH - x : x);
  // The group is moved to its place, so everything inside uses the box's own coordinates. A double
  // click also fires the click handler first, so choosing runs before opening.
  return (
    <g className="wk-flow-node" transform={`translate(${place.x} ${place.y})`}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: `pressable` gives it its role */}
      <rect
        width={FLOW_NODE_WIDTH}
        height={FLOW_NODE_HEIGHT}
        rx="10"
        onDoubleClick={() => flow.onOpenTask(id)}
        {...pressable(name, flow.isSelected, () => flow.onChooseTask(id))}
      >
        <title>{name}</title>
      </rect>
      <circle cx={fromStart(18)} cy="30" r="6" data-tone={FLOW_TONES[status]} />
      <text x={fromStart(34)} y="26">
        {isolateText(shortName(name))}
      </text>
      <text x={fromStart(34)} y="44">
        {w(TASK_STATUS_LABELS[status])}
        {due_on && ` · ${formatShortDay(due_on, language)}`}
      </text>
    </g>
  );
});
