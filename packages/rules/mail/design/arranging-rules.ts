/*
 * Edits the sections, columns and blocks of an email design without touching the document passed
 * in: a change copies the path from the edited item up to the document and shares the rest. Block
 * edits first look up the column by id, then run through changeBlocks, changeColumn and
 * changeSection, where changeItem swaps one item in its list. Results are compared by identity on
 * the way up, so a callback with nothing to change must hand back the object it was given.
 * Positions are gaps between items, counted before anything is taken out.
 */
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type {
  EmailColumn,
  EmailDocument,
  EmailSection,
} from '#contracts/mail/design/email-document.ts';
import { carriesUnsubscribe } from './document-rules.ts';

// Every function here gives back the very same document when it changes nothing.

const MOST_SECTIONS = 80;
/**
 * Counted per column, not over the whole design.
 */
const MOST_BLOCKS = 60;

/** A gap in a column: 0 lies before its first block. A block that moves still counts there. */
export interface BlockTarget {
  columnId: string;
  index: number;
}

export function changeSection(
  document: EmailDocument,
  id: string,
  change: (section: EmailSection) => EmailSection,
): EmailDocument {
  const sections = changeItem(document.sections, id, change);
  return sections === document.sections ? document : { ...document, sections };
}

/**
 * Column ids are searched across all sections, so callers need not know which section holds the
 * column. An unknown id leaves the document as it is.
 */
export function changeColumn(
  document: EmailDocument,
  id: string,
  change: (column: EmailColumn) => EmailColumn,
): EmailDocument {
  const section = document.sections.find(({ columns }) => columns.some((one) => one.id === id));
  if (!section) return document;
  return changeSection(document, section.id, (found) => {
    const columns = changeItem(found.columns, id, change);
    return columns === found.columns ? found : { ...found, columns };
  });
}

/**
 * An equal but newly built block still counts as a change, because changeItem compares by
 * identity.
 */
export function replaceBlockIn(
  document: EmailDocument,
  id: string,
  block: EmailBlock,
): EmailDocument {
  return changeBlocks(document, columnOfBlock(document, id)?.id, (blocks) =>
    changeItem(blocks, id, () => block),
  );
}

export function withoutBlock(document: EmailDocument, id: string): EmailDocument {
  // The filter builds a new array even when it drops nothing. An unknown id still gives the same
  // document, since columnOfBlock then finds no column and changeBlocks stops before filtering.
  return changeBlocks(document, columnOfBlock(document, id)?.id, (blocks) =>
    blocks.filter((block) => block.id !== id),
  );
}

export function withoutSection(document: EmailDocument, id: string): EmailDocument {
  const sections = document.sections.filter((section) => section.id !== id);
  // A filtered list is a new array in any case, so the lengths tell whether a section went.
  return sections.length === document.sections.length ? document : { ...document, sections };
}

export function insertSectionAt(
  document: EmailDocument,
  section: EmailSection,
  index: number,
): EmailDocument {
  // A full design comes back as it was, so a caller can tell a refusal by comparing the two
  // documents.
  if (document.sections.length >= MOST_SECTIONS) return document;
  return { ...document, sections: document.sections.toSpliced(index, 0, section) };
}

export function moveSectionTo(document: EmailDocument, id: string, gap: number): EmailDocument {
  const sections = moveItem(document.sections, id, gap);
  return sections === document.sections ? document : { ...document, sections };
}

/** Whether a new block, or that block of the document, finds room there. */
export function canTakeBlock(
  document: EmailDocument,
  { columnId }: BlockTarget,
  blockId?: string,
): boolean {
  const column = findColumn(document, columnId);
  if (!column) return false;
  return column.blocks.length < MOST_BLOCKS || column.blocks.some(({ id }) => id === blockId);
}

export function insertBlockAt(
  document: EmailDocument,
  block: EmailBlock,
  target: BlockTarget,
): EmailDocument {
  if (!canTakeBlock(document, target)) return document;
  return changeBlocks(document, target.columnId, (blocks) =>
    blocks.toSpliced(target.index, 0, block),
  );
}

export function moveBlockTo(
  document: EmailDocument,
  id: string,
  target: BlockTarget,
): EmailDocument {
  const source = columnOfBlock(document, id);
  const block = source?.blocks.find((one) => one.id === id);
  // Room is checked before the block is taken out. Were it left to insertBlockAt, a full target
  // column would hand back a document that had already lost the block.
  if (!source || !block || !canTakeBlock(document, target, id)) return document;
  // Within one column the count stays the same, so even a column of 60 blocks can be reordered.
  if (source.id === target.columnId)
    return changeBlocks(document, source.id, (blocks) => moveItem(blocks, id, target.index));
  // Taking the block out of another column shifts nothing in the target column, so the index needs
  // no correction here.
  return insertBlockAt(withoutBlock(document, id), block, target);
}

export function columnOfBlock(document: EmailDocument, blockId: string): EmailColumn | undefined {
  return columnsOf(document).find(({ blocks }) => blocks.some(({ id }) => id === blockId));
}

export function columnsOf(document: EmailDocument): EmailColumn[] {
  return document.sections.flatMap(({ columns }) => columns);
}

function findColumn(document: EmailDocument, id: string): EmailColumn | undefined {
  return columnsOf(document).find((column) => column.id === id);
}

/** Where new content goes when nobody says where: above the links to unsubscribe at the end. */
export function endOfContent({ sections }: EmailDocument): number {
  const isCompliance = ({ columns }: EmailSection) =>
    columns.some(({ blocks }) => blocks.some(carriesUnsubscribe));
  // With two content sections and then one that carries the link, the last other section is at 1,
  // so the result is 2. A design with no other section gives -1 + 1 = 0. A section with the link
  // that has content below it does not count as the end.
  return sections.findLastIndex((section) => !isCompliance(section)) + 1;
}

/** After the last block of the content, unless that stands beside others in columns. */
export function defaultBlockTarget(document: EmailDocument): BlockTarget | undefined {
  const last = document.sections[endOfContent(document) - 1];
  const [column, another] = last?.columns ?? [];
  // When endOfContent is 0 the lookup at -1 finds no section, and this check covers that too.
  if (!column || another || last?.hidden) return undefined;
  return { columnId: column.id, index: column.blocks.length };
}

function changeBlocks(
  document: EmailDocument,
  columnId: string | undefined,
  change: (blocks: EmailBlock[]) => EmailBlock[],
): EmailDocument {
  // Lets callers pass on the result of a failed column lookup without checking it themselves.
  if (columnId === undefined) return document;
  return changeColumn(document, columnId, (column) => {
    const blocks = change(column.blocks);
    return blocks === column.blocks ? column : { ...column, blocks };
  });
}

function changeItem<Item extends { id: string }>(
  items: Item[],
  id: string,
  change: (item: Item) => Item,
): Item[] {
  const at = items.findIndex((item) => item.id === id);
  const item = items[at];
  // An unknown id gives index -1, which reads as undefined, so this must come before the call to
  // with.
  if (!item) return items;
  const changed = change(item);
  return changed === item ? items : items.with(at, changed);
}

/**
 * The gap is counted with the item still in place, so a move towards the end lands one lower once
 * the item is out. Moving a in [a, b, c, d] to gap 3 leaves [b, c, d], inserts at 2 and gives [b,
 * c, a, d].
 */
function moveItem<Item extends { id: string }>(items: Item[], id: string, gap: number): Item[] {
  const from = items.findIndex((item) => item.id === id);
  const item = items[from];
  // The gaps on both sides of an item are its own place.
  if (!item || gap === from || gap === from + 1) return items;
  return items.toSpliced(from, 1).toSpliced(gap > from ? gap - 1 : gap, 0, item);
}
