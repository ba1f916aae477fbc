/*
 * Checks and edits the extra content of a reply, which is of one kind at a time. Each kind is
 * first flattened into items of one shape, so the limits, the label and address checks and the
 * duplicate check are written once. A problem comes back as a code, the first one found, and the
 * check before sending builds on that. Adding and removing leave their input unchanged.
 */
import type { ReplyAddition } from '#contracts/support/conversations.ts';

export type RichKind = ReplyAddition['kind'];

export const RICH_KINDS = ['quick_replies', 'articles', 'links'] as const;
export const MOST_RICH_ITEMS: Record<RichKind, number> = {
  quick_replies: 5,
  articles: 3,
  links: 3,
};
export const RICH_LABEL_LENGTH = 40;
export const RICH_URL_LENGTH = 500;
const RICH_TITLE_LENGTH = 160;
const OPTION_ID = /^[a-z0-9_-]{1,40}$/i;

export type RichProblem =
  | 'label_empty'
  | 'label_long'
  | 'duplicate'
  | 'full'
  | 'url_empty'
  | 'url_https'
  | 'url_long'
  | 'url_invalid';

/** An item of any kind. Two with the same key count as duplicates. */
export interface RichItem {
  key: string;
  label: string;
  url?: string;
}

export function richItemsOf(content: ReplyAddition): RichItem[] {
  switch (content.kind) {
    case 'quick_replies':
      // The key ignores case and outer spaces, so "Yes" and " yes " are duplicates, while the
      // label stays as typed.
      return content.options.map(({ label }) => ({ key: label.trim().toLowerCase(), label }));
    case 'articles':
      return content.items.map(({ id, title }) => ({ key: id, label: title }));
    case 'links':
      return content.items.map(({ label, url }) => ({ key: url, label, url }));
  }
}

export function richProblemOf(content: ReplyAddition): RichProblem | null {
  const items = richItemsOf(content);
  // Exactly the maximum still passes: five quick replies are fine, six are "full".
  if (items.length > MOST_RICH_ITEMS[content.kind]) return 'full';
  const maxLength = content.kind === 'articles' ? RICH_TITLE_LENGTH : RICH_LABEL_LENGTH;
  for (const { label, url } of items) {
    if (!label.trim()) return 'label_empty';
    if (label.trim().length > maxLength) return 'label_long';
    // Only links carry a `url`. An empty one is still checked, and gives "url_empty".
    const problem = url === undefined ? null : addressProblem(url);
    if (problem) return problem;
  }
  return new Set(items.map(({ key }) => key)).size < items.length ? 'duplicate' : null;
}

export function isRichContentSendable(content: ReplyAddition): boolean {
  // Empty content has no problem by `richProblemOf`, so it is ruled out here.
  if (richItemsOf(content).length === 0 || richProblemOf(content)) return false;
  if (content.kind !== 'quick_replies') return true;
  const ids = content.options.map(({ id }) => id);
  return new Set(ids).size === ids.length && ids.every((id) => OPTION_ID.test(id));
}

/** Content of another kind is replaced. */
export function addRichItems(content: ReplyAddition | null, added: ReplyAddition): ReplyAddition {
  // Limits are not applied on joining: four options plus two give six, which `richProblemOf` then
  // reports as "full".
  if (content?.kind === 'quick_replies' && added.kind === content.kind)
    return { ...added, options: [...content.options, ...added.options] };
  if (content?.kind === 'articles' && added.kind === content.kind)
    return { ...added, items: [...content.items, ...added.items] };
  if (content?.kind === 'links' && added.kind === content.kind)
    return { ...added, items: [...content.items, ...added.items] };
  return added;
}

export function removeRichItem(content: ReplyAddition, index: number): ReplyAddition | null {
  // Without its last item the content itself goes, so callers get null and not an empty list.
  if (richItemsOf(content).length <= 1) return null;
  if (content.kind === 'quick_replies')
    return { ...content, options: content.options.toSpliced(index, 1) };
  if (content.kind === 'articles') return { ...content, items: content.items.toSpliced(index, 1) };
  return { ...content, items: content.items.toSpliced(index, 1) };
}

function addressProblem(url: string): RichProblem | null {
  if (!url) return 'url_empty';
  if (!url.startsWith('https://')) return 'url_https';
  if (url.length > RICH_URL_LENGTH) return 'url_long';
  // `URL.canParse` accepts spaces and quotes in a path, because parsing encodes them, so they are
  // looked for separately.
  return /[\s"'<>`]/.test(url) || !URL.canParse(url) ? 'url_invalid' : null;
}
