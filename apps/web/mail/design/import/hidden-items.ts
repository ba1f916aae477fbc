import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { columnOfBlock, columnsOf } from '#rules/mail/design/arranging-rules.ts';
import { findBlock, walkBlocks } from '#rules/mail/design/document-rules.ts';
import type { ImportContext } from './import-context.ts';

/** What is hidden is not rendered, so the code could not show it. It comes back to its place. */
export function restoreHidden(
  document: EmailDocument,
  previous: EmailDocument,
  { baselineRows, baselineBlocks }: ImportContext,
): EmailDocument {
  const restored = structuredClone(document);
  for (const [at, section] of previous.sections.entries()) {
    const isThere = restored.sections.some(({ id }) => id === section.id);
    if (!section.hidden || isThere || baselineRows.has(section.id)) continue;
    insertAfter(restored.sections, previous.sections.slice(0, at), structuredClone(section));
  }
  for (const { block } of walkBlocks(previous)) {
    if (!block.hidden || findBlock(restored, block.id) || baselineBlocks.has(block.id)) continue;
    const earlier = columnOfBlock(previous, block.id);
    const column = columnsOf(restored).find(({ id }) => id === earlier?.id);
    if (!column || !earlier) continue;
    const before = earlier.blocks.slice(0, earlier.blocks.indexOf(block));
    insertAfter(column.blocks, before, structuredClone(block));
  }
  return restored;
}

/** After the nearest of its earlier neighbours that is still there, or at the start. */
function insertAfter<Item extends { id: string }>(
  items: Item[],
  neighbours: readonly Item[],
  item: Item,
): void {
  const nearest = neighbours.findLast(({ id }) => items.some((one) => one.id === id));
  const at = nearest ? items.findIndex(({ id }) => id === nearest.id) + 1 : 0;
  items.splice(at, 0, item);
}
