/*
 * Opens a document for a component and closes it again when the id changes, a retry begins or the
 * component goes. Each opening has a key made of the id and the attempt; the effect runs once per
 * key, and its outcome is stored under that key.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { ApiError } from '#core/service/api-error.ts';
import { destroyPdf, loadPdf, loadPdfEngine, type PdfDocument, pageAspects } from './pdf.ts';

type Opening =
  | { state: 'loading' }
  | { state: 'ready'; pdf: PdfDocument; aspects: readonly number[] }
  | { state: 'failed'; failure: unknown };

const LOADING: Opening = { state: 'loading' };

/** Keeps one document open while `documentId` stays. `pdf` is null until it can be drawn. */
export function usePdf(documentId: string, fetchBytes: () => Promise<Uint8Array | ArrayBuffer>) {
  const [attempt, setAttempt] = useState(0);
  const key = `${documentId} ${attempt}`;
  const [last, setLast] = useState<{ key: string; opening: Opening } | null>(null);
  const open = useEffectEvent(async () => {
    const [bytes] = await Promise.all([fetchBytes(), loadPdfEngine()]);
    // Only a failure to open the bytes is called malformed. When the download or the engine's code
    // fails, that failure is passed on as it is.
    const pdf = await loadPdf(bytes).catch(() => {
      throw new ApiError('SIGN_PDF_MALFORMED', 'The file could not be read as a PDF.', 422);
    });
    return { pdf, aspects: await pageAspects(pdf) };
  });

  useEffect(() => {
    const visit = new AbortController();
    const { signal } = visit;
    open().then(
      (opened) => {
        // The cleanup has already run, so nobody else would close this document. One that arrives
        // in time is closed by the listener below.
        if (signal.aborted) return destroyPdf(opened.pdf);
        signal.addEventListener('abort', () => destroyPdf(opened.pdf));
        setLast({ key, opening: { state: 'ready', ...opened } });
      },
      (failure) => signal.aborted || setLast({ key, opening: { state: 'failed', failure } }),
    );
    return () => {
      visit.abort();
      setLast(null);
    };
  }, [key]);

  // Right after a change of key, `last` still holds the former document; the comparison makes that
  // render show loading instead.
  const opening = last?.key === key ? last.opening : LOADING;
  return {
    state: opening.state,
    pdf: opening.state === 'ready' ? opening.pdf : null,
    /** Width to height of each page; none until `pdf` is there. */
    aspects: opening.state === 'ready' ? opening.aspects : [],
    failure: opening.state === 'failed' ? opening.failure : null,
    retry: () => setAttempt((count) => count + 1),
  };
}
