import { keepLegible } from './legible-colours.ts';
import { turnLines } from './turn-lines.ts';

/** For a stranger's mail, once it is laid out: what a mail does not say is seen there only. */
export function makeReadable(body: HTMLElement): void {
  breakLongWords(body);
  turnLines(body);
  keepLegible(body);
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
