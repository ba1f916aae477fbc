/*
 * Builds a whole new mail from the first design of the gallery, as a list of operations on the
 * present one. The settings come first, then the old sections go, then the fresh ones enter.
 * Removal has to precede insertion, because the indexes count only the sections that are kept.
 */
import type { Language } from '#contracts/language.ts';
import { endOfContent } from '#rules/mail/design/arranging-rules.ts';
import { protectedItems } from '#rules/mail/design/document-rules.ts';
import { galleryCopy, galleryTemplates } from '#service/areas/mail/design/gallery/gallery.ts';
import type { Idea, Task } from './ideas.ts';
import type { Operation } from './operations.ts';

export interface NewMail extends Idea {
  subject: string;
  preheader: string;
}

/** A ready-made design in place of the present content, above the footer that marketing mail keeps. */
export function newMailFor(
  { document, say }: Task,
  { language, isMarketing }: { language: Language; isMarketing: boolean },
): NewMail {
  const [design] = galleryTemplates();
  const copy = design && galleryCopy(design.key, language);
  if (!copy) throw new Error('The gallery is empty.');
  // For other mail nothing is kept, and the gallery's design then brings its own protected
  // sections along.
  const kept = isMarketing ? protectedItems(document).sections : new Set<string>();
  const theirs = protectedItems(copy.document).sections;
  const fresh = copy.document.sections.filter(({ id }) => kept.size === 0 || !theirs.has(id));
  const old = document.sections.filter(({ id }) => !kept.has(id));
  const before = document.sections.slice(0, endOfContent(document));
  // Kept sections may stand within the content. With one of them there, the fresh sections go to
  // 1, 2, 3 and so on, right after it.
  const gap = before.filter(({ id }) => kept.has(id)).length;
  const operations: Operation[] = [
    { op: 'setDocumentStyle', settings: copy.document.settings },
    ...old.map(({ id }) => ({ op: 'removeSection', sectionId: id }) as const),
    ...fresh.map(
      (section, index) => ({ op: 'insertSection', section, index: gap + index }) as const,
    ),
  ];
  return {
    operations,
    subject: copy.subject,
    preheader: copy.preheader,
    summary: say(
      `A new email in the manner of "${design.name.en}". Put your own words and links into it.`,
      `رسالة جديدة على طريقة «${design.name.ar}». ضع فيها كلماتك وروابطك.`,
    ),
  };
}
