/*
 * Keeps a company's saved email sections in a collection and reduces one section to a block count
 * and a short plain-text excerpt for the list.
 */
import type { EmailSection } from '#contracts/mail/design/email-document.ts';
import type { SavedSection } from '#contracts/mail/design/saved-section-calls.ts';
import { shorten } from '#rules/texts/shorten.ts';
import { companyCollection } from '#service/store/collection.ts';

const EXCERPT_LENGTH = 80;

export const savedSectionsOf = companyCollection<SavedSection>('mail/saved-sections');

/** What the list says of a section beside its name. */
export function summaryOf({ columns }: EmailSection): Pick<SavedSection, 'blockCount' | 'excerpt'> {
  const blocks = columns.flatMap((column) => column.blocks);
  const texts = blocks.map((block) => {
    if (block.type === 'heading' || block.type === 'button') return block.text;
    // A tag turns into a space instead of vanishing, so words of adjoining paragraphs do not run
    // together; the surplus spaces collapse below.
    return block.type === 'text' ? block.html.replace(/<[^>]*>/g, ' ') : '';
  });
  const text = texts.join(' ').replace(/\s+/g, ' ').trim();
  return { blockCount: blocks.length, excerpt: shorten(text, EXCERPT_LENGTH) };
}
