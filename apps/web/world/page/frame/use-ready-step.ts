import { useEffect, useEffectEvent } from 'react';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import type { WorldEntry } from '#world/page/world-entry.ts';

/** Furniture that streams in after the reveal has arrived by then. */
const PREVIEW_SETTLES_MS = 1200;

/** What each kind of entry does once its office stands. `engine` is null until then. */
export function useReadyStep(engine: WorldEngine | null, entry: WorldEntry): void {
  const begin = useEffectEvent((ready: WorldEngine) => {
    if (entry.kind === 'live') return () => ready.leaveLive();
    if (entry.kind === 'preview') return framePreview(ready);
    if (entry.kind === 'studio') entry.onReady(ready);
    return undefined;
  });
  useEffect(() => (engine ? begin(engine) : undefined), [engine]);
}

/** Whoever photographs the preview waits for the mark, so it must go with its page. */
function framePreview(engine: WorldEngine): () => void {
  const { dataset } = document.documentElement;
  let frame = 0;
  engine.previewFrame();
  const timer = setTimeout(() => {
    engine.previewFrame();
    frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => {
        dataset.previewReady = 'true';
      });
    });
  }, PREVIEW_SETTLES_MS);
  return () => {
    clearTimeout(timer);
    cancelAnimationFrame(frame);
    delete dataset.previewReady;
  };
}
