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

/** For a stranger's mail, once it is laid out: what a mail does not say is seen there only. */
export function makeReadable(body: HTMLElement): void {
  colourPaper(body);
  breakLongWords(body);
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

/** Text in a row that was made for pictures only. */
function keepLinesApart(body: HTMLElement): void {
  for (const { parentElement } of textsIn(body)) {
    if (!parentElement) continue;
    const { fontSize, lineHeight } = getComputedStyle(parentElement);
    if (Number.parseFloat(lineHeight) < MIN_LINE_HEIGHT * Number.parseFloat(fontSize))
      parentElement.style.setProperty('line-height', 'normal', 'important');
  }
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
    // From the end, since splitting shortens the text.
    for (const { index, 0: piece } of [...text.data.matchAll(KEPT_WHOLE)].reverse()) {
      const cut = text.splitText(index);
      cut.splitText(piece.length);
      const whole = body.ownerDocument.createElement('bdi');
      whole.dir = 'ltr';
      if (!/\p{L}/u.test(piece)) whole.style.whiteSpace = 'nowrap';
      cut.replaceWith(whole);
      whole.append(cut);
    }
  }
}

/** Gaps and bars are often one pixel drawn out, which its own proportions would make a square. */
function keepProportions(body: HTMLElement): void {
  const sized = 'img[width][height]:not([style*=height])';
  for (const picture of body.querySelectorAll<HTMLImageElement>(sized)) {
    const [width, height] = ['width', 'height'].map((side) => Number(picture.getAttribute(side)));
    if (width && height) picture.style.aspectRatio = `${width} / ${height}`;
  }
}

function textsIn(element: Element): Text[] {
  const walker = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  const texts: Text[] = [];
  while (walker.nextNode()) texts.push(walker.currentNode as Text);
  return texts;
}
