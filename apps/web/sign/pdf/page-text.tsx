import { useEffect, useState } from 'react';
import { type PdfDocument, readPdfPage } from './pdf.ts';

/** Beside the picture of a page, for those who cannot see it. */
export function PageText({ pdf, index }: { pdf: PdfDocument; index: number }) {
  const [paragraphs, setParagraphs] = useState<string[]>([]);
  useEffect(() => {
    const visit = new AbortController();
    readPdfPage(pdf, index).then(
      (read) => visit.signal.aborted || setParagraphs(read),
      // A scan has no text either, and a page that fails says so in its picture's place.
      () => undefined,
    );
    return () => visit.abort();
  }, [pdf, index]);
  return (
    <div className="vk-visually-hidden">
      {paragraphs.map((text, at) => (
        <p key={at} dir="auto">
          {text}
        </p>
      ))}
    </div>
  );
}
