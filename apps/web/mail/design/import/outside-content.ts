/*
 * Gives a signature of the page without the parts that the design can hold, so that two pages can
 * be compared for edits elsewhere. It works on a copy and strips that step by step.
 */
import { POWERED_BY_CLASS } from '#contracts/mail/design/render-marks.ts';
import { htmlSignature } from './html-signature.ts';
import { dropStyles, styleValue } from './style-values.ts';

const CONTAINER_STYLES = ['background', 'background-color', 'max-width'];
const PAGE_STYLES = ['background', 'background-color'];

/** All that a design cannot hold. Two pages with the same text differ only in what it can. */
export function outsideSignature(page: Document, container: Element): string {
  const copy = page.cloneNode(true) as Document;
  const all = [...page.querySelectorAll('*')];
  // A clone keeps the order of elements, so the container's copy stands at the same index. For a
  // container from another page the index is −1 and nothing is found.
  const table = copy.querySelectorAll('*')[all.indexOf(container)];
  if (table) {
    for (const node of [...(table.parentNode?.childNodes ?? [])]) {
      const isOurs = node instanceof Element && node.classList.contains(POWERED_BY_CLASS);
      if (node !== table && !(node instanceof Comment) && !isOurs) node.remove();
    }
    table.replaceChildren();
    for (const name of ['bgcolor', 'width']) table.removeAttribute(name);
    dropStyles(table, CONTAINER_STYLES);
  }
  copy.querySelector('title')?.replaceChildren();
  for (const element of copy.querySelectorAll('body > div'))
    if (styleValue(element, 'display') === 'none') element.remove();
  for (const element of copy.querySelectorAll('body, body > table:first-of-type')) {
    element.removeAttribute('bgcolor');
    dropStyles(element, PAGE_STYLES);
  }
  // Widths in media queries follow the container: "max-width:600px)" becomes "max-width:…)". A
  // plain declaration has no closing parenthesis and stays.
  for (const style of copy.querySelectorAll('style'))
    style.textContent = (style.textContent ?? '').replace(/(max-width:\s*)\d+px\)/g, '$1…)');
  copy.documentElement.removeAttribute('lang');
  return htmlSignature([copy.documentElement], { comments: false, dir: false });
}
