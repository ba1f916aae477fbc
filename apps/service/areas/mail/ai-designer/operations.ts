import type { ProposalOperation } from '#contracts/mail/design/ai-designer.ts';
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import {
  changeSection,
  columnOfBlock,
  columnsOf,
  insertBlockAt,
  insertSectionAt,
  moveBlockTo,
  replaceBlockIn,
  withoutBlock,
  withoutSection,
} from '#rules/mail/design/arranging-rules.ts';
import { findBlock } from '#rules/mail/design/document-rules.ts';
import { escapeMarkup } from '#service/areas/mail/design/markup/markup.ts';

export function carryOut(
  document: EmailDocument,
  operations: readonly ProposalOperation[],
): EmailDocument {
  return operations.reduce(carriedOut, document);
}

function carriedOut(document: EmailDocument, operation: ProposalOperation): EmailDocument {
  const changeBlock = (blockId: string, facts: object) => {
    const block = findBlock(document, blockId)?.block;
    return block ? replaceBlockIn(document, blockId, { ...block, ...facts }) : document;
  };
  switch (operation.op) {
    case 'setBlockProps':
      return changeBlock(operation.blockId, operation.props);
    case 'replaceImage':
      return changeBlock(operation.blockId, { src: operation.src, alt: operation.alt });
    case 'setResponsiveOverride': {
      const mobile = findBlock(document, operation.blockId)?.block.mobile;
      return changeBlock(operation.blockId, { mobile: { ...mobile, ...operation.mobile } });
    }
    case 'rewriteText': {
      const block = findBlock(document, operation.blockId)?.block;
      return block ? changeBlock(block.id, writtenIn(block, operation.text)) : document;
    }
    case 'insertBlock':
      return insertBlockAt(document, operation.block, operation.place);
    case 'moveBlock':
      return moveBlockTo(document, operation.blockId, operation.place);
    case 'removeBlock':
      return withoutBlock(document, operation.blockId);
    case 'insertSection':
      return insertSectionAt(document, operation.section, operation.index);
    case 'removeSection':
      return withoutSection(document, operation.sectionId);
    case 'reorderSections': {
      const placeOf = ({ id }: { id: string }) => operation.sectionIds.indexOf(id);
      const sections = document.sections.toSorted((one, other) => placeOf(one) - placeOf(other));
      return { ...document, sections };
    }
    case 'setSectionProps': {
      const { sectionId, props, columnWidths } = operation;
      return changeSection(document, sectionId, (section) => ({
        ...section,
        ...props,
        columns: section.columns.map((column, index) => ({
          ...column,
          width: columnWidths?.[index] ?? column.width,
        })),
      }));
    }
    case 'setDocumentStyle':
      return { ...document, settings: { ...document.settings, ...operation.settings } };
  }
}

function writtenIn({ type }: EmailBlock, text: string): object {
  return type === 'text' ? { html: `<p>${escapeMarkup(text)}</p>` } : { text };
}

/** Whether all that the operations change or hold on to is still as it was. */
export function stillFits(
  base: EmailDocument,
  present: EmailDocument,
  operations: readonly ProposalOperation[],
): boolean {
  const seen = (document: EmailDocument) =>
    JSON.stringify(operations.map((operation) => groundOf(document, operation)));
  return seen(base) === seen(present);
}

function groundOf(document: EmailDocument, operation: ProposalOperation): unknown {
  switch (operation.op) {
    case 'setDocumentStyle':
      return Object.keys(operation.settings).map((key) => [
        key,
        document.settings[key as keyof typeof operation.settings],
      ]);
    case 'insertSection':
    case 'reorderSections':
      return document.sections.map(({ id }) => id);
    case 'setSectionProps':
    case 'removeSection':
      return document.sections.find(({ id }) => id === operation.sectionId);
    case 'insertBlock':
      return columnsOf(document)
        .find(({ id }) => id === operation.place.columnId)
        ?.blocks.map(({ id }) => id);
    case 'moveBlock':
      return columnOfBlock(document, operation.blockId)?.blocks.map(({ id }) => id);
    default:
      return findBlock(document, operation.blockId)?.block;
  }
}
