/*
 * Decides whether an imported element can become one block of the design, and reads it into a
 * draft without an id. readBlock picks a reader by tag; a reader that meets something its block
 * cannot take returns undefined, and the caller then tries the element as running text, as a
 * wrapper or as kept HTML. The other exports are the tests and text helpers that these decisions
 * rest on. Nothing here changes the elements it reads.
 */
import type {
  BoxPadding,
  ButtonBlock,
  EmailBlock,
  ImageBlock,
} from '#contracts/mail/design/email-blocks.ts';
import { BLOCK_LENGTHS, MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import { schemeOf } from '#rules/mail/design/address-rules.ts';
import {
  isAlignment,
  NO_PADDING,
  readBackground,
  readColour,
  readPadding,
  readPixels,
  splitStyle,
  styleValue,
} from './style-values.ts';
import { textLookIn } from './text-look.ts';

export const TEXT_TAGS = new Set(
  'p br a ul ol li strong b em i u s span small sub sup code strike del ins mark'.split(' '),
);
const TEXT_ATTRIBUTES = new Set('style href target dir class id align rel title'.split(' '));
/**
 * Anchored at both ends, so the whole property name must match: margin-top and background-color
 * pass, while padding and display do not, because they shape a box and not a run of text.
 */
const TEXT_STYLES =
  /^(color|background-color|font|font-(family|size|style|weight)|line-height|letter-spacing|text-(align|decoration|transform|indent|size-adjust)|direction|white-space|word-(break|wrap)|overflow-wrap|vertical-align|margin(-.+)?|padding-inline-start|-?(mso|webkit|ms)-.+)$/;
const HEADING_ATTRIBUTES = new Set('style align dir class id'.split(' '));
const RUNNING = new Set(['javascript', 'vbscript', 'data']);

const aboveAndBelow = (vertical: number): BoxPadding => ({
  ...NO_PADDING,
  top: vertical,
  bottom: vertical,
});

/** Without its id, which the caller gives out. */
type Draft<Block> = Block extends EmailBlock ? Omit<Block, 'id'> : never;
/**
 * The conditional type spreads over the union, so each kind of block keeps its own fields. A plain
 * Omit on the union would leave just the fields that they share.
 */
export type BlockDraft = Draft<EmailBlock>;

/** The one block that an element is, if it is one. */
export function readBlock(element: Element): BlockDraft | undefined {
  // The tag settles which reader is asked, and there is no second try: a heading that readHeading
  // refuses is not read as another block.
  const name = element.localName;
  if (/^h[1-6]$/.test(name)) return readHeading(element);
  if (name === 'img') return readImage(element);
  if (name === 'hr')
    return { type: 'divider', thickness: 1, width: 100, padding: aboveAndBelow(8) };
  if (element instanceof HTMLTableElement) return readColouredButton(element);
  return name === 'a' ? readLink(element) : undefined;
}

/** A run of text may hold it. */
export function isInlineSafe(element: Element): boolean {
  // The element and all its descendants must pass. One unknown tag, attribute or style, or one
  // address that runs, refuses the whole element.
  return [element, ...element.querySelectorAll('*')].every((one) => {
    if (!TEXT_TAGS.has(one.localName)) return false;
    const isKnown = [...one.attributes].every(({ name }) => TEXT_ATTRIBUTES.has(name));
    return isKnown && hasOnlyTextStyles(one) && !isRunning(one.getAttribute('href'));
  });
}

export function hasOnlyTextStyles(element: Element): boolean {
  return splitStyle(element.getAttribute('style')).every(([name]) => TEXT_STYLES.test(name));
}

export function isRunning(address: string | null): boolean {
  // Where there is no address or no scheme, the empty string is looked up, which the set does not
  // hold.
  return RUNNING.has(schemeOf(address ?? '') ?? '');
}

/** Only of an element that holds nothing but text and line breaks. */
export function plainText(element: Element): string | undefined {
  const isPlain = [...element.childNodes].every(
    (node) => node instanceof Text || (node instanceof Element && node.localName === 'br'),
  );
  if (!isPlain) return undefined;
  // There is at least one line from the start: text is joined to the last line, and a br opens the
  // next. "Buy ", br, " now" gives two lines, "Buy" and "now".
  const lines = [''];
  for (const node of element.childNodes)
    if (node instanceof Text) lines.push((lines.pop() ?? '') + node.data);
    else lines.push('');
  // No-break spaces are not in the class and so survive inside a line, though trim takes them off
  // its ends.
  return lines
    .map((line) => line.replace(/[ \t\r\n\f]+/g, ' ').trim())
    .join('\n')
    .trim();
}

/** Nothing when it is empty or longer. */
export function shortText(element: Element, most: number): string | undefined {
  const text = plainText(element);
  // Text that is too long is refused and not cut. An element with a bold part gives undefined too,
  // through plainText, so its markup is not dropped silently.
  return text && text.length <= most ? text : undefined;
}

export function mattering(nodes: Iterable<Node>): Node[] {
  // Comments and blank text drop out. Text made of no-break spaces alone counts as blank, since
  // trim removes them.
  return [...nodes].filter(
    (node) => node instanceof Element || (node instanceof Text && node.data.trim() !== ''),
  );
}

function readHeading(element: Element): BlockDraft | undefined {
  const text = shortText(element, BLOCK_LENGTHS.heading);
  const isKnown = [...element.attributes].every(({ name }) => HEADING_ATTRIBUTES.has(name));
  if (!text || !isKnown || !hasOnlyTextStyles(element)) return undefined;
  const { color, align } = textLookIn(element);
  const fontSize = readPixels(styleValue(element, 'font-size'), 96);
  // The digit of the tag: h1 and h2 keep their level, h3 to h6 all become 3.
  const digit = Number(element.localName.slice(1));
  return {
    type: 'heading',
    level: digit === 1 || digit === 2 ? digit : 3,
    text,
    padding: aboveAndBelow(8),
    ...(align && { align }),
    ...(color && { color }),
    ...(fontSize && { fontSize }),
  };
}

function readImage(element: Element): Draft<ImageBlock> | undefined {
  const src = element.getAttribute('src') ?? '';
  const isText = /^\s*data:text/i.test(src) || schemeOf(src) === 'javascript';
  if (!src || src.length > MAX_WEB_ADDRESS_LENGTH || isText) return undefined;
  // The attribute goes before the style, which is asked when the attribute gives no number. A
  // width of 0 is left out of the block.
  const width =
    readPixels(element.getAttribute('width'), 1200) ??
    readPixels(styleValue(element, 'width'), 1200);
  return {
    type: 'image',
    src,
    alt: (element.getAttribute('alt') ?? '').slice(0, BLOCK_LENGTHS.alt.image),
    align: 'center',
    padding: NO_PADDING,
    ...(width && { width }),
  };
}

function readLink(element: Element): BlockDraft | undefined {
  const href = element.getAttribute('href') ?? '';
  if (href.length > MAX_WEB_ADDRESS_LENGTH) return undefined;
  // A link around a lone picture becomes an image block. If its address is empty or would run, the
  // picture stays and the link goes.
  const [only, another] = mattering(element.childNodes);
  if (only instanceof Element && only.localName === 'img' && !another) {
    const image = readImage(only);
    return image && { ...image, ...(href && !isRunning(href) && { link: href }) };
  }
  const text = shortText(element, BLOCK_LENGTHS.button);
  // A link that does not look like a button is no block, so that it can stay within the sentence
  // around it.
  if (!text || !href || isRunning(href) || !looksLikeButton(element)) return undefined;
  const background = readBackground(element);
  const color = readColour(styleValue(element, 'color'));
  return {
    type: 'button',
    text,
    url: href,
    align: 'center',
    padding: aboveAndBelow(12),
    ...(background && { background }),
    ...(color && { color }),
  };
}

function looksLikeButton(link: Element): boolean {
  const padding = readPadding(link);
  // Padding that cannot be read still counts as padding; zero on all sides does not.
  const isPadded = padding === 'unreadable' || Object.values(padding ?? {}).some(Boolean);
  const display = styleValue(link, 'display') ?? '';
  return isPadded || Boolean(readBackground(link)) || /^(inline-)?block$/.test(display);
}

/** Elsewhere too, a button is mostly a coloured cell around its link. */
function readColouredButton(table: HTMLTableElement): BlockDraft | undefined {
  const button = readButtonTable([table]);
  // A colour is demanded here because readButtonTable also accepts tables without one, and a plain
  // table around a link may be mere layout.
  if (!button?.background) return undefined;
  const own = table.getAttribute('align')?.toLowerCase();
  const align = isAlignment(own) ? own : textLookIn(table.parentElement).align;
  return { ...button, padding: aboveAndBelow(12), ...(align && { align }) };
}

/** Content that was rendered as a button: a table with one link, which has its cell to itself. */
export function readButtonTable(nodes: Iterable<Node>): Draft<ButtonBlock> | undefined {
  const [table, another] = mattering(nodes);
  if (!(table instanceof HTMLTableElement) || another) return undefined;
  // The table must hold exactly one link, standing directly in the table's single cell with
  // nothing that matters beside it. Otherwise a second cell or a line of text would vanish in the
  // conversion.
  const [link, secondLink] = table.querySelectorAll('a');
  const cell = link?.parentElement;
  if (!link || secondLink || !cell || !/^t[dh]$/.test(cell.localName)) return undefined;
  if (mattering(cell.childNodes).length > 1 || table.querySelectorAll('td,th').length > 1)
    return undefined;
  const text = shortText(link, BLOCK_LENGTHS.button);
  const url = link.getAttribute('href') ?? '';
  if (!text || url.length > MAX_WEB_ADDRESS_LENGTH || isRunning(url)) return undefined;
  // For the background the cell goes before the link; for radius and padding the link goes first.
  const background = readBackground(cell) ?? readBackground(link);
  const color = readColour(styleValue(link, 'color'));
  const radiusOf = (one: Element) => readPixels(styleValue(one, 'border-radius'), 64);
  // A radius of 0 is a value of its own, hence the tests against undefined: on the link it wins
  // over the cell's 8 pixels and is stored.
  const radius = radiusOf(link) ?? radiusOf(cell);
  const fontSize = readPixels(styleValue(link, 'font-size'), 48);
  // Unreadable padding on the link does not fall back to the cell's; the block then gets no inner
  // padding.
  const innerPadding = readPadding(link) ?? readPadding(cell);
  return {
    type: 'button',
    text,
    url,
    ...(background && { background }),
    ...(color && { color }),
    ...(radius !== undefined && { radius }),
    ...(fontSize !== undefined && { fontSize }),
    ...(innerPadding && innerPadding !== 'unreadable' && { innerPadding }),
    ...(table.getAttribute('width') === '100%' && { fullWidth: true }),
  };
}
