import { useEffect, useState } from 'react';
import { useResource } from '#core/resources/use-resource.ts';
import { destroyPdf, loadPdf, loadPdfEngine, type PdfDocument } from '#sign/pdf/pdf.ts';

export type PdfSource = (documentId: string) => Promise<Uint8Array | ArrayBuffer>;

type Opened = { pdf: PdfDocument | null };

/**
 * Each document is fetched once, and stays open until the editor goes away. Its `pdf` is null when
 * the bytes came and could not be opened; a failed request fails the resource and may be repeated.
 */
export function useOpenPdfs(documentId: string, fetchBytes: PdfSource) {
  const [opened] = useState(() => new Map<string, Promise<Opened>>());

  useEffect(
    () => () => {
      for (const opening of opened.values()) {
        // Whoever waits for it hears of a failure.
        opening.then(({ pdf }) => destroyPdf(pdf), ignore);
      }
      opened.clear();
    },
    [opened],
  );

  async function open(): Promise<Opened> {
    const [bytes] = await Promise.all([fetchBytes(documentId), loadPdfEngine()]);
    return { pdf: await loadPdf(bytes).catch(() => null) };
  }

  return useResource(() => {
    const opening = opened.get(documentId) ?? open();
    opened.set(documentId, opening);
    opening.catch(() => opened.delete(documentId));
    return opening;
  }, [documentId]);
}

function ignore(): void {}
