/*
 * Turns one operation of a proposal into a sentence for the list of changes. Block types are
 * looked up in the design the proposal was made for, and changed properties are named by the keys
 * of the change, not by their values.
 */
import type { ProposalOperation } from '#contracts/mail/design/ai-designer.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import { findBlock } from '#rules/mail/design/document-rules.ts';
import { BLOCK_WORDS, type DesignerTextKey, propertyWord } from './designer-texts.ts';

type Say = (key: DesignerTextKey, values?: Record<string, string>) => string;

/** In one line. `base` is the design that the proposal was made for. */
export function describeProposalOperation(
  operation: ProposalOperation,
  base: EmailDocument,
  t: Say,
): string {
  // A block that is not in the base, such as one inserted earlier in the same proposal, is called
  // simply "block".
  const blockWord = (blockId: string) => {
    const type = findBlock(base, blockId)?.block.type;
    return t(type ? BLOCK_WORDS[type] : 'lndOpUnknownNode');
  };
  // Keys color and padding give "colour, spacing"; no keys and no extra word give a dash, so the
  // sentence has no gap.
  const namesIn = (changes: object, more?: string) => {
    const names = Object.keys(changes).map((name) => propertyWord(name, t));
    return [...names, ...(more ? [more] : [])].join(t('lndBetween')) || '—';
  };
  // There is no default, so under strict null checks an operation added to the contract fails to
  // compile until it is described.
  switch (operation.op) {
    case 'setBlockProps':
      return t('lndOpSetBlockProps', {
        what: namesIn(operation.props),
        type: blockWord(operation.blockId),
      });
    case 'setSectionProps':
      // Column widths lie beside props, so they are added as an extra word when present.
      return t('lndOpSetSectionProps', {
        what: namesIn(operation.props, operation.columnWidths && t('lndOpColumnWidths')),
      });
    case 'insertBlock':
      // The type comes from the operation itself, because the new block is not in the base yet.
      return t('lndOpInsertBlock', { type: t(BLOCK_WORDS[operation.block.type]) });
    case 'removeBlock':
      return t('lndOpRemoveBlock', { type: blockWord(operation.blockId) });
    case 'moveBlock':
      return t('lndOpMoveBlock', { type: blockWord(operation.blockId) });
    case 'rewriteText':
      return t('lndOpRewriteText', { type: blockWord(operation.blockId) });
    case 'setDocumentStyle':
      return t('lndOpSetDocumentStyle', { what: namesIn(operation.settings) });
    case 'setResponsiveOverride':
      return t('lndOpSetResponsiveOverride', { what: namesIn(operation.mobile) });
    case 'insertSection':
      return t('lndOpInsertSection');
    case 'removeSection':
      return t('lndOpRemoveSection');
    case 'reorderSections':
      return t('lndOpReorderSections');
    case 'replaceImage':
      return t('lndOpReplaceImage');
  }
}
