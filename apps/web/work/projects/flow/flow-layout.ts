/*
 * Turns tasks and their dependencies into box positions, arrow paths and shortened names, with
 * plain functions that keep no state. `layout` sorts the tasks into columns by their longest chain
 * of prerequisites, then gives each id the top left corner of its box. It works from left to
 * right; for the other direction its result goes through `mirrored`, and `curveBetween` must be
 * told the same.
 */
import type { DependencyEdge } from '#contracts/work/work.ts';

export const FLOW_NODE_WIDTH = 200;
export const FLOW_NODE_HEIGHT = 60;
const COLUMN_STEP = 290;
const ROW_STEP = 86;
const MARGIN = 40;
const DEEPEST = 1000;
const LONGEST_NAME = 24;

export interface Point {
  x: number;
  y: number;
}

export type FlowLayout = ReturnType<typeof layout>;

type Tasks = readonly { id: string }[];
type Edges = readonly Pick<DependencyEdge, 'task_id' | 'depends_on_id'>[];

/** One column for each depth of waiting, centred against the tallest. */
export function layout(tasks: Tasks, edges: Edges) {
  const columns = columnsOf(tasks, edges);
  // The 1 keeps an empty task list from giving -Infinity.
  const rows = Math.max(1, ...[...columns.values()].map((ids) => ids.length));
  const positions = new Map<string, Point>();
  for (const [layer, ids] of columns) {
    const top = MARGIN + ((rows - ids.length) * ROW_STEP) / 2;
    for (const [row, id] of ids.entries()) {
      positions.set(id, { x: MARGIN + layer * COLUMN_STEP, y: top + row * ROW_STEP });
    }
  }
  const width = 2 * MARGIN + Math.max(1, columns.size) * COLUMN_STEP;
  return { positions, width, height: 2 * MARGIN + rows * ROW_STEP };
}

function columnsOf(tasks: Tasks, edges: Edges): Map<number, string[]> {
  const prerequisites = new Map(tasks.map(({ id }) => [id, [] as string[]]));
  for (const { task_id, depends_on_id } of edges) {
    // An edge counts only when both its tasks are in the list, so one that waits for something
    // elsewhere is not pushed to a later column by it.
    if (prerequisites.has(depends_on_id)) prerequisites.get(task_id)?.push(depends_on_id);
  }

  const layers = new Map<string, number>();
  function layerOf(id: string, depth: number): number {
    if (depth > DEEPEST) return 0; // only a cycle leads this far
    let layer = layers.get(id);
    if (layer !== undefined) return layer;
    layer = 0;
    for (const other of prerequisites.get(id) ?? []) {
      // One past the deepest prerequisite: if D waits for B and C, both in layer 1, D gets 2.
      layer = Math.max(layer, layerOf(other, depth + 1) + 1);
    }
    // Stored only once its prerequisites are known, so a shared one is worked out once, while a
    // cycle finds nothing stored and runs on to the depth limit.
    layers.set(id, layer);
    return layer;
  }

  const columns = new Map<number, string[]>();
  for (const { id } of tasks) {
    const layer = layerOf(id, 0);
    const column = columns.get(layer) ?? [];
    column.push(id);
    columns.set(layer, column);
  }
  return columns;
}

export function mirrored({ positions, width, height }: FlowLayout): FlowLayout {
  // `x` is a left edge, so the box's width is taken off too: in a width of 660, 40 becomes 660 -
  // 40 - 200 = 420.
  const flipped = [...positions].map(
    ([id, { x, y }]) => [id, { x: width - x - FLOW_NODE_WIDTH, y }] as const,
  );
  return { positions: new Map(flipped), width, height };
}

/** The path from the side of one box to the facing side of the box that waits for it. */
export function curveBetween(from: Point, to: Point, isRtl: boolean): string {
  const x1 = from.x + (isRtl ? 0 : FLOW_NODE_WIDTH);
  const x2 = to.x + (isRtl ? FLOW_NODE_WIDTH : 0);
  const y1 = from.y + FLOW_NODE_HEIGHT / 2;
  const y2 = to.y + FLOW_NODE_HEIGHT / 2;
  // Half the gap, but at least 30, so that close boxes still get a bend: from 420 to 330 it is 45,
  // negative from right to left.
  const sweep = Math.max(30, Math.abs(x2 - x1) / 2) * (isRtl ? -1 : 1);
  return `M${x1} ${y1} C${x1 + sweep} ${y1} ${x2 - sweep} ${y2} ${x2} ${y2}`;
}

export function shortName(name: string): string {
  // Spreading splits by code point, so a surrogate pair stays whole.
  const letters = [...name];
  return letters.length > LONGEST_NAME ? `${letters.slice(0, LONGEST_NAME - 1).join('')}…` : name;
}
