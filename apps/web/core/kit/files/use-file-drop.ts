import { type DragEvent, useState } from 'react';

/**
 * Makes the element that `dropTarget` is spread on take dropped files. While it is not enabled it
 * still catches them: the browser would else leave the application to show the file.
 */
export function useFileDrop(onFiles: (files: File[]) => void, { enabled = true } = {}) {
  const [isOver, setOver] = useState(false);

  const dropTarget = {
    onDragOver(event: DragEvent) {
      if (!carriesFiles(event)) return;
      event.preventDefault();
      event.dataTransfer.dropEffect = enabled ? 'copy' : 'none';
      setOver(enabled);
    },
    onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
      const staysInside = relatedTarget instanceof Node && currentTarget.contains(relatedTarget);
      if (!staysInside) setOver(false);
    },
    onDrop(event: DragEvent) {
      if (!carriesFiles(event)) return;
      event.preventDefault();
      setOver(false);
      if (enabled) onFiles([...event.dataTransfer.files]);
    },
  };
  return { isOver, dropTarget };
}

function carriesFiles(event: DragEvent): boolean {
  return event.dataTransfer.types.includes('Files');
}
