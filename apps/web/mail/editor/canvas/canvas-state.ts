import { create } from 'zustand';
import type { BlockType } from '#contracts/mail/design/email-blocks.ts';

export type DragPayload =
  | { kind: 'palette'; type: BlockType }
  | { kind: 'layout'; preset: string }
  | { kind: 'block'; id: string }
  | { kind: 'section'; id: string };

/** An index is a gap: the count of what is there stands for the end. */
export type DropTarget =
  { kind: 'section'; index: number } | { kind: 'block'; columnId: string; index: number };

interface CanvasState {
  /** Kept here because a browser shows nobody what is dragged until it is dropped. */
  payload: DragPayload | null;
  target: DropTarget | null;
  /** The block whose text is being written on the canvas itself. */
  writingId: string | null;
}

/** What lasts no longer than a movement of the hand. All else about a design is in its store. */
export const canvasState = create<CanvasState>(() => ({
  payload: null,
  target: null,
  writingId: null,
}));

export function startDrag(transfer: DataTransfer, payload: DragPayload): void {
  transfer.effectAllowed =
    payload.kind === 'palette' || payload.kind === 'layout' ? 'copy' : 'move';
  // Without data some browsers begin no drag.
  transfer.setData('text/plain', '');
  canvasState.setState({ payload, target: null });
}

export function endDrag(): void {
  canvasState.setState({ payload: null, target: null });
}

/** The same target again redraws nothing. */
export function aimAt(target: DropTarget): void {
  const now = canvasState.getState().target;
  const isSame =
    now?.kind === target.kind &&
    now.index === target.index &&
    (now.kind !== 'block' || target.kind !== 'block' || now.columnId === target.columnId);
  if (!isSame) canvasState.setState({ target });
}
