/*
 * Adds, moves, copies, changes and removes blocks in the open design. Each operation reads the
 * current document, lets the arranging rules work out a new one and hands it to `editing.commit`,
 * or calls `editing.refuse` with a reason. Documents are not changed in place: getting the same
 * object back is how an insertion learns that there was no room. The selection is set after the
 * commit, once the document holds the block it names.
 */
import type { BlockType, EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import {
  type BlockTarget,
  canTakeBlock,
  columnOfBlock,
  columnsOf,
  defaultBlockTarget,
  endOfContent,
  insertBlockAt,
  insertSectionAt,
  moveBlockTo,
  replaceBlockIn,
  withoutBlock,
} from '#rules/mail/design/arranging-rules.ts';
import { type DefaultCopy, defaultBlock } from '#rules/mail/design/block-rules.ts';
import { newSection } from '#rules/mail/design/column-rules.ts';
import { cloneBlock, findBlock } from '#rules/mail/design/document-rules.ts';
import {
  type Editing,
  type EditingState,
  hidesItem,
  mergeKeyOf,
  patched,
  selectionIn,
} from './editing-and-undo.ts';

export type BlockOperations = ReturnType<typeof blockOperations>;
/**
 * The conditional makes this apply to each kind of block in turn. A plain `Omit` on the union
 * would keep only the fields that all kinds share.
 */
type FieldsOf<Block> = Block extends unknown ? Partial<Omit<Block, 'id' | 'type'>> : never;
/** Fields that some kind of block has. */
export type BlockPatch = FieldsOf<EmailBlock>;
export type MoveDirection = 'up' | 'down' | 'left' | 'right';

export function blockOperations(editing: Editing) {
  const { get, set } = editing;

  /** Refuses where the block finds no room. */
  const insert = (document: EmailDocument, block: EmailBlock, target?: BlockTarget): boolean => {
    // Without a target the document stays the same object and so ends in the refusal below.
    const next = target ? insertBlockAt(document, block, target) : document;
    if (next === document) {
      editing.refuse('invalid_target');
      return false;
    }
    editing.commit(next);
    set({ selection: { kind: 'block', id: block.id } });
    return true;
  };

  return {
    /** Opens a section of its own for a block that finds no room. */
    addBlock(type: BlockType, copy: DefaultCopy, target?: BlockTarget): string | undefined {
      const { document } = get();
      if (!document) return undefined;
      const block = defaultBlock(type, copy);
      // Takes the first target that exists, not the first with room: if the given one is full, the
      // block gets a new section instead of the place after the selection.
      const wanted = target ?? targetAfterSelection(get()) ?? defaultBlockTarget(document);
      if (wanted && canTakeBlock(document, wanted))
        return insert(document, block, wanted) ? block.id : undefined;

      // The widened document is not committed by itself. It goes to `insert` with the block, so
      // section and block make one step of undo and no empty section is left if the insertion
      // fails.
      const section = newSection('1');
      const widened = insertSectionAt(document, section, endOfContent(document));
      const columnId = section.columns[0]?.id;
      if (widened === document || !columnId) {
        editing.refuse('limit');
        return undefined;
      }
      return insert(widened, block, { columnId, index: 0 }) ? block.id : undefined;
    },

    insertBlock(block: EmailBlock, target: BlockTarget): void {
      const { document } = get();
      if (document) insert(document, block, target);
    },

    moveBlock(id: string, target: BlockTarget): void {
      const { document } = get();
      // An unknown id is passed over silently; only a target that cannot take the block is
      // refused.
      if (!document || !findBlock(document, id)) return;
      if (canTakeBlock(document, target, id)) editing.commit(moveBlockTo(document, id, target));
      else editing.refuse('invalid_target');
    },

    moveBlockBy(id: string, delta: number): void {
      const { document } = get();
      const column = document && columnOfBlock(document, id);
      if (!column) return;
      const to = column.blocks.findIndex((block) => block.id === id) + delta;
      if (to < 0 || to >= column.blocks.length) return;
      // The index counts the gaps while the block is still in place. In a, b, c, moving b down by
      // one gives `to` 2 and index 3, behind c; moving it up gives 0 for both.
      const index = delta > 0 ? to + 1 : to;
      editing.commit(moveBlockTo(document, id, { columnId: column.id, index }));
    },

    moveBlockDirection(id: string, direction: MoveDirection): void {
      const { document } = get();
      const target = document && neighbouringTarget(document, id, direction);
      if (target) editing.commit(moveBlockTo(document, id, target));
    },

    duplicateBlock(id: string): void {
      const { document } = get();
      if (!document) return;
      const found = findBlock(document, id);
      if (found) {
        const { block, column, path } = found;
        insert(document, cloneBlock(block), { columnId: column.id, index: path.block + 1 });
      } else editing.refuse('invalid_target');
    },

    deleteBlock(id: string): void {
      const { document } = get();
      if (!document || editing.refusesLoss('blocks', id)) return;
      const next = withoutBlock(document, id);
      // The selection is checked against the new document, so that it does not go on naming the
      // deleted block.
      if (editing.commit(next)) set({ selection: selectionIn(next, get().selection) });
    },

    /** `merge` is for typing: a run of it is one step of undo. */
    updateBlock(id: string, patch: BlockPatch, merge = false): void {
      const { document } = get();
      const block = document && findBlock(document, id)?.block;
      if (!block) return;
      // Hiding a block counts as losing it, so it has to pass the same check as deleting.
      if (hidesItem(patch) && editing.refusesLoss('blocks', id)) return;
      const next = replaceBlockIn(document, id, patched(block, patch));
      // The key holds the id of the block, so typing in another block starts a new step. Null
      // keeps this change a step of its own.
      editing.commit(next, merge ? mergeKeyOf(`block:${id}`, patch) : null);
    },

    replaceBlock(id: string, block: EmailBlock): void {
      const { document } = get();
      if (document) editing.commit(replaceBlockIn(document, id, block));
    },
  };
}

/** None within the last links to unsubscribe: new content stands above them. */
function targetAfterSelection({
  document,
  selection,
  place,
}: EditingState): BlockTarget | undefined {
  const wanted = selection ?? place;
  const content = document?.sections.slice(0, endOfContent(document)) ?? [];
  for (const { id, columns } of content) {
    for (const column of columns) {
      // A selected section stands for its only column or its first empty one. With a filled and an
      // empty column the block goes into the empty one; if both are filled there is no target here
      // and the caller falls back on the default.
      const isFree = columns.length === 1 || column.blocks.length === 0;
      const isWhole = column.id === wanted?.id || (id === wanted?.id && isFree);
      const at = column.blocks.findIndex((block) => block.id === wanted?.id);
      if (isWhole) return { columnId: column.id, index: column.blocks.length };
      if (at >= 0) return { columnId: column.id, index: at + 1 };
    }
  }
  return undefined;
}

/** Up and down lead on into the columns before and after; left and right stay in the section. */
function neighbouringTarget(
  document: EmailDocument,
  id: string,
  direction: MoveDirection,
): BlockTarget | undefined {
  const found = findBlock(document, id);
  if (!found) return undefined;
  const { section, column, path } = found;
  const isVertical = direction === 'up' || direction === 'down';
  if (direction === 'up' && path.block > 0) return { columnId: column.id, index: path.block - 1 };
  // Two further, because the block still counts: in a, b, c, moving a down gives index 2, between
  // b and c.
  if (direction === 'down' && path.block < column.blocks.length - 1)
    return { columnId: column.id, index: path.block + 2 };

  const columns = isVertical ? columnsOf(document) : section.columns;
  // In a right-to-left design the next column stands to the left, so the arrow keeps its visual
  // meaning.
  const onwards = document.settings.direction === 'rtl' ? 'left' : 'right';
  const isForward = direction === 'down' || direction === onwards;
  // Before the first column the index is -1 and after the last it is past the end; both give
  // undefined, and the block stays where it is.
  const next = columns[columns.indexOf(column) + (isForward ? 1 : -1)];
  if (!next) return undefined;
  const { length } = next.blocks;
  // Going down enters the next column at its top, going up at its bottom. Sideways keeps the
  // height where it can: from position 3 into a column of two blocks gives index 2.
  const index = isVertical ? (isForward ? 0 : length) : Math.min(path.block, length);
  return { columnId: next.id, index };
}
