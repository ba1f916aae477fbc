import { linkifyText } from '#mailbox/kit/text-rules.ts';
import { KEPT_WHOLE, readsFromRight } from '#rules/mailbox/line-direction.ts';
import { keepLegible } from './legible-colours.ts';
import { turnLines } from './turn-lines.ts';

const GAP_PX = 100;
/** Lower lines lie on each other. */
const MIN_LINE_HEIGHT = 0.75;
/** Lower boxes are a preview for the list of mails, and not for its reader. */
const MIN_BOX_PX = 10;
/** Letters that office programs set in a font of signs, which few other programs have. */
const SIGNS: Record<string, string> = {
  J: '☺',
  L: '☹',
  à: '→',
  ß: '←',
  è: '→',
  ü: '✓',
  û: '✗',
  þ: '☑',
  ý: '☒',
  '¨': '☐',
  '§': '▪',
  Ø: '➢',
  v: '❖',
  n: '■',
  q: '❑',
  l: '●',
};

/**
 * For a stranger's mail, once it is laid out: what a mail does not say is seen there only. Each step
 * reads all before it changes anything, else a long mail would be laid out anew for each of its lines.
 */
export function makeReadable(body: HTMLElement): void {
  keepOnPaper(body.ownerDocument);
  colourPaper(body);
  breakLongWords(body);
  linkAddresses(body);
  keepProportions(body);
  spellOutSigns(body);
  keepLinesApart(body);
  markWideCells(body);
  const { scrollWidth, clientWidth } = body.ownerDocument.documentElement;
  if (scrollWidth > clientWidth) body.dataset.fits = '';
  openBoxes(body);
  if (readsFromRight(body.textContent)) keepWhole(body);
  turnLines(body);
  keepLegible(body);
}

/** What a mail asks of screens only would be missing on paper, and its height differ from the measured one. */
function keepOnPaper({ styleSheets }: Document): void {
  for (const sheet of styleSheets) {
    // Nobody may read one from elsewhere, and it is not loaded either.
    for (const rule of sheet.href ? [] : sheet.cssRules) {
      if (!('media' in rule)) continue;
      const media = rule.media as MediaList;
      media.mediaText = media.mediaText.replace(/(only )?screen/g, 'all');
    }
  }
}

/** The colour of the mail's own body reaches the edges of the frame's. */
function colourPaper(body: HTMLElement): void {
  const own = body.querySelector(':scope > div:only-of-type > div:only-of-type');
  const colour = own && getComputedStyle(own).backgroundColor;
  if (colour && colour !== 'rgba(0, 0, 0, 0)') body.style.backgroundColor = colour;
}

/** What was measured for a wider place gives way to this one. Narrow cells are gaps, and stay. */
function markWideCells(body: HTMLElement): void {
  for (const cell of body.querySelectorAll<HTMLElement>('table, td, th')) {
    const width = cell.style.width || cell.getAttribute('width') || '';
    if (!width.endsWith('%') && Number.parseFloat(width) > GAP_PX) cell.dataset.wide = '';
  }
}

/** An address of a hundred letters may not hold a column open, nor a line that is drawn with signs. */
function breakLongWords(body: HTMLElement): void {
  for (const { data, parentElement } of textsIn(body)) {
    if (!/\S{30}/.test(data)) continue;
    parentElement?.style.setProperty('overflow-wrap', 'anywhere', 'important');
    if (/^\s*([_=*~-])\1+\s*$/.test(data) && parentElement?.childNodes.length === 1)
      Object.assign(parentElement.style, { display: 'block', overflow: 'hidden' });
  }
}

/** As in a plain text. Whoever types an address seldom makes a link of it. */
function linkAddresses(body: HTMLElement): void {
  for (const text of textsIn(body)) {
    const pieces = linkifyText(text.data);
    const isPlain = pieces.every(({ kind }) => kind === 'text');
    if (isPlain || text.parentElement?.closest('a, style')) continue;
    const linked = body.ownerDocument.createDocumentFragment();
    for (const piece of pieces) {
      const link = body.ownerDocument.createElement('a');
      if (piece.kind === 'link') Object.assign(link, { href: piece.href, rel: 'noopener' });
      link.append(piece.text);
      linked.append(piece.kind === 'link' ? link : piece.text);
    }
    text.replaceWith(linked);
  }
}

/** Text in a row that was made for pictures only. */
function keepLinesApart(body: HTMLElement): void {
  const owners = new Set(textsIn(body).flatMap(({ parentElement }) => parentElement ?? []));
  const squeezed = [...owners].filter((element) => {
    const { fontSize, lineHeight } = getComputedStyle(element);
    return Number.parseFloat(lineHeight) < MIN_LINE_HEIGHT * Number.parseFloat(fontSize);
  });
  for (const { style } of squeezed) style.setProperty('line-height', 'normal', 'important');
}

/** What was measured for fewer lines would cut the others off, or lay them over what follows. */
function openBoxes(body: HTMLElement): void {
  const full = [...body.querySelectorAll<HTMLElement>('*')].filter(
    ({ clientHeight, scrollHeight }) =>
      clientHeight >= MIN_BOX_PX && scrollHeight > clientHeight + MIN_BOX_PX,
  );
  for (const { style } of full)
    for (const [property, value] of [
      ['height', 'auto'],
      ['max-height', 'none'],
    ] as const)
      style.setProperty(property, value, 'important');
}

function spellOutSigns(body: HTMLElement): void {
  for (const element of body.querySelectorAll('[style*=wingdings i], [face=wingdings i]'))
    for (const text of textsIn(element))
      text.data = text.data.replace(/\S/g, (one) => SIGNS[one] ?? one);
}

function keepWhole(body: HTMLElement): void {
  for (const text of textsIn(body)) {
    const pieces = text.data.split(KEPT_WHOLE);
    if (pieces.length === 1) continue;
    // All at once, since each change to a text copies the whole of it.
    const changed = body.ownerDocument.createDocumentFragment();
    for (const [place, piece] of pieces.entries())
      if (piece) changed.append(place % 2 === 0 ? piece : wholePiece(body.ownerDocument, piece));
    text.replaceWith(changed);
  }
}

function wholePiece(frame: Document, piece: string): HTMLElement {
  const whole = frame.createElement('bdi');
  whole.dir = 'ltr';
  if (!/\p{L}/u.test(piece)) whole.style.whiteSpace = 'nowrap';
  whole.append(piece);
  return whole;
}

/**
 * A narrow place takes from a picture's height what it takes from its width, wherever the mail wrote
 * both. Gaps and bars are often one pixel drawn out, which its own proportions would make a square.
 */
function keepProportions(body: HTMLElement): void {
  for (const picture of body.querySelectorAll('img')) {
    if (picture.style.height === 'auto') continue;
    const [width, height] = [writtenSize(picture, 'width'), writtenSize(picture, 'height')];
    if (!width || !height || width.unit !== height.unit) continue;
    picture.style.aspectRatio = `${width.value} / ${height.value}`;
    picture.style.setProperty('height', 'auto', 'important');
  }
}

/** A share of the place, as "100%", says nothing of the picture's shape. */
function writtenSize(picture: HTMLImageElement, side: 'width' | 'height') {
  const measured = /^([\d.]+)([a-z]*)$/i;
  const written =
    measured.exec(picture.style[side]) ?? measured.exec(picture.getAttribute(side) ?? '');
  return written && { value: Number(written[1]), unit: written[2]?.replace('px', '') };
}

function textsIn(element: Element): Text[] {
  const walker = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  const texts: Text[] = [];
  while (walker.nextNode()) texts.push(walker.currentNode as Text);
  return texts;
}
