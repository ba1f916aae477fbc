import { INLINE_TAGS } from './inline-tags.ts';
import { canonicalStyle } from './style-values.ts';

interface SignatureOptions {
  /** Edits a copy before it is compared. */
  mask?: (copy: HTMLElement) => void;
  comments?: boolean;
  dir?: boolean;
}

/**
 * A text by which two pieces of HTML are compared. Indenting one of them does not change it, nor
 * does the way in which styles are written.
 */
export function htmlSignature(nodes: Iterable<Node>, options: SignatureOptions = {}): string {
  const { mask, comments = true, dir = true } = options;
  const [first, ...others] = nodes;
  if (!first) return '';
  const copy = (first.ownerDocument ?? document).createElement('div');
  copy.append(...[first, ...others].map((node) => node.cloneNode(true)));
  mask?.(copy);
  if (!comments) removeComments(copy);
  for (const element of copy.querySelectorAll('*')) {
    const style = canonicalStyle(element.getAttribute('style'));
    if (style) element.setAttribute('style', style);
    else element.removeAttribute('style');
    if (!dir) element.removeAttribute('dir');
  }
  return settledHtml(copy);
}

/** The inner HTML without the white space that only lays out the source. */
export function settledHtml(parent: Element): string {
  const copy = parent.cloneNode(true) as Element;
  copy.normalize();
  for (const text of nodesIn<Text>(copy, NodeFilter.SHOW_TEXT)) {
    let data = text.data.replace(/[ \t\r\n\f]+/g, ' ');
    if (!showsBlank(text.previousSibling, text, copy)) data = data.replace(/^ /, '');
    if (!showsBlank(text.nextSibling, text, copy)) data = data.replace(/ $/, '');
    text.data = data;
  }
  return copy.innerHTML;
}

/** Beside other tags a blank only lays out the source. Without a neighbour, the parent's tag counts. */
function showsBlank(neighbour: Node | null, text: Text, root: Element): boolean {
  const beside = neighbour ?? (text.parentNode === root ? null : text.parentNode);
  return beside instanceof Element && INLINE_TAGS.has(beside.localName);
}

export function removeComments(parent: Element): void {
  for (const comment of nodesIn<Comment>(parent, NodeFilter.SHOW_COMMENT)) comment.remove();
}

function nodesIn<Kind extends Node>(parent: Element, show: number): Kind[] {
  const walker = parent.ownerDocument.createTreeWalker(parent, show);
  const nodes: Kind[] = [];
  while (walker.nextNode()) nodes.push(walker.currentNode as Kind);
  return nodes;
}
