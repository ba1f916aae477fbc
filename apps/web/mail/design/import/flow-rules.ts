/*
 * Walks imported nodes in order and turns them into blocks. An element is tried as a single block,
 * then as running text, then as a wrapper whose children are walked the same way; what fits none
 * of these is kept as HTML. Flow collects neighbouring nodes in two queues, one for text and one
 * for HTML, and writes a queue out as a block when the other kind, a finished block or the end
 * arrives. The caller must therefore finish with end, or the last queue is missing.
 */
import type { EmailBlock, HtmlBlock } from '#contracts/mail/design/email-blocks.ts';
import { BLOCK_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { isInlineSafe, mattering, readBlock } from './element-rules.ts';
import { removeComments, settledHtml } from './html-signature.ts';
import type { ImportContext } from './import-context.ts';
import { splitStyle } from './style-values.ts';
import { keepingTextLook, textLookIn } from './text-look.ts';

/**
 * Counting starts at 0, so fourteen nested wrappers are opened; a fifteenth is kept whole as HTML
 * if it is neither a block nor running text.
 */
const DEEPEST = 14;
const LAYOUT_TAGS = new Set('table thead tbody tfoot tr td th div center'.split(' '));
const VISIBLE = /^(background|border|outline|box-shadow|opacity|position|float|transform|filter)/;

/** Turns HTML from anywhere into blocks. What is not understood stays as HTML: nothing is lost. */
export function flowBlocks(nodes: Iterable<Node>, context: ImportContext, depth = 0): EmailBlock[] {
  const flow = new Flow(context);
  for (const node of nodes) {
    if (node instanceof Text) flow.addText(node);
    else if (node instanceof Comment) flow.addHtml(node);
    else if (node instanceof Element) addElement(node, flow, context, depth);
  }
  return flow.end();
}

function addElement(element: Element, flow: Flow, context: ImportContext, depth: number): void {
  // A line break matters within text only. Elsewhere it would begin a text block of its own.
  if (element.localName === 'br' && !flow.isInText) return;
  // Blocks are tried before running text, because a link with a background colour passes both
  // tests and would otherwise lose its form as a button.
  const block = readBlock(element);
  if (block) flow.addBlocks([context.added({ ...block, id: context.takeId('b') } as EmailBlock)]);
  else if (isInlineSafe(element)) flow.addInline(element);
  else if (depth < DEEPEST && isTransparent(element)) {
    // What came before is written first, so that the counts and ids follow the reading order.
    flow.flush();
    flow.addBlocks(flowBlocks(element.childNodes, context, depth + 1));
  } else flow.addHtml(element);
}

/** Gathers what belongs together: text and inline elements, or HTML that stays as it is. */
class Flow {
  readonly #context: ImportContext;
  readonly #blocks: EmailBlock[] = [];
  #inline: Node[] = [];
  #html: Node[] = [];

  constructor(context: ImportContext) {
    this.#context = context;
  }

  get isInText(): boolean {
    return this.#inline.length > 0;
  }

  addText(text: Text): void {
    // Blank text never starts a queue but is kept inside one, or the words of two neighbouring
    // inline elements would run together.
    if (text.data.trim() !== '') this.addInline(text);
    else if (this.isInText) this.#inline.push(text);
    else if (this.#html.length > 0) this.#html.push(text);
  }

  addInline(node: Node): void {
    // Writing out the other queue first keeps the blocks in reading order and means that at most
    // one queue is filled.
    this.#flushHtml();
    this.#inline.push(node);
  }

  addHtml(node: Node): void {
    this.#flushInline();
    this.#html.push(node);
  }

  addBlocks(blocks: readonly EmailBlock[]): void {
    this.flush();
    this.#blocks.push(...blocks);
  }

  end(): EmailBlock[] {
    this.flush();
    return this.#blocks;
  }

  flush(): void {
    // Text goes first, because a run that is too long for a text block moves to the HTML queue and
    // must be written by the second step.
    this.#flushInline();
    this.#flushHtml();
  }

  #flushInline(): void {
    const run = this.#inline;
    this.#inline = [];
    if (mattering(run).length === 0) return;
    const html = paragraphsOf(run);
    if (html.length > BLOCK_LENGTHS.text) this.#html.push(...run);
    else if (html) {
      // The children of one wrapper share a parent, so the first node's surroundings speak for the
      // whole run.
      const look = textLookIn(run[0]?.parentElement ?? null);
      const id = this.#context.takeId('b');
      this.#blocks.push(this.#context.added({ id, type: 'text', html, ...look }));
    }
  }

  #flushHtml(): void {
    const nodes = this.#html;
    this.#html = [];
    // Blank content is dropped, but a comment alone serializes to something and is kept.
    if (serialize(nodes).trim()) this.#blocks.push(keptAsHtml(nodes, this.#context));
  }
}

/** Looks as it did: parts of a table stay in one, and text takes its colour along. */
export function keptAsHtml(nodes: readonly Node[], context: ImportContext): HtmlBlock {
  const html = serialize(nodes).trim();
  // Undefined when there are just comments; they are then neither wrapped nor given a parent's
  // look.
  const [first] = mattering(nodes);
  const name = first instanceof Element ? first.localName : '';
  // A parser drops table parts that stand outside a table. A lone td is therefore put in a row and
  // then a table, a lone tr in a table alone.
  const rows = /^t[dh]$/.test(name) ? `<tr>${html}</tr>` : html;
  const whole = /^(t[dhr]|tbody|thead|tfoot)$/.test(name)
    ? `<table role="presentation" width="100%"><tbody>${rows}</tbody></table>`
    : html;
  const from = first?.parentElement ?? null;
  return context.added(context.htmlBlock(keepingTextLook(whole, from, context.defaultAlign)));
}

export function serialize(nodes: readonly Node[]): string {
  const holder = document.implementation.createHTMLDocument('').createElement('div');
  // Clones are appended, since append would move the nodes themselves out of the tree that
  // flowBlocks is still walking, and keptAsHtml reads their parent afterwards.
  holder.append(...nodes.map((node) => node.cloneNode(true)));
  return holder.innerHTML;
}

/** Text that stands in no paragraph or list gets one. */
function paragraphsOf(run: readonly Node[]): string {
  const holder = document.implementation.createHTMLDocument('').createElement('div');
  // The paragraph that takes loose nodes. "a", a list, "b" gives a paragraph, the list and a
  // second paragraph, for the list closes the first; blank text opens none.
  let open: Element | undefined;
  for (const node of run) {
    const copy = node.cloneNode(true);
    if (copy instanceof Element && /^(p|ul|ol)$/.test(copy.localName)) {
      open = undefined;
      holder.append(copy);
    } else if (open || mattering([copy]).length > 0) {
      open ??= holder.appendChild(holder.ownerDocument.createElement('p'));
      open.append(copy);
    }
  }
  removeComments(holder);
  // isInlineSafe lets these attributes through, but the stored text does not carry them.
  for (const element of holder.querySelectorAll('*'))
    for (const name of ['class', 'id', 'rel']) element.removeAttribute(name);
  return settledHtml(holder);
}

/** A wrapper that only lays out what it holds, in one column. */
function isTransparent(element: Element): boolean {
  if (!LAYOUT_TAGS.has(element.localName)) return false;
  if (element.hasAttribute('bgcolor') || element.hasAttribute('background')) return false;
  const isVisible = splitStyle(element.getAttribute('style')).some(([name, value]) => {
    if (name === 'display') return !/^(block|table|table-cell|table-row)$/.test(value);
    // The pattern matches by beginning, so "border" would also catch these two, which draw
    // nothing.
    if (name === 'border-collapse' || name === 'border-spacing') return false;
    // "border:0" and "position:relative" leave a wrapper transparent; "border:1px solid" does not,
    // as opening it would lose the line.
    return VISIBLE.test(name) && !/^(0(px)?|none|transparent|relative|static)$/.test(value);
  });
  // A row with two cells means columns, which a single flow of blocks cannot show. An element
  // without rows, such as a div, passes.
  return !isVisible && rowsOf(element).every((row) => row.cells.length <= 1);
}

function rowsOf(element: Element): HTMLTableRowElement[] {
  if (element instanceof HTMLTableRowElement) return [element];
  // The rows property leaves out the rows of nested tables; those are judged when the walk reaches
  // them.
  if (element instanceof HTMLTableElement || element instanceof HTMLTableSectionElement)
    return [...element.rows];
  return [];
}
