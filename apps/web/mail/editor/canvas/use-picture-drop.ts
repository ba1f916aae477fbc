import type { DragEvent } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { findBlock } from '#mail/design/document-rules.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { mediaApi, mediaUploadOf } from '#mail/settings/media/media-api.ts';
import { endDrag } from './canvas-state.ts';

export type PictureDrop = ReturnType<typeof usePictureDrop>['handlers'];

/** A picture file may be dropped right onto the picture or logo that it replaces. */
export function usePictureDrop() {
  const { organizationId } = useWorkspace();
  const readOnly = useReadOnly();
  const { run, error } = useAction();

  /** The picture that a dragged file would replace. It is nobody else's event then. */
  function claim(event: DragEvent) {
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
      const [file] = event.dataTransfer.files;
      if (!id || !file) return;
      endDrag();
      void run(() => replacePicture(organizationId, id, file));
    },
  };
  return { handlers, error };
}

function pictureWith(id: string) {
  const { document } = mailBuilderStore.getState();
  const block = document && findBlock(document, id)?.block;
  return block?.type === 'image' || block?.type === 'logo' ? block : undefined;
}

async function replacePicture(organizationId: string, id: string, file: File): Promise<void> {
  const upload = await mediaUploadOf(file);
  if (!upload) return;
  const store = mailBuilderStore.getState();
  store.select({ kind: 'block', id });
  const { url, altText } = await mediaApi(organizationId).add(upload);
  // It may have been given words, or deleted, meanwhile.
  const block = pictureWith(id);
  if (block) store.updateBlock(id, { src: url, alt: block.alt || altText });
}
