/*
 * Answers requests about the look of a design: brand, size, visibility on phones, spacing, column
 * widths and alignment. Each skill tests the request against word patterns, finds the block or
 * section that is meant, and returns undefined when the request or the target does not suit it.
 * Otherwise it returns a summary with operations that describe the change. New values are worked
 * out from the present ones and kept within limits.
 */
import type { ProposalOperation } from '#contracts/mail/design/ai-designer.ts';
import type { Alignment, BoxPadding, EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import { BLOCK_FIELD_SUPPORT } from '#rules/mail/design/block-rules.ts';
import { applyBrandToDocument } from '#rules/mail/design/brand-rules.ts';
import { resizeColumn } from '#rules/mail/design/column-rules.ts';
import { findBlock, walkBlocks } from '#rules/mail/design/document-rules.ts';
import { blockName, MEANS_PHONE, meantBlock, meantSection, type Skill } from './task.ts';

const BRAND = /\bbrand|هوية|علامت/i;
const BIGGER = /\b(bigger|larger|enlarge)\b|أكبر|كبّر|كبر/i;
const SMALLER = /\bsmaller\b|أصغر|صغّر|صغر/i;
const ROOMIER = /\b(space|spacing|room|airy|airier|breathe)\b|تباعد|مساحة|أوسع/i;
const TIGHTER = /\b(less|tighter|compact)\b|أقل|أضيق/i;
const HIDE = /\bhide\b|أخف/i;
const COLUMN = /\bcolumn|عمود/i;
const WIDER = /\bwider\b|أعرض|وسّع/i;
const NARROWER = /\bnarrower\b|أضيق|ضيّق/i;
const ALIGNMENTS: readonly (readonly [RegExp, Alignment])[] = [
  [/\bcent(re|er)|وسط|توسيط/i, 'center'],
  [/\bleft\b|يسار/i, 'left'],
  [/\bright\b|يمين/i, 'right'],
];
/**
 * Upper limits for a block's letters, an image's width and the padding on one side of a section.
 * Logos and the text of the whole design have lower limits of their own.
 */
const LARGEST = { fontSize: 48, width: 1200, padding: 120 };

export const brandLook: Skill = ({ intent, document, brand, say }) => {
  if (!BRAND.test(intent)) return undefined;
  // The brand is applied to get a second document, and only what differs from the first becomes
  // operations, so whatever fits the brand already is not sent again.
  const branded = applyBrandToDocument(document, brand);
  const settings = changed(document.settings, branded.settings);
  const operations: ProposalOperation[] = [];
  if (Object.keys(settings).length > 0) operations.push({ op: 'setDocumentStyle', settings });
  for (const { block } of walkBlocks(branded)) {
    // A block that the present document lacks is compared with an empty object, so all its fields
    // count as changed.
    const props = changed(findBlock(document, block.id)?.block ?? {}, block);
    if (Object.keys(props).length > 0)
      operations.push({ op: 'setBlockProps', blockId: block.id, props });
  }
  const summary =
    operations.length > 0
      ? say('The design takes on your brand kit.', 'يأخذ التصميم هوية علامتك.')
      : say('The design matches your brand kit already.', 'التصميم مطابق لهوية علامتك بالفعل.');
  // With nothing to change this still answers, with no operations, so that the reader learns why
  // nothing happens.
  return { summary, operations };
};

export const size: Skill = (task) => {
  const { intent, document, say } = task;
  // "Bigger" is tested first and wins if both occur. Neither word means that the request is not
  // about size.
  const factor = BIGGER.test(intent) ? 1.25 : SMALLER.test(intent) ? 0.8 : undefined;
  if (!factor) return undefined;
  // Rounds before it caps: 16 becomes 20 when bigger and 13 (from 12.8) when smaller. It has no
  // lower limit.
  const scaled = (value: number, most: number) => Math.min(most, Math.round(value * factor));
  const word = factor > 1 ? say('bigger', 'أكبر') : say('smaller', 'أصغر');
  const block = meantBlock(task);
  if (!block) {
    // Text of the whole design stays between 10 and 32: 28 would grow to 35 and stops at 32, while
    // 11 would shrink to 9 and stops at 10.
    const fontSize = Math.min(32, Math.max(10, scaled(document.settings.fontSize, 32)));
    return {
      summary: say(`All text gets ${word}.`, `يصبح النص كله ${word}.`),
      operations: [{ op: 'setDocumentStyle', settings: { fontSize } }],
    };
  }
  const change = sizeOf(block, document.settings.fontSize, scaled);
  // The block is of a kind that has no size to change here. The design's text is not scaled
  // instead, since a block was meant.
  if (!change) return undefined;
  const name = blockName(block.type, task);
  return {
    summary: MEANS_PHONE.test(intent)
      ? say(`On phones the ${name} gets ${word}.`, `على الجوال، حجم ${name} الآن: ${word}.`)
      : say(`The ${name} gets ${word}.`, `حجم ${name} الآن: ${word}.`),
    operations: [
      MEANS_PHONE.test(intent)
        ? { op: 'setResponsiveOverride', blockId: block.id, mobile: change }
        : { op: 'setBlockProps', blockId: block.id, props: change },
    ],
  };
};

/**
 * Picks the field that carries a block's size, width for pictures and fontSize for words, and
 * scales it with the function from the caller, which knows the direction.
 */
function sizeOf(
  block: EmailBlock,
  usual: number,
  scaled: (value: number, most: number) => number,
): { width: number } | { fontSize: number } | undefined {
  // A picture without a width counts as 400 wide, so "bigger" makes it 500. Logos stop at 600.
  if (block.type === 'image' || block.type === 'logo')
    return { width: scaled(block.width ?? 400, block.type === 'logo' ? 600 : LARGEST.width) };
  if (!BLOCK_FIELD_SUPPORT.fontSize.includes(block.type) || !('text' in block || 'html' in block))
    return undefined;
  const own = 'fontSize' in block ? block.fontSize : undefined;
  // A block without a size of its own starts from 28 if it is a heading and from the design's size
  // otherwise, so a plain heading grows to 35.
  return { fontSize: scaled(own ?? (block.type === 'heading' ? 28 : usual), LARGEST.fontSize) };
}

export const hideOnPhones: Skill = (task) => {
  const block = meantBlock(task);
  // Both words are needed, hiding and phones: "hide the image" alone is not answered here.
  if (!block || !HIDE.test(task.intent) || !MEANS_PHONE.test(task.intent)) return undefined;
  // A block that must stay may not disappear on phones either.
  if (task.kept.blocks.has(block.id)) return undefined;
  const name = blockName(block.type, task);
  return {
    summary: task.say(`Phones no longer show the ${name}.`, `إخفاء ${name} على الجوال.`),
    operations: [{ op: 'setResponsiveOverride', blockId: block.id, mobile: { hidden: true } }],
  };
};

export const spacing: Skill = (task) => {
  const { intent, document, say } = task;
  if (!ROOMIER.test(intent)) return undefined;
  // Only chooses the direction. "Less space" passes the test above through "space" and is turned
  // round here.
  const isLess = TIGHTER.test(intent);
  const selected = meantSection(task);
  // With nothing selected, all sections change together.
  const sections = selected ? [selected] : document.sections;
  return {
    summary: isLess
      ? say('There is less space around the content.', 'تقل المساحة حول المحتوى.')
      : say('There is more space around the content.', 'تزيد المساحة حول المحتوى.'),
    operations: sections.map(({ id, padding }) => ({
      op: 'setSectionProps',
      sectionId: id,
      props: { padding: withMore(padding, isLess ? -12 : 12) },
    })),
  };
};

export const columnWidth: Skill = (task) => {
  const { intent, document, say } = task;
  const isWider = WIDER.test(intent);
  const section = meantSection(task);
  if (!section || !COLUMN.test(intent) || !(isWider || NARROWER.test(intent))) return undefined;
  // The column that is selected or holds the selected block; with the whole section selected, its
  // first column.
  const column =
    section.columns.find(
      ({ id, blocks }) => id === task.focusId || blocks.some((block) => block.id === task.focusId),
    ) ?? section.columns[0];
  if (!column) return undefined;
  // Moves by ten percentage points: a column of 50 is asked to become 60 or 40.
  const resized = resizeColumn(document, column.id, column.width + (isWider ? 10 : -10));
  // Getting the very same object back means that no width changed, so there is nothing to propose.
  if (resized === document) return undefined;
  // The widths of the whole section are read from the resized document and sent together, in
  // column order.
  const columns = resized.sections.find(({ id }) => id === section.id)?.columns ?? [];
  const columnWidths = columns.map(({ width }) => width);
  return {
    summary: say(
      `The columns are now ${columnWidths.join(' / ')} percent wide.`,
      `عرض الأعمدة الآن ${columnWidths.join(' / ')} بالمئة.`,
    ),
    operations: [{ op: 'setSectionProps', sectionId: section.id, props: {}, columnWidths }],
  };
};

export const alignment: Skill = (task) => {
  // The first pattern that fits wins, so a request that names both the centre and the left gives
  // the centre.
  const align = ALIGNMENTS.find(([pattern]) => pattern.test(task.intent))?.[1];
  const block = meantBlock(task);
  if (!align || !block || !BLOCK_FIELD_SUPPORT.align.includes(block.type)) return undefined;
  const name = blockName(block.type, task);
  const english = { left: 'on the left', center: 'in the middle', right: 'on the right' }[align];
  const arabic = { left: 'اليسار', center: 'الوسط', right: 'اليمين' }[align];
  return {
    summary: task.say(`The ${name} is now ${english}.`, `موضع ${name}: ${arabic}.`),
    operations: [{ op: 'setBlockProps', blockId: block.id, props: { align } }],
  };
};

function withMore(padding: BoxPadding | undefined, more: number): BoxPadding {
  // Missing padding counts as zero on each side. Only top and bottom change, within 0 and 120: 6
  // less 12 gives 0, and 115 plus 12 gives 120.
  const { top, right, bottom, left } = padding ?? { top: 0, right: 0, bottom: 0, left: 0 };
  const widened = (side: number) => Math.min(LARGEST.padding, Math.max(0, side + more));
  return { top: widened(top), right, bottom: widened(bottom), left };
}

/**
 * Keeps the fields of the later object that differ from the earlier one. Values are compared as
 * JSON, so nested objects count as equal by content if their keys come in the same order. A field
 * that exists only in the earlier object is not reported.
 */
function changed<Item extends object>(before: object, after: Item): Partial<Item> {
  const entries = Object.entries(after).filter(
    ([key, value]) => JSON.stringify(value) !== JSON.stringify(before[key as keyof typeof before]),
  );
  return Object.fromEntries(entries) as Partial<Item>;
}
