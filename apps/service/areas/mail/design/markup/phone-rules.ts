/*
 * Writes the one media query that adapts a drawn mail to phones. General rules for the container
 * and the columns come first, then those of each section followed by its blocks, as far as they
 * have `mobile` settings. The selectors must match the classes that drawing gives the elements, so
 * the two change together. Everything passes through `rule`, where settings that aren't there fall
 * away.
 */
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument, EmailSection } from '#contracts/mail/design/email-document.ts';
import { COLUMN_CLASS, CONTAINER_CLASS, MARK_PREFIX } from '#contracts/mail/design/render-marks.ts';
import { hiddenOnPhones } from './block-root.ts';
import { paddingCss } from './look.ts';
import { css } from './markup.ts';
import { innerClass } from './section-row.ts';

/**
 * Moves a table inside its cell: the side with `auto` takes the free space, so "0 auto 0 0" holds
 * it at the left.
 */
const MARGINS = { left: '0 auto 0 0', center: '0 auto', right: '0 0 0 auto' };

/** For screens narrower than the mail. Only `!important` prevails over inline styles. */
export function phoneRules({ settings, sections }: EmailDocument): string {
  const rules = [
    rule(`.${CONTAINER_CLASS},.vk-width`, { width: '100%', 'min-width': 0 }),
    rule(`.${COLUMN_CLASS}`, { display: 'block', width: '100%', 'box-sizing': 'border-box' }),
    ...sections.flatMap((section) => [
      ...sectionRules(section),
      ...section.columns.flatMap(({ blocks }) => blocks.flatMap(blockRules)),
    ]),
  ];
  return `@media only screen and (max-width:${settings.contentWidth}px){${rules.join('')}}`;
}

function sectionRules({ id, mobile }: EmailSection): string[] {
  if (!mobile) return [];
  const { hidden, padding, background } = mobile;
  // The padding and colour belong to the inner cell, which gets its class only if the section has
  // `mobile`, the same condition as above.
  return [
    rule(`.${MARK_PREFIX}${id}`, { display: hidden && 'none' }),
    rule(`.${innerClass(id)}`, {
      padding: padding && paddingCss(padding),
      'background-color': background,
    }),
  ];
}

function blockRules(block: EmailBlock): string[] {
  const { id, type, mobile } = block;
  if (!mobile) return [];
  const mark = `.${MARK_PREFIX}${id}`;
  const { hidden, align, fontSize, padding, width, height } = mobile;
  if (type === 'spacer') {
    // The line height goes along with the height, since a taller line would keep the spacer from
    // shrinking. A height of 24 sets both to 24px, and 0 counts as not set.
    const tall = height ? `${height}px` : undefined;
    return [rule(mark, { display: hidden && 'none', height: tall, 'line-height': tall })];
  }
  const hasHeight = type === 'image' && block.crop && height;
  const hasWidth = (type === 'image' || type === 'logo') && width;
  // The size is set on the text elements themselves. Set on the block alone it would only be
  // inherited, and an element with a size of its own would keep that.
  const letters = ['h1', 'h2', 'h3', 'div', 'p', 'li', 'a'].map((name) => `${mark} ${name}`);
  return [
    rule(`.${hiddenOnPhones(id)}`, { display: hidden && 'none' }),
    rule(mark, {
      'text-align': 'align' in block || align ? align : undefined,
      padding: padding && paddingCss(padding),
    }),
    rule(`${mark} table`, { margin: type === 'button' && align ? MARGINS[align] : undefined }),
    rule(letters.join(), { 'font-size': fontSize ? `${fontSize}px` : undefined }),
    rule(`${mark} img`, {
      'max-width': hasWidth ? `${width}px` : undefined,
      height: hasHeight ? `${height}px` : undefined,
    }),
  ];
}

function rule(selector: string, declarations: Record<string, string | number | false | undefined>) {
  // Only `undefined` and `false` drop out, so `hidden && 'none'` writes nothing for a block that
  // isn't hidden, while a `min-width` of 0 becomes "min-width:0!important;". A rule left with no
  // declarations becomes an empty string.
  const important = Object.entries(declarations).flatMap(([name, value]) =>
    value === undefined || value === false ? [] : [[name, `${value}!important`]],
  );
  return important.length === 0 ? '' : `${selector}{${css(Object.fromEntries(important))}}`;
}
