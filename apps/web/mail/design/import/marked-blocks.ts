/*
 * Brings one marked block of the edited HTML back into the design. The edited item is compared
 * with its baseline rendering, and what differs is read into the fields of the previous block; an
 * edit that those fields cannot hold turns it into an HTML block. Items whose mark the context
 * does not know are read like foreign HTML. Ids are taken from the shared context and outcomes
 * counted in its report, so reading an item twice would count it twice.
 */
import type { Alignment, EmailBlock, HtmlBlock } from '#contracts/mail/design/email-blocks.ts';
import { MARK_PREFIX } from '#contracts/mail/design/render-marks.ts';
import { BLOCK_FIELD_SUPPORT } from '#rules/mail/design/block-rules.ts';
import { readButtonTable } from './element-rules.ts';
import { flowBlocks } from './flow-rules.ts';
import { htmlSignature } from './html-signature.ts';
import { type ImportContext, paddingField } from './import-context.ts';
import { type BlockItem, removeMark } from './rendered-mail.ts';
import {
  canonicalStyle,
  dropStyles,
  isSamePadding,
  NO_PADDING,
  readAlign,
  readPadding,
  readPixels,
  styleValue,
} from './style-values.ts';
import { readFields } from './type-readers.ts';

interface ReadBlock {
  block: EmailBlock;
  /**
   * Names the counter of the report that readMarkedBlock raises.
   */
  outcome: 'kept' | 'updated' | 'converted';
}

const TALLEST_SPACER = 240;

/** The blocks that a marked item of a section comes back as. */
export function readMarkedBlock(item: BlockItem, context: ImportContext): EmailBlock[] {
  const previous = context.previousBlocks.get(item.id);
  const baseline = context.baselineBlocks.get(item.id);
  if (!previous || !baseline) return readUnknown(item, context);
  const id = context.takeId('b', item.id);
  const read = readKnown(item, baseline, previous, context);
  const block = { ...read.block, id };
  // A copy, made in the code, is a block of its own.
  if (id !== item.id) return [context.added(block)];
  context.report[read.outcome] += 1;
  return [block];
}

/** A block that was pasted with the mark of another mail. */
function readUnknown({ id, root, marker }: BlockItem, context: ImportContext): EmailBlock[] {
  const height = readPixels(styleValue(marker, 'height'), TALLEST_SPACER);
  if (marker === root && height !== undefined && marker.textContent?.trim() === '')
    return [context.added({ id: context.takeId('b', id), type: 'spacer', height })];

  const align = readAlign(marker);
  const button = readButtonTable(marker.childNodes);
  const blocks: EmailBlock[] = button
    ? [context.added({ ...button, id: context.takeId('b') })]
    : flowBlocks(marker.childNodes, context);
  // The marker's padding surrounds all of its content. With several blocks it would be repeated
  // around each, so it is given to a single block only.
  const padding = blocks.length === 1 ? paddingField(readPadding(marker)) : {};
  return blocks.map((block) => {
    const takesAlign = align && hasAlign(block) && !('align' in block && block.align);
    return { ...block, ...padding, ...(takesAlign && { align }) } as EmailBlock;
  });
}

function readKnown(
  edited: BlockItem,
  baseline: BlockItem,
  previous: EmailBlock,
  context: ImportContext,
): ReadBlock {
  // Equal markup returns the previous block itself, so nothing is read back from the HTML and
  // fields that do not show there survive.
  if (htmlSignature([edited.root]) === htmlSignature([baseline.root]))
    return { block: previous, outcome: 'kept' };
  if (previous.type === 'spacer') {
    const height = readHeight(edited, baseline);
    if (height === undefined) return wholeAsHtml(edited, previous, context);
    // A spacer whose line-height alone was edited has the same height as before and counts as
    // kept.
    return {
      block: { ...previous, height },
      outcome: height === previous.height ? 'kept' : 'updated',
    };
  }
  if (frameOf(edited) !== frameOf(baseline)) return wholeAsHtml(edited, previous, context);

  const padding = readPadding(edited.marker);
  const paddingBefore = readPadding(baseline.marker);
  if (padding === 'unreadable') return wholeAsHtml(edited, previous, context);
  // Falling back to the default on both sides means that writing out the default alignment is no
  // change.
  const align = readAlign(edited.marker) ?? context.defaultAlign;
  const isTurned = align !== (readAlign(baseline.marker) ?? context.defaultAlign);
  const isPadded = paddingBefore === 'unreadable' || !isSamePadding(padding, paddingBefore);
  const changes = {
    ...(isPadded && { padding: padding ?? NO_PADDING }),
    ...(isTurned && hasAlign(previous) && { align }),
  };
  // The marker's inner HTML leaves out its own padding, box and alignment. The first two move to
  // fields of the new block, the alignment to a wrapper made by aligned.
  const contentAsHtml = (): ReadBlock => ({
    block: context.htmlBlock(aligned(edited.marker.innerHTML.trim(), align, context), {
      ...unseenFields(previous),
      ...(previous.box && { box: previous.box }),
      padding: padding ?? NO_PADDING,
    }),
    outcome: previous.type === 'html' ? 'updated' : 'converted',
  });

  if (isTurned && !hasAlign(previous)) return contentAsHtml();
  const isSame =
    htmlSignature(edited.marker.childNodes) === htmlSignature(baseline.marker.childNodes);
  const fields = isSame ? {} : readFields(edited.marker, baseline.marker, previous);
  if (!fields) return contentAsHtml();
  // The markup may differ and still say the same: "padding:8px" rewritten as "padding:8px 8px"
  // reads as 8 on all four sides, so the block is kept.
  const isKept = isSame && Object.keys(changes).length === 0;
  if (isKept) return { block: previous, outcome: 'kept' };
  return { block: { ...previous, ...fields, ...changes } as EmailBlock, outcome: 'updated' };
}

function readHeight({ root }: BlockItem, { root: before }: BlockItem): number | undefined {
  // With both heights masked, any other difference makes the spacer more than a spacer, and the
  // caller then keeps it as HTML.
  const mask = (copy: Element) => {
    if (copy.firstElementChild) dropStyles(copy.firstElementChild, ['height', 'line-height']);
  };
  if (htmlSignature([root], { mask }) !== htmlSignature([before], { mask })) return undefined;
  return readPixels(styleValue(root, 'height'), TALLEST_SPACER);
}

/** All of the block but its content, padding and alignment. */
function frameOf({ root, id }: BlockItem): string {
  const mask = (copy: Element) => {
    // Searched in the copy by its mark, since the marker may be the root itself or a cell deep
    // inside. It is emptied because readKnown compares the content separately.
    const marker = copy.querySelector(markSelector(id));
    marker?.replaceChildren();
    if (marker) dropStyles(marker, PADDINGS);
  };
  return htmlSignature([root], { mask, dir: false });
}

const markSelector = (id: string) => `.${CSS.escape(MARK_PREFIX + id)}`;

/**
 * Alignment is masked along with the padding, as readKnown reads both by themselves.
 */
const PADDINGS = [
  'padding',
  'padding-top',
  'padding-right',
  'padding-bottom',
  'padding-left',
  'text-align',
];

function wholeAsHtml(
  { root, id }: BlockItem,
  previous: EmailBlock,
  context: ImportContext,
): ReadBlock {
  // Works on a copy, so the edited page keeps its marks. Padding and alignment need no fields
  // here: they are still written in the copied markup.
  const copy = root.cloneNode(true) as Element;
  for (const element of [copy, ...copy.querySelectorAll(markSelector(id))]) removeMark(element);
  return {
    block: context.htmlBlock(copy.outerHTML, unseenFields(previous)),
    outcome: previous.type === 'html' ? 'updated' : 'converted',
  };
}

/** What a block says beside its look. */
function unseenFields({ id, hidden, condition, mobile }: EmailBlock): Partial<HtmlBlock> {
  // An explicit false for hidden is carried over; absent fields add no key.
  return {
    id,
    ...(hidden !== undefined && { hidden }),
    ...(condition !== undefined && { condition }),
    ...(mobile && { mobile }),
  };
}

function aligned(html: string, align: Alignment | undefined, { defaultAlign }: ImportContext) {
  if (!align || align === defaultAlign) return html;
  return `<div style="${canonicalStyle(`text-align:${align}`)}">${html}</div>`;
}

function hasAlign(block: EmailBlock): boolean {
  return BLOCK_FIELD_SUPPORT.align.includes(block.type);
}
