/*
 * Fills the merge tags in a design's HTML and subject, then makes the plain text by putting a
 * space for each HTML tag.
 */
import { MERGE_TAG } from '#contracts/mail/merge-tags.ts';
import type { MailToRender, RenderedMail } from '#service/areas/mail/design/rendering.ts';

export function renderMail({ design, values = {} }: MailToRender): RenderedMail {
  // An empty value counts as none, so the tag's fallback shows instead.
  const fill = (text: string) =>
    text.replace(MERGE_TAG, (_, name: string, fallback = '') => values[name] || fallback);
  const html = fill(design.html ?? '');
  const text = html.replace(/<[^>]+>/g, ' ');
  return {
    html,
    text,
    subject: fill(design.subject ?? ''),
    missing: [],
    warnings: [],
    removed: [],
  };
}
