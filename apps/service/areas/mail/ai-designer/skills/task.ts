import type { ProposalOperation } from '#contracts/mail/design/ai-designer.ts';
import type { BlockType, EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument, EmailSection } from '#contracts/mail/design/email-document.ts';
import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import { type ProtectedItems, walkBlocks } from '#rules/mail/design/document-rules.ts';

/** What somebody asks of one design. */
export interface Task {
  document: EmailDocument;
  /** The item that is selected in the editor: a section, a column or a block. */
  focusId: string | undefined;
  intent: string;
  brand: MailBrand;
  /** What an image may be replaced with. */
  pictures: readonly { src: string; alt: string }[];
  /** What must stay. Empty for transactional mail. */
  kept: ProtectedItems;
  say(english: string, arabic: string): string;
}

export interface Idea {
  summary: string;
  operations: ProposalOperation[];
  /** Why some of it was left out. */
  warning?: string;
}

/** Nothing when the request is about something else. */
export type Skill = (task: Task) => Idea | undefined;

interface BlockName {
  type: BlockType;
  pattern: RegExp;
  words: readonly [english: string, arabic: string];
}

const BLOCK_NAMES: readonly BlockName[] = [
  { type: 'button', pattern: /\bbutton|زر/i, words: ['button', 'الزر'] },
  { type: 'image', pattern: /\b(image|picture|photo)|صورة/i, words: ['image', 'الصورة'] },
  { type: 'heading', pattern: /\b(heading|headline|title)|عنوان/i, words: ['heading', 'العنوان'] },
  { type: 'divider', pattern: /\b(divider|separator)|فاصل/i, words: ['divider', 'الفاصل'] },
  { type: 'spacer', pattern: /\b(spacer|gap)\b|فراغ/i, words: ['spacer', 'الفراغ'] },
  { type: 'social', pattern: /\bsocial|تواصل/i, words: ['social links', 'روابط التواصل'] },
  { type: 'logo', pattern: /\blogo|شعار/i, words: ['logo', 'الشعار'] },
  { type: 'menu', pattern: /\bmenu|قائمة/i, words: ['menu', 'القائمة'] },
  { type: 'footer', pattern: /\bfooter|تذييل/i, words: ['footer', 'التذييل'] },
  {
    type: 'unsubscribe',
    pattern: /\bunsubscribe|إلغاء الاشتراك/i,
    words: ['unsubscribe link', 'رابط إلغاء الاشتراك'],
  },
  { type: 'text', pattern: /\b(text|paragraph)|نص|فقرة/i, words: ['text', 'النص'] },
];

/** The first kind of block that the request names. */
export function namedBlockType(intent: string): BlockType | undefined {
  const found = BLOCK_NAMES.map(({ type, pattern }) => ({ type, at: intent.search(pattern) }))
    .filter(({ at }) => at >= 0)
    .toSorted((one, other) => one.at - other.at);
  return found[0]?.type;
}

export function blockName(type: BlockType, { say }: Task): string {
  const name = BLOCK_NAMES.find((one) => one.type === type);
  return name ? say(...name.words) : say('block', 'الكتلة');
}

/** The block that is selected, or the first of the named kind, nearest to what is selected. */
export function meantBlock(task: Task): EmailBlock | undefined {
  const type = namedBlockType(task.intent);
  const blocks = [...walkBlocks(task.document)];
  const focused = blocks.find(({ block }) => block.id === task.focusId)?.block;
  if (!type || focused?.type === type) return focused;
  const near = blocks.filter(
    ({ section, column }) => section.id === task.focusId || column.id === task.focusId,
  );
  return [...near, ...blocks].find(({ block }) => block.type === type)?.block;
}

/** The section that is selected, or that holds what is. */
export function meantSection({ document, focusId }: Task): EmailSection | undefined {
  return document.sections.find(
    ({ id, columns }) =>
      id === focusId ||
      columns.some(
        (column) => column.id === focusId || column.blocks.some((one) => one.id === focusId),
      ),
  );
}

export const MEANS_SECTION = /\bsection|قسم/i;
export const MEANS_PHONE = /\b(phone|mobile)|جوال|هاتف/i;
