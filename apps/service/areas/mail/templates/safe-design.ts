/*
 * Takes out of pasted HTML what would run, for a whole page or for the HTML blocks inside a
 * document. Other blocks pass through unchanged.
 */
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { cleanPage } from '#service/areas/mail/design/cleaning/clean-html.ts';

/** As it was written, unless something in it would run. */
export function safeHtml(written: string): string {
  const { html, removed } = cleanPage(written);
  // The cleaner's output is used only if it removed something, so harmless markup keeps its own
  // formatting.
  return removed.length > 0 ? html : written;
}

export function safeDocument(document: EmailDocument): EmailDocument {
  const sections = document.sections.map((section) => ({
    ...section,
    columns: section.columns.map((column) => ({
      ...column,
      blocks: column.blocks.map((block) =>
        block.type === 'html' ? { ...block, html: safeHtml(block.html) } : block,
      ),
    })),
  }));
  return { ...document, sections };
}
