import type { Language } from '#contracts/language.ts';
import type { ProposalOperation } from '#contracts/mail/design/ai-designer.ts';
import type { GalleryTemplate } from '#contracts/mail/design/templates.ts';
import { endOfContent } from '#rules/mail/design/arranging-rules.ts';
import { protectedItems } from '#rules/mail/design/document-rules.ts';
import { galleryCopy, galleryTemplates } from '#service/areas/mail/design/gallery/gallery.ts';
import type { Idea, Task } from './skills/task.ts';

const SHORTEST_WORD = 3;

export interface NewMail extends Idea {
  subject: string;
  preheader: string;
}

/** The ready-made design that the request's words fit best, in place of the present content. */
export function newMailFor(task: Task, language: Language): NewMail {
  const { document, kept, say } = task;
  const design = closestDesign(task.intent);
  const copy = design && galleryCopy(design.key, language);
  if (!copy) throw new Error('The gallery is empty.');

  // The footer that must stay is not doubled by the one of the design.
  const theirs = protectedItems(copy.document).sections;
  const fresh = copy.document.sections.filter(
    ({ id }) => kept.sections.size === 0 || !theirs.has(id),
  );
  const old = document.sections.filter(({ id }) => !kept.sections.has(id));
  const before = document.sections.slice(0, endOfContent(document));
  const gap = before.filter(({ id }) => kept.sections.has(id)).length;
  const operations: ProposalOperation[] = [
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

function closestDesign(intent: string): GalleryTemplate | undefined {
  const words = intent
    .toLowerCase()
    .split(/[^\p{L}\p{N}]+/u)
    .filter((word) => word.length >= SHORTEST_WORD);
  const scoreOf = ({ key, name, description, category, tags = [] }: GalleryTemplate) => {
    const title = `${name.en} ${name.ar} ${category} ${key} ${tags.join(' ')}`.toLowerCase();
    const text = `${description.en} ${description.ar}`.toLowerCase();
    const hits = words.map((word) => (title.includes(word) ? 3 : text.includes(word) ? 1 : 0));
    return hits.reduce<number>((sum, hit) => sum + hit, 0);
  };
  return galleryTemplates().toSorted((one, other) => scoreOf(other) - scoreOf(one))[0];
}
