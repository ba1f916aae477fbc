/*
 * Lists a document's pages as small buttons, with the number of fields on each, and reports the
 * page that is pressed. The counts are made in one pass over the fields and handed down as plain
 * numbers, so a thumbnail can be skipped when nothing of its own has changed.
 */
import { memo } from 'react';
import type { EnvelopeDocument, SignField } from '#contracts/sign/sign.ts';
import type { PdfDocument } from '#sign/pdf/pdf.ts';
import { PdfSheet } from '#sign/pdf/pdf-sheet.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { pageAspect } from './field-rules.ts';

interface PageThumbnailsProps {
  document: EnvelopeDocument;
  pdf: PdfDocument | null;
  fields: readonly SignField[];
  current: number;
  /**
   * Handed to the memoised thumbnails as it is, so it should keep its identity between renders; a
   * new function each time would render them all again. The editor passes a state setter, which is
   * stable.
   */
  onShow(index: number): void;
}

export function PageThumbnails({ document, pdf, fields, current, onShow }: PageThumbnailsProps) {
  const counts = new Map<number, number>();
  for (const { documentId, page } of fields) {
    // The list covers all documents, so those of others are passed over. Dragging a field within
    // its page makes a new list but leaves these counts equal.
    if (documentId === document.id) counts.set(page, (counts.get(page) ?? 0) + 1);
  }
  return (
    <div className="sign-thumbnails">
      {document.pages.map((page, index) => (
        <PageThumbnail
          key={index}
          {...{ pdf, index, onShow }}
          aspect={pageAspect(page)}
          fieldCount={counts.get(index) ?? 0}
          isCurrent={index === current}
        />
      ))}
    </div>
  );
}

interface PageThumbnailProps extends Pick<PageThumbnailsProps, 'pdf' | 'onShow'> {
  index: number;
  aspect: number;
  fieldCount: number;
  isCurrent: boolean;
}

/** Memoised: there may be hundreds, and the list of fields changes with every move of a drag. */
const PageThumbnail = memo(function PageThumbnail(props: PageThumbnailProps) {
  const { pdf, index, aspect, fieldCount, isCurrent, onShow } = props;
  const { s } = useSignText();
  // The count is added to the hidden text that names the button. The visible number and badge are
  // hidden from screen readers, so that nothing is read twice.
  const counted = fieldCount > 0 ? ` · ${s('fieldCount', { n: fieldCount })}` : '';
  return (
    <button
      type="button"
      aria-current={isCurrent ? 'page' : undefined}
      onClick={() => onShow(index)}
    >
      <PdfSheet aria-hidden {...{ pdf, index, aspect }} />
      <span className="vk-visually-hidden">{s('page', { n: index + 1 }) + counted}</span>
      <span aria-hidden>{index + 1}</span>
      {fieldCount > 0 && <b aria-hidden>{fieldCount}</b>}
    </button>
  );
});
