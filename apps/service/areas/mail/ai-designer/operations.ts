/*
 * Carries out operations on a design and tells whether they still suit a later state of it. For
 * each kind of operation, carriedOut makes the change and groundOf names the part of the design
 * that the change relies on. A new kind needs a case in both, since the default in groundOf
 * expects a blockId.
 */
import type { ProposalOperation } from '#contracts/mail/design/ai-designer.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import {
  columnsOf,
  insertBlockAt,
  insertSectionAt,
  replaceBlockIn,
  withoutSection,
} from '#rules/mail/design/arranging-rules.ts';
import { findBlock } from '#rules/mail/design/document-rules.ts';

/** Those of which the proposals here are made; the page knows more. */
export type Operation = Extract<
  ProposalOperation,
  {
    op:
      | 'setDocumentStyle'
      | 'setBlockProps'
      | 'rewriteText'
      | 'insertBlock'
      | 'insertSection'
      | 'removeSection';
  }
>;

export function carryOut(document: EmailDocument, operations: readonly Operation[]): EmailDocument {
  // Each operation works on the result of the one before, so indexes must allow for earlier
  // removals and insertions.
  return operations.reduce(carriedOut, document);
}

function carriedOut(document: EmailDocument, operation: Operation): EmailDocument {
  const changeBlock = (blockId: string, facts: object) => {
    const block = findBlock(document, blockId)?.block;
    // A block that is gone leaves the document as it is; nothing is thrown.
    return block ? replaceBlockIn(document, blockId, { ...block, ...facts }) : document;
  };
  switch (operation.op) {
    case 'setDocumentStyle':
      return { ...document, settings: { ...document.settings, ...operation.settings } };
    case 'setBlockProps':
      return changeBlock(operation.blockId, operation.props);
    case 'rewriteText':
      return changeBlock(operation.blockId, { text: operation.text });
    case 'insertBlock':
      return insertBlockAt(document, operation.block, operation.place);
    case 'insertSection':
      return insertSectionAt(document, operation.section, operation.index);
    case 'removeSection':
      return withoutSection(document, operation.sectionId);
  }
}

/** Whether all that the operations change or hold on to is still as it was. */
export function stillFits(
  base: EmailDocument,
  present: EmailDocument,
  operations: readonly Operation[],
): boolean {
  // Both grounds are taken from the documents before any operation runs. A part absent from both
  // counts as equal.
  const seen = (document: EmailDocument) =>
    JSON.stringify(operations.map((operation) => groundOf(document, operation)));
  return seen(base) === seen(present);
}

function groundOf(document: EmailDocument, operation: Operation): unknown {
  switch (operation.op) {
    case 'setDocumentStyle':
      // Only the settings about to be set: a new font size does not disturb a change of link
      // colour.
      return Object.keys(operation.settings).map((key) => [
        key,
        document.settings[key as keyof typeof operation.settings],
      ]);
    case 'insertBlock':
      // The ids and their order fix what the index means, so rewording a neighbour is no obstacle
      // but adding one is.
      return columnsOf(document)
        .find(({ id }) => id === operation.place.columnId)
        ?.blocks.map(({ id }) => id);
    case 'insertSection':
      return document.sections.map(({ id }) => id);
    case 'removeSection':
      // The whole section counts, so that edits made in it since are not removed unseen.
      return document.sections.find(({ id }) => id === operation.sectionId);
    default:
      return findBlock(document, operation.blockId)?.block;
  }
}
