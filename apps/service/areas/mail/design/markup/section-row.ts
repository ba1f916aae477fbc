import type { EmailColumn, EmailSection } from '#contracts/mail/design/email-document.ts';
import { COLUMN_CLASS, MARK_PREFIX } from '#contracts/mail/design/render-marks.ts';
import { isSafePicture } from './addresses.ts';
import { drawBlock } from './block-root.ts';
import { boxCss, type Look, paddingCss, within } from './look.ts';
import { css, cssUrl, element, row, table, tableUpTo } from './markup.ts';

/** The cell that carries a section's padding and colour, which phones may show differently. */
export const innerClass = (id: string) => `vk-p-${id}`;

/**
 * One row of the container. `reachesOut` when the container is as wide as the page, so that the
 * backgrounds of some sections can be: each then keeps its content to the mail's width itself.
 */
export function drawSection(section: EmailSection, look: Look, reachesOut: boolean): string {
  const { margin, ...box } = section.box ?? {};
  const { contentWidth, contentBackground, pageBackground } = look.settings;
  const background = backgroundOf(section, look);
  const isWide = reachesOut && section.fullWidth;

  const inside = within(look, section.padding, margin, box);
  const columns = table(
    { width: '100%' },
    row(section.columns.map((column) => drawColumn(column, inside)).join('')),
  );
  const inner = {
    class: section.mobile ? innerClass(section.id) : undefined,
    bgcolor: section.background,
    // The attribute says the section's colour also where the cell lets the outer one show.
    style:
      css({ padding: paddingCss(section.padding ?? ZERO) }) +
      (isWide ? css({ 'background-color': 'transparent' }) : background),
  };
  const content = row(element('td', inner, columns));
  const centred = {
    class: 'vk-width',
    align: 'center',
    bgcolor: isWide ? undefined : contentBackground,
    style: css({ margin: '0 auto', 'max-width': `${contentWidth}px` }) + boxCss(box),
  };
  const framed = reachesOut
    ? tableUpTo(contentWidth, centred, content)
    : table({ width: '100%', style: boxCss(box) || undefined }, content);
  const outer = {
    class: `${MARK_PREFIX}${section.id}`,
    bgcolor: reachesOut ? (isWide ? section.background : pageBackground) : undefined,
    style: css({ padding: paddingCss(margin ?? ZERO) }) + (isWide ? background : ''),
  };
  return row(element('td', outer, framed));
}

const ZERO = { top: 0, right: 0, bottom: 0, left: 0 };

function backgroundOf({ background, backgroundImage }: EmailSection, look: Look): string {
  const image =
    backgroundImage && !look.withoutImages && isSafePicture(backgroundImage)
      ? cssUrl(backgroundImage)
      : undefined;
  return css({
    'background-color': background,
    'background-image': image,
    'background-size': image && 'cover',
    'background-position': image && 'center',
  });
}

function drawColumn(column: EmailColumn, look: Look): string {
  const valign = column.valign ?? 'top';
  const cell = {
    class: COLUMN_CLASS,
    width: `${column.width}%`,
    valign,
    bgcolor: column.background,
    style: css({
      padding: paddingCss(column.padding ?? ZERO),
      'vertical-align': valign,
      'background-color': column.background,
    }),
  };
  const share = Math.floor((look.room * column.width) / 100);
  const inside = within({ ...look, room: share }, column.padding);
  const blocks = column.blocks.filter((block) => !block.hidden);
  return element('td', cell, blocks.map((block) => drawBlock(block, inside)).join(''));
}
