import { create } from 'zustand';
import { clamp } from '#rules/office/geometry/plane.ts';

export const CANVAS = { width: 900, height: 460 };
export const PENS = ['#176a5a', '#111827', '#e85880', '#20bd8b', '#ef9637'] as const;
export const MOST_STROKES = 200;
const MOST_POINTS = 2500;

type Point = readonly [x: number, y: number];

export interface Stroke {
  id: string;
  color: string;
  points: readonly Point[];
}

interface ScratchpadState {
  ownerId?: string;
  /** By world id, in drawing order. */
  boards: Readonly<Record<string, readonly Stroke[]>>;
  setBoard(worldId: string, strokes: readonly Stroke[]): void;
}

/** For the life of the page. */
export const scratchpadStore = create<ScratchpadState>((set) => ({
  boards: {},
  setBoard: (worldId, strokes) =>
    set(({ boards }) => ({ boards: { ...boards, [worldId]: strokes } })),
}));

/** The page outlives a signing out: whoever comes next must not find the sketches. */
export function handBoardsTo(userId: string | undefined): void {
  if (scratchpadStore.getState().ownerId === userId) return;
  scratchpadStore.setState({ ownerId: userId, boards: {} });
}

export function toCanvasPoint(
  { clientX, clientY }: { clientX: number; clientY: number },
  drawn: Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>,
): Point {
  return [
    clamp(((clientX - drawn.left) * CANVAS.width) / drawn.width, 0, CANVAS.width),
    clamp(((clientY - drawn.top) * CANVAS.height) / drawn.height, 0, CANVAS.height),
  ];
}

export function withPoint(stroke: Stroke, point: Point): Stroke {
  return stroke.points.length < MOST_POINTS
    ? { ...stroke, points: [...stroke.points, point] }
    : stroke;
}

/** A click without movement leaves nothing; beyond the limit the oldest strokes fall away. */
export function withStroke(strokes: readonly Stroke[], stroke: Stroke): readonly Stroke[] {
  return stroke.points.length > 1 ? [...strokes, stroke].slice(-MOST_STROKES) : strokes;
}
