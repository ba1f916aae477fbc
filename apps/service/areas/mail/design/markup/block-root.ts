import type { BoxPadding, EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import { MARK_PREFIX } from '#contracts/mail/design/render-marks.ts';
import { USUAL_PADDING } from '#rules/mail/design/block-looks.ts';
import { drawContent, letters } from './block-content.ts';
import { boxCss, type Look, paddingCss, within } from './look.ts';
import { css, element, row, table } from './markup.ts';

/** Hides the whole block on phones, its frame included. */
export const hiddenOnPhones = (id: string) => `vk-h-${id}`;

const even = (all: number): BoxPadding => ({ top: all, right: all, bottom: all, left: all });

/** The block as an item of its column: the frame, and in it the marked cell with the content. */
export function drawBlock(block: EmailBlock, look: Look): string {
  const mark = `${MARK_PREFIX}${block.id}`;
  const padding =
    block.type === 'spacer' ? undefined : (block.padding ?? even(USUAL_PADDING[block.type]));
  const content = drawContent(block, within(look, padding, block.box, block.box?.margin));
  if (block.type === 'spacer') {
    const height = `${block.height}px`;
    const style = css({ height, 'line-height': height, 'font-size': '1px', overflow: 'hidden' });
    return element('div', { class: mark, style }, content);
  }
  const align = 'align' in block && block.align ? block.align : look.startSide;
  const { margin, ...box } = block.box ?? {};
  const style = css({
    padding: padding && paddingCss(padding),
    'text-align': align,
  });
  // HTML that says nothing of its letters looks as it does on the canvas.
  const own = block.type === 'html' ? letters({}, look) : '';
  const cell = element('td', { class: mark, style: style + own + boxCss(box) }, content);
  const framed = table({ width: '100%', style: boxedTable(block) }, row(cell));
  const root = margin
    ? table(
        { width: '100%' },
        row(element('td', { style: css({ padding: paddingCss(margin) }) }, framed)),
      )
    : framed;
  if (!block.mobile?.hidden) return root;
  return root.replace('<table', `<table class="${hiddenOnPhones(block.id)}"`);
}

/** Corners are only rounded where the cells' borders stay apart. */
function boxedTable({ box }: EmailBlock): string | undefined {
  return box?.radius ? css({ 'border-collapse': 'separate' }) : undefined;
}
