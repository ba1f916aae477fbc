/*
 * Lets a picture file from outside replace the picture of the block under the pointer. Both
 * handlers run in the capture phase, before those of the sheet and the columns, and claim the
 * event only if the block can take a picture. On a drop the block is selected, the file is
 * uploaded and the result is put into that block.
 */
import type { DragEvent } from 'react';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { pictureWith, putPicture } from '#mail/editor/put-picture.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { useMediaUpload } from '#mail/settings/media/use-media-upload.ts';
import { endDrag } from './canvas-state.ts';

export type PictureDrop = ReturnType<typeof usePictureDrop>['handlers'];

/** A picture file may be dropped right onto the picture or logo that it replaces. */
export function usePictureDrop() {
  const readOnly = useReadOnly();
  const { upload, error } = useMediaUpload();

  /** The picture that a dragged file would replace. It is nobody else's event then. */
  function claim(event: DragEvent) {
    // During a drag browsers reveal only the types, not the files, so this entry is all there is
    // to go by until the drop.
    if (readOnly || !event.dataTransfer.types.includes('Files')) return undefined;
    const element =
      event.target instanceof Element ? event.target.closest('[data-block-id]') : null;
    const block = pictureWith(element?.getAttribute('data-block-id') ?? '');
    if (!block) return undefined;
    event.preventDefault();
    event.stopPropagation();
    return block;
  }

  const handlers = {
    onDragOverCapture(event: DragEvent) {
      if (claim(event)) event.dataTransfer.dropEffect = 'copy';
    },
    onDropCapture(event: DragEvent) {
      const id = claim(event)?.id;
      // Of several files only the first is used.
      const [file] = event.dataTransfer.files;
      if (!id || !file) return;
      endDrag();
      mailBuilderStore.getState().select({ kind: 'block', id });
      // The id is held from the moment of the drop, so selecting something else during the upload
      // does not redirect the picture. An upload without a result changes nothing.
      void upload(file).then((media) => media && putPicture(id, media));
    },
  };
  return { handlers, error };
}
