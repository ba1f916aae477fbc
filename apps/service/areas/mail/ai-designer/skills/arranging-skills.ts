/*
 * Holds the skills that add, remove and move blocks and sections. Each tests the intent for its
 * own verbs and returns undefined when it has nothing to offer, which leaves the task to another
 * skill. Otherwise it finds what is meant, by selection or by name, and returns a summary with one
 * operation. The task is only read, and the design changes when the operations are carried out
 * elsewhere.
 */
import type { ProposalOperation } from '#contracts/mail/design/ai-designer.ts';
import type { EmailSection } from '#contracts/mail/design/email-document.ts';
import { defaultBlockTarget, endOfContent } from '#rules/mail/design/arranging-rules.ts';
import { defaultBlock } from '#rules/mail/design/block-rules.ts';
import { newSection } from '#rules/mail/design/column-rules.ts';
import { findBlock } from '#rules/mail/design/document-rules.ts';
import {
  blockName,
  MEANS_SECTION,
  meantBlock,
  meantSection,
  namedBlockType,
  type Skill,
  type Task,
} from './task.ts';

/**
 * The word boundary knows only Latin letters, digits and the underscore, so the Arabic forms stand
 * outside it and match within longer words.
 */
const ADD = /\b(add|insert|put|include)\b|أضي?ف|أدرج|ضع/i;
const REMOVE = /\b(remove|delete|drop)\b|احذف|أزي?ل/i;
const MOVE = /\bmove\b|انقل|حرك|حرّك/i;
const UPWARDS = /\b(up|top|above|first)\b|أعلى|فوق|أول/i;
/**
 * Shares top and first with UPWARDS: "to the top" is both up and far, "to the bottom" only far,
 * and "up" only up.
 */
const TO_THE_END = /\b(top|bottom|first|last)\b|أول|آخر|نهاية|بداية/i;
const COLUMNS = /\bcolumn|عمود|أعمدة/i;
/**
 * The position gives the number of columns, so keep them ascending from two.
 */
const COLUMN_COUNTS = [/\b(two|2)\b|عمودين|عمودان/i, /\b(three|3)\b|ثلاثة/i, /\b(four|4)\b|أربعة/i];

export const add: Skill = (task) => {
  const { intent, document, say } = task;
  if (!ADD.test(intent)) return undefined;
  const type = namedBlockType(intent);
  // A block type named in the request wins over the words for a section or columns.
  if (!type && (MEANS_SECTION.test(intent) || COLUMNS.test(intent))) {
    // "Add three columns" matches at position 1 and gives 3. No match is -1 and gives 1, a single
    // column.
    const count = COLUMN_COUNTS.findIndex((pattern) => pattern.test(intent)) + 2;
    const operations: ProposalOperation[] = [
      { op: 'insertSection', section: newSection(String(count)), index: gapIn(task) },
    ];
    return { summary: say('There is a new, empty section.', 'أُضيف قسم جديد فارغ.'), operations };
  }
  if (!type) return undefined;

  const block = defaultBlock(type, {
    heading: say('What is new', 'الجديد لدينا'),
    paragraph: say('Tell your readers in one sentence.', 'أخبر قرّاءك في جملة واحدة.'),
    button: say('See more', 'اعرف المزيد'),
    unsubscribe: say('Unsubscribe', 'إلغاء الاشتراك'),
  });
  const summary = say(
    `There is a new ${blockName(type, task)}.`,
    `أُضيف إلى الرسالة: ${blockName(type, task)}.`,
  );
  // A selected block gets the new one right below it; a focusId that is not found falls back to
  // the default place.
  const selected = task.focusId ? findBlock(document, task.focusId) : undefined;
  const place = selected
    ? { columnId: selected.column.id, index: selected.path.block + 1 }
    : defaultBlockTarget(document);
  if (place) return { summary, operations: [{ op: 'insertBlock', block, place }] };
  // With no column to take the block, it travels inside a new section.
  const [column, ...others] = newSection('1').columns;
  if (!column) return undefined;
  const section: EmailSection = {
    ...newSection('1'),
    columns: [{ ...column, blocks: [block] }, ...others],
  };
  return { summary, operations: [{ op: 'insertSection', section, index: gapIn(task) }] };
};

export const remove: Skill = (task) => {
  const { intent, kept, say } = task;
  if (!REMOVE.test(intent)) return undefined;
  // An idea and not undefined, so that the person reads the reason and no later skill takes up the
  // request.
  const refused = {
    summary: say('I left it where it is.', 'تركته في مكانه.'),
    operations: [],
    warning: say(
      'Marketing mail must keep its address and its unsubscribe link.',
      'يجب أن تحتفظ الرسائل التسويقية بالعنوان ورابط إلغاء الاشتراك.',
    ),
  };
  const section = meantSection(task);
  // Needs both the word and a section that is meant; otherwise the request is read as being about
  // a block.
  if (MEANS_SECTION.test(intent) && section) {
    if (kept.sections.has(section.id)) return refused;
    return {
      summary: say('The selected section goes.', 'يُحذف القسم المحدد.'),
      operations: [{ op: 'removeSection', sectionId: section.id }],
    };
  }
  const block = meantBlock(task);
  if (!block) return undefined;
  if (kept.blocks.has(block.id)) return refused;
  return {
    summary: say(
      `The ${blockName(block.type, task)} goes.`,
      `يُحذف: ${blockName(block.type, task)}.`,
    ),
    operations: [{ op: 'removeBlock', blockId: block.id }],
  };
};

export const move: Skill = (task) => {
  const { intent, document, say } = task;
  if (!MOVE.test(intent)) return undefined;
  const isUp = UPWARDS.test(intent);
  const isFar = TO_THE_END.test(intent);
  const where = isUp ? say('further up', 'إلى أعلى') : say('further down', 'إلى أسفل');
  const section = meantSection(task);
  if (section && MEANS_SECTION.test(intent)) {
    const ids = document.sections.map(({ id }) => id);
    const from = ids.indexOf(section.id);
    // Sections from the end of the content onwards are no destination, so nothing moves below the
    // footer.
    const last = endOfContent(document) - 1;
    // With three content sections, the one at 2 asked to go down gets min(2, 3) = 2, its own
    // place, and the skill declines.
    const to = isFar ? (isUp ? 0 : last) : Math.min(last, Math.max(0, from + (isUp ? -1 : 1)));
    if (to === from) return undefined;
    // The target is the final position, since the section is taken out first: moving a to 2 in a,
    // b, c gives b, c, a.
    const sectionIds = ids.toSpliced(from, 1).toSpliced(to, 0, section.id);
    return {
      summary: say(`The section moves ${where}.`, `ينتقل القسم ${where}.`),
      operations: [{ op: 'reorderSections', sectionIds }],
    };
  }
  const found = findBlock(document, meantBlock(task)?.id ?? '');
  if (!found) return undefined;
  const { block, column, path } = found;
  const end = isUp ? 0 : column.blocks.length;
  // The index counts gaps with the block still in its column. One step down is therefore +2: a
  // block at 0 goes to gap 2, behind its neighbour, while +1 would leave it where it is.
  const index = isFar ? end : path.block + (isUp ? -1 : 2);
  // The first block cannot go one step up, nor the last one down: in a column of three, 2 + 2 = 4
  // lies beyond 3.
  if (index < 0 || index > column.blocks.length) return undefined;
  return {
    summary: say(
      `The ${blockName(block.type, task)} moves ${where}.`,
      `نقل ${blockName(block.type, task)} ${where}.`,
    ),
    operations: [{ op: 'moveBlock', blockId: block.id, place: { columnId: column.id, index } }],
  };
};

/** Below what is selected, or at the end of the content. */
function gapIn(task: Task): number {
  const { sections } = task.document;
  const selected = meantSection(task);
  // The search is by identity, so meantSection has to return an element of this very list.
  return selected ? sections.indexOf(selected) + 1 : endOfContent(task.document);
}
