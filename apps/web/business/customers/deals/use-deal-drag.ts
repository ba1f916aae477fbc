/*
 * Provides the props for native drag and drop: card makes an element draggable, target makes one
 * accept it. The dragged id is kept twice, in state to mark elements and to admit drops, and in
 * the drag's own data, from which onDrop reads it.
 */
import { type DragEvent, useState } from 'react';

export type DealDrag = ReturnType<typeof useDealDrag>;

/** A target is a stage's id, "won" or "lost". It takes only cards of this board. */
export function useDealDrag(onDrop: (dealId: string, target: string) => void) {
  const [draggedId, setDraggedId] = useState<string | null>(null);
  const [over, setOver] = useState<string | null>(null);

  function end() {
    setDraggedId(null);
    setOver(null);
  }

  return {
    isDragging: draggedId !== null,
    card: (id: string) => ({
      draggable: true,
      'data-dragging': id === draggedId || undefined,
      onDragStart({ dataTransfer }: DragEvent) {
        dataTransfer.setData('text/plain', id);
        dataTransfer.effectAllowed = 'move';
        setDraggedId(id);
      },
      onDragEnd: end,
    }),
    target: (target: string) => ({
      'data-over': target === over || undefined,
      onDragOver(event: DragEvent) {
        // Browsers refuse a drop unless dragover is cancelled, so returning here turns away text
        // or files dragged in from elsewhere.
        if (!draggedId) return;
        event.preventDefault();
        setOver(target);
      },
      onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
        // The event also fires when the pointer moves onto a child of the target, which is no real
        // leaving.
        if (relatedTarget instanceof Node && currentTarget.contains(relatedTarget)) return;
        // Clears only its own mark, so a late leave cannot wipe out the one another target has set
        // since.
        setOver((now) => (now === target ? null : now));
      },
      onDrop(event: DragEvent) {
        event.preventDefault();
        // Clears the state before onDrop runs. A dragend that follows does the same again without
        // effect.
        end();
        onDrop(event.dataTransfer.getData('text/plain'), target);
      },
    }),
  };
}
