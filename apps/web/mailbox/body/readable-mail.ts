import { keepLegible } from './legible-colours.ts';
import { turnLines } from './turn-lines.ts';

const GAP_PX = 100;

/** For a stranger's mail, once it is laid out: what a mail does not say is seen there only. */
export function makeReadable(body: HTMLElement): void {
  breakLongWords(body);
  markWideCells(body);
  turnLines(body);
  keepLegible(body);
}

/** For phones, where what was measured for a desk gives way; narrow ones are gaps, and stay. */
function markWideCells(body: HTMLElement): void {
  for (const cell of body.querySelectorAll<HTMLElement>('table, td, th')) {
    const width = cell.style.width || cell.getAttribute('width') || '';
    if (!width.endsWith('%') && Number.parseFloat(width) > GAP_PX) cell.dataset.wide = '';
  }
}

/** An address of a hundred letters may not hold a column open. */
function breakLongWords(body: HTMLElement): void {
  const texts = body.ownerDocument.createTreeWalker(body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const { nodeValue, parentElement } = texts.currentNode;
    if (/\S{30}/.test(nodeValue ?? ''))
      parentElement?.style.setProperty('overflow-wrap', 'anywhere', 'important');
  }
}
