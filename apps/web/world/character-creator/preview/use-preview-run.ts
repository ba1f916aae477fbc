import { useEffect, useRef, useState } from 'react';
import { failureText } from '#world/vocabulary/failure-text.ts';

/** Builds a picture inside `host`, and takes it down again when `signal` aborts. */
export type PreviewRun = (host: HTMLElement, signal: AbortSignal) => Promise<void>;

/**
 * Runs anew whenever `run` changes. Whoever photographs the page waits for the root's
 * `data-preview-ready`, so only a run that is complete and still the current one sets it.
 */
export function usePreviewRun(run: PreviewRun | null) {
  const host = useRef<HTMLDivElement>(null);
  const [failed, setFailed] = useState<{ run: PreviewRun; text: string }>();

  useEffect(() => {
    if (!run || !host.current) return;
    const { dataset } = document.documentElement;
    const visit = new AbortController();
    run(host.current, visit.signal).then(
      () => {
        if (!visit.signal.aborted) dataset.previewReady = 'true';
      },
      (failure: unknown) => {
        if (visit.signal.aborted) return;
        setFailed({ run, text: failureText(failure) });
        visit.abort();
      },
    );
    return () => {
      visit.abort();
      delete dataset.previewReady;
    };
  }, [run]);

  return { host, error: failed?.run === run ? failed.text : null };
}
