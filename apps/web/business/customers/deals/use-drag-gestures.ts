import { type DragEvent, useMemo, useState } from 'react';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';

export type DealDrag = ReturnType<typeof useDealDrag>;

/** A target is a stage's id, "won" or "lost". It takes only cards of this board. */
export function useDealDrag(onDrop: (dealId: string, target: string) => void) {
  const [draggedId, setDraggedId] = useState<string | null>(null);
  const [over, setOver] = useState<string | null>(null);

  const begin = useSteadyCallback(({ dataTransfer }: DragEvent, id: string) => {
    dataTransfer.setData('text/plain', id);
    dataTransfer.effectAllowed = 'move';
    setDraggedId(id);
  });
  const end = useSteadyCallback(() => {
    setDraggedId(null);
    setOver(null);
  });

  return {
    draggedId,
    /** Always the same object, so that a drag draws no other card again. */
    cards: useMemo(() => ({ begin, end }), [begin, end]),
    target: (target: string) => ({
      'data-over': target === over || undefined,
      onDragOver(event: DragEvent) {
        if (!draggedId) return;
        event.preventDefault();
        setOver(target);
      },
      onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
        if (relatedTarget instanceof Node && currentTarget.contains(relatedTarget)) return;
        setOver((now) => (now === target ? null : now));
      },
      onDrop(event: DragEvent) {
        event.preventDefault();
        end();
        onDrop(event.dataTransfer.getData('text/plain'), target);
      },
    }),
  };
}
