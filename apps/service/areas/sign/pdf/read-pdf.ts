import type { PDFDocument, PDFPage } from '@cantoo/pdf-lib';
import type { PageSize } from '#contracts/sign/sign.ts';
import { SIGN_LIMITS } from '#contracts/sign/sign-limits.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { canWriteAmong } from './demand-writable.ts';
import { shownPartOf } from './shown-page.ts';

/** How far from its start a file may carry its mark. */
const MARK_WITHIN_BYTES = 1024;

/** The pages of a whole, unprotected PDF. Anything else is refused, its code beginning with `subject`. */
export async function readPdf(
  content: Buffer,
  subject: 'SIGN_PDF' | 'SIGN_ATTACHMENT' = 'SIGN_PDF',
): Promise<PageSize[]> {
  const refusal = (fault: string, message: string, cause?: unknown) =>
    new Refusal(400, `${subject}_${fault}`, message, { cause });
  const malformed = (cause?: unknown) => refusal('MALFORMED', 'This is no readable PDF.', cause);

  if (content.length > SIGN_LIMITS.maxPdfBytes) throw refusal('TOO_LARGE', 'The PDF is too large.');
  // A file that was cut off would load, with fewer pages. What programs and servers add after the
  // end is no fault, as long as it holds no objects.
  const end = content.lastIndexOf('%%EOF');
  const isWhole =
    content.subarray(0, MARK_WITHIN_BYTES).includes('%PDF-') &&
    end !== -1 &&
    !content.includes(' obj', end);
  if (!isWhole) throw malformed();

  // On first use, so that the service starts quickly.
  const { PDFDocument, EncryptedPDFError, ParseSpeeds } = await import('@cantoo/pdf-lib');
  const { textsToWrite } = await import('./own-annotations.ts');
  const { pages, texts } = await PDFDocument.load(content, { parseSpeed: ParseSpeeds.Fastest })
    .then((pdf) => ({
      pages: allPagesOf(pdf).map(sizeOf),
      texts: subject === 'SIGN_PDF' ? textsToWrite(pdf) : '',
    }))
    .catch((cause: unknown) => {
      if (!(cause instanceof EncryptedPDFError)) throw malformed(cause);
      throw refusal('ENCRYPTED', 'The PDF is protected.', cause);
    });
  if (pages.length === 0 || pages.some(({ w, h }) => !(w > 0 && h > 0))) throw malformed();
  if (pages.length > SIGN_LIMITS.maxPdfPages)
    throw refusal('TOO_MANY_PAGES', 'The PDF has too many pages.');
  if (!(await canWriteAmong(texts))(texts))
    throw refusal('LETTERS', 'Some of its letters cannot be shown.');
  return pages;
}

/** Damage in the middle of a file loses pages without a word. */
function allPagesOf(pdf: PDFDocument): PDFPage[] {
  const pages = pdf.getPages();
  if (pages.length !== pdf.catalog.Pages().Count().asNumber())
    throw new Error('Pages are missing.');
  // A page that cannot be drawn on fails here, not at the sealing, when everybody has signed.
  for (const page of pages) page.node.normalize();
  return pages;
}

function sizeOf(page: PDFPage): PageSize {
  const { width: w, height: h, rotation: rotate } = shownPartOf(page);
  return { w, h, rotate };
}
