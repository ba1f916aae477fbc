import { type DragEvent, useState } from 'react';

export type DropOnDay = (payload: string, day: string) => void;

/** The attributes that make an element take markers for `day`. */
export function useDayDrop(day: string, onDrop: DropOnDay) {
  const [isOver, setOver] = useState(false);
  return {
    'data-day': day,
    'data-drop': isOver || undefined,
    onDragOver(event: DragEvent) {
      event.preventDefault();
      setOver(true);
    },
    onDragLeave: () => setOver(false),
    onDrop(event: DragEvent) {
      event.preventDefault();
      setOver(false);
      onDrop(event.dataTransfer.getData('text/plain'), day);
    },
  };
}
