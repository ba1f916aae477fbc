/*
 * Turns the content of one mail block into markup, without the frame around it. drawBlock in
 * block-root.ts calls drawContent with a look whose room is already reduced by the block's
 * padding, border and margin, and puts the result into its cell. The block's type selects the
 * drawing function. Plain text is escaped, HTML from a block goes through cleanFragment, and
 * addresses set in a block pass the checks of addresses.ts. Styles are written inline, with the
 * mail's settings filling in what a block leaves open.
 */
import type { BlockOf, BlockType, EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import { textStyles } from '#contracts/mail/design/render-marks.ts';
import {
  HEADING_SIZES,
  LINE_COLOUR,
  LOGO_WIDTH,
  NETWORK_NAMES,
  QUIET_COLOUR,
  SMALL_PRINT,
} from '#rules/mail/design/block-looks.ts';
import { cleanFragment } from '#service/areas/mail/design/cleaning/clean-html.ts';
import { isSafeLink, isSafePicture } from './addresses.ts';
import { type Look, paddingCss, tablePlace } from './look.ts';
import { css, cssText, element, escapeMarkup, openTag, row, table } from './markup.ts';

/**
 * Ties each block type to a function for exactly that type, so a new type does not compile until
 * it can be drawn.
 */
type Draw = { [Type in BlockType]: (block: BlockOf<Type>, look: Look) => string };

const DRAW: Draw = {
  heading(block, { settings }) {
    // A font size of 0 counts as unset and falls back to the size of the level, while a line
    // height is replaced only when it is absent.
    const style = css({
      margin: 0,
      'font-family': cssText(settings.fontFamily),
      'font-size': `${block.fontSize || HEADING_SIZES[block.level]}px`,
      'line-height': block.lineHeight ?? 1.3,
      'font-weight': block.fontWeight ?? 'bold',
      color: block.color ?? settings.headingColor,
    });
    // Escaping comes first, or the line breaks added here would be escaped as well.
    const text = escapeMarkup(block.text).replace(/\r?\n/g, '<br>');
    return element(`h${block.level}`, { style }, text);
  },

  text: (block, look) => richText(block.html, letters(block, look)),

  image(block, look) {
    // None was chosen yet: readers would see a broken one.
    if (!block.src) return '';
    const { width, crop } = block;
    // In a room of 520, a width of 84 gives 84, a width of 800 gives 520, and no width gives 520.
    // The style lets the picture shrink with its column but not grow past the chosen width.
    const picture = {
      ...pictureOf(block.src, block.alt, look),
      // In pixels: old programs take a share of the picture's own size, not of the column.
      width: Math.min(width || look.room, look.room),
      style: css({
        display: 'inline-block',
        width: '100%',
        'max-width': width ? `${width}px` : '100%',
        height: crop ? `${crop.height}px` : 'auto',
        'object-fit': crop && 'cover',
        'object-position': crop && `center ${crop.focus}`,
        'border-radius': block.radius && `${block.radius}px`,
        ...pictureLetters(look),
      }),
    };
    return linked(block.link, openTag('img', picture));
  },

  button(block, look) {
    const defaults = look.settings.button;
    const background = block.background ?? defaults.background;
    const padding = paddingCss(block.innerPadding ?? defaults.padding);
    // A radius of 0 is kept and gives square corners.
    const radius = `${block.radius ?? defaults.radius}px`;
    const link = {
      href: safeLink(block.url),
      style: css({
        display: block.fullWidth ? 'block' : 'inline-block',
        padding,
        'font-family': cssText(look.settings.fontFamily),
        'font-size': `${block.fontSize || defaults.fontSize}px`,
        'line-height': 1.2,
        'font-weight': 'bold',
        color: block.color ?? defaults.color,
        'text-align': 'center',
        'text-decoration': 'none',
        'border-radius': radius,
      }),
    };
    // The cell repeats the link's background and corners, and hands Word the same padding that the
    // link has for other programs.
    const cell = {
      bgcolor: background,
      // Word draws the padding of cells only.
      style: css({
        'background-color': background,
        'border-radius': radius,
        'text-align': 'center',
        'mso-padding-alt': padding,
      }),
    };
    const content = element('td', cell, element('a', link, escapeMarkup(block.text)));
    // A button of full width has no side to stand on, so its alignment is not used.
    if (block.fullWidth) return table({ width: '100%' }, row(content));
    return table(tablePlace(block.align ?? look.startSide, look.startSide), row(content));
  },

  divider(block) {
    const line = `${block.thickness ?? 1}px solid ${block.color ?? LINE_COLOUR}`;
    const style = css({ 'border-top': line, 'font-size': '1px', 'line-height': '1px' });
    // The space keeps the cell from being empty, and the letters of 1 pixel keep it from growing
    // taller than the line needs.
    return table({ width: `${block.width ?? 100}%` }, row(element('td', { style }, '&nbsp;')));
  },

  // The height comes from drawBlock, which sets it on the element around this.
  spacer: () => '&nbsp;',

  social(block, look) {
    const color = block.color ?? look.settings.linkColor;
    const style = css({
      display: 'inline-block',
      margin: '4px',
      padding: '6px 12px',
      border: `1px solid ${color}`,
      'border-radius': '999px',
      'font-family': cssText(look.settings.fontFamily),
      'font-size': '13px',
      'line-height': 1.4,
      color,
      'text-decoration': 'none',
    });
    // An empty label falls back to the name of the network.
    return block.links
      .map(({ network, url, label }) =>
        element('a', { href: safeLink(url), style }, escapeMarkup(label || NETWORK_NAMES[network])),
      )
      .join(' ');
  },

  logo(block, look) {
    const style = css({
      'font-family': cssText(look.settings.fontFamily),
      'font-size': '20px',
      'line-height': 1.3,
      'font-weight': 'bold',
      color: look.settings.headingColor,
    });
    const width = block.width || LOGO_WIDTH;
    const picture = {
      ...pictureOf(block.src ?? '', block.alt, look),
      width: Math.min(width, look.room),
      style: css({
        display: 'inline-block',
        width: '100%',
        'max-width': `${width}px`,
        height: 'auto',
        ...pictureLetters(look),
      }),
    };
    // Without a source the alt text becomes the logo, in the heading's colour. With one the img
    // stays, even if pictureOf withholds the address, and its alt text can show instead.
    const content = block.src
      ? openTag('img', picture)
      : element('span', { dir: 'auto', style }, escapeMarkup(block.alt));
    return linked(block.link, content);
  },

  menu(block, look) {
    const style = css({
      display: 'inline-block',
      margin: '0 10px',
      'font-family': cssText(look.settings.fontFamily),
      'font-size': `${block.fontSize || 14}px`,
      'line-height': 1.4,
      color: block.color ?? look.settings.linkColor,
      'text-decoration': 'none',
    });
    return block.items
      .map(({ label, url }) => element('a', { href: safeLink(url), style }, escapeMarkup(label)))
      .join(' ');
  },

  // Gets no letter styles here; drawBlock puts the mail's own on the cell around it.
  html: (block) => cleanFragment(block.html),

  footer(block, look) {
    const style = smallLetters(block, look);
    // The address stays a tag to be filled later, while the footer text is already known. An empty
    // footer text is dropped below, so it leaves no blank paragraph.
    const lines = block.showAddress ? ['{{ company_address }}', look.company.footerText] : [];
    const address = lines.filter(Boolean).map((line) => `<p dir="auto">${escapeMarkup(line)}</p>`);
    // The block's own HTML is joined unescaped because richText cleans the whole string.
    return richText(`${address.join('')}${block.html}`, style);
  },

  unsubscribe(block, look) {
    const style = smallLetters(block, look);
    // Inherits the small print's colour, since programs give links one of their own.
    const link = { style: css({ color: 'inherit', 'text-decoration': 'underline' }) };
    const links = [
      element('a', { href: '{{ unsubscribe_url }}', ...link }, escapeMarkup(block.text)),
    ];
    const { preferenceText } = block;
    // Without this text the mail offers the unsubscribe link alone, with no separator.
    if (preferenceText)
      links.push(
        element('a', { href: '{{ preference_url }}', ...link }, escapeMarkup(preferenceText)),
      );
    return element('div', { style }, links.join(' · '));
  },
};

export function drawContent(block: EmailBlock, look: Look): string {
  // The compiler cannot see that the function found under a block's type takes that very block,
  // hence the cast. Draw guarantees the match.
  return (DRAW[block.type] as (block: EmailBlock, look: Look) => string)(block, look);
}

interface Letters {
  fontSize?: number | undefined;
  lineHeight?: number | undefined;
  color?: string | undefined;
}

/** The mail's own, unless the block says otherwise. */
export function letters({ fontSize, lineHeight, color }: Letters, { settings }: Look): string {
  return css({
    'font-family': cssText(settings.fontFamily),
    'font-size': `${fontSize || settings.fontSize}px`,
    'line-height': lineHeight ?? settings.lineHeight,
    color: color ?? settings.textColor,
  });
}

function smallLetters({ fontSize, color }: Letters, look: Look): string {
  // A size of 0 or none adds no key, so the small print's size stays; spreading an undefined size
  // would overwrite it. A line height on the block itself is not passed on.
  return letters(
    { ...SMALL_PRINT, ...(fontSize && { fontSize }), color: color ?? QUIET_COLOUR },
    look,
  );
}

/** Programs reset the letters of paragraphs, so each carries them itself. */
function richText(html: string, style: string): string {
  return element('div', { style }, cleanFragment(html, textStyles(style)));
}

function pictureOf(src: string, alt: string, { withoutImages }: Look) {
  // Without a source the alt text is kept, so readers still learn what the picture shows.
  const isShown = !withoutImages && isSafePicture(src);
  return { src: isShown ? src : undefined, alt };
}

/** Of the text that stands in for a picture while none is loaded. */
function pictureLetters({ settings }: Look) {
  return {
    border: 0,
    'vertical-align': 'top',
    'font-family': cssText(settings.fontFamily),
    'font-size': '14px',
    'line-height': 1.5,
    color: settings.textColor,
  };
}

function linked(link: string | undefined, content: string): string {
  // Content without a link stays bare, with no empty anchor around it.
  if (!link) return content;
  return element('a', { href: safeLink(link), style: 'text-decoration:none;' }, content);
}

function safeLink(address: string): string {
  // A refused scheme keeps the link's look but leads nowhere: ftp is not in the list, so such an
  // address becomes a bare hash.
  return isSafeLink(address) ? address : '#';
}
