/*
 * Plans a shot from the route and the query and draws it on a stage of its own, or shows the error
 * instead.
 */
import { useCallback } from 'react';
import { AVATAR_PREVIEW_BACKGROUND, Stage } from '#world/character-creator/stage.ts';
import { drawThumbnail } from './thumbnail-scene.ts';
import { planShot } from './thumbnail-shot.ts';
import { type PreviewRun, usePreviewRun } from './use-preview-run.ts';

interface AvatarThumbnailProps {
  kind: string;
  id: string;
  query: URLSearchParams;
}

/** One avatar on a plain ground, to be photographed. */
export function AvatarThumbnail({ kind, id, query }: AvatarThumbnailProps) {
  const draw = useCallback<PreviewRun>(
    async (host, signal) => {
      // Comes before the stage, so a kind or id that is refused throws before any stage is opened.
      const shot = planShot(kind, id, query);
      // Keeping the drawing buffer lets the picture be read after its frame has ended.
      const stage = new Stage(host, { stencil: true, preserveDrawingBuffer: true });
      // Registered before the wait, so that an abort during drawing disposes the stage too.
      signal.addEventListener('abort', () => stage.dispose());
      stage.canvas.className = 'avatar-canvas';
      stage.canvas.ariaLabel = `${kind} ${id} thumbnail`;
      await drawThumbnail(stage, shot);
    },
    [kind, id, query],
  );
  const { host, error } = usePreviewRun(draw);

  if (error !== null) {
    return (
      <p className="avatar-preview-error" role="alert" data-preview-error={error}>
        {error}
      </p>
    );
  }
  const style = { background: AVATAR_PREVIEW_BACKGROUND };
  return <div ref={host} className="avatar-thumbnail" style={style} />;
}
