import {
  type Direction,
  directionMark,
  lineDirection,
  textDirection,
} from '#rules/mailbox/line-direction.ts';

interface Line {
  block: HTMLElement;
  /** Where it begins. */
  node: Text;
  offset: number;
  text: string;
}

/** Turns each line, list and quote of a mail as it reads, whatever the mail says around it. */
export function turnLines(body: HTMLElement): void {
  for (const group of body.querySelectorAll<HTMLElement>('table, ul, ol, blockquote')) {
    const { textContent } = group;
    const around = directionOf(group);
    const own = textDirection(textContent, around);
    // The columns of a bilingual table stay as they came.
    const isSure = group.tagName !== 'TABLE' || lineDirection(textContent, around) === own;
    if (isSure && own !== around) group.style.direction = own;
  }
  const lines = withDirections(linesIn(body));
  const turned = new Set(
    lines.filter(({ block, own }) => own !== directionOf(block)).map(({ block }) => block),
  );
  // Cells and list items stay in line with their neighbours.
  const aligned = [...turned]
    .filter((one) => one.matches('li, td, th') && getComputedStyle(one).textAlign === 'start')
    .map((one) => [one.style, directionOf(one) === 'rtl' ? 'right' : 'left'] as const);
  for (const [style, side] of aligned) style.textAlign = side;
  for (const { style } of turned) style.unicodeBidi = 'plaintext';
  writeMarks(lines.filter(({ block }) => turned.has(block)));
}

/** All marks of a text at once, since each change copies the whole of it. */
function writeMarks(lines: (Line & { own: Direction })[]): void {
  const changed = new Map<Text, { start: string; from: number }>();
  for (const { node, offset, text, own } of lines) {
    const { start, from } = changed.get(node) ?? { start: '', from: 0 };
    const next = start + node.data.slice(from, offset) + directionMark(text, own);
    changed.set(node, { start: next, from: offset });
  }
  for (const [node, { start, from }] of changed) node.data = start + node.data.slice(from);
}

/** A doubtful line goes with the one before it, unless that stands in another cell or quote. */
function withDirections(lines: Line[]) {
  let last: { place: Element | null; own: Direction } | undefined;
  return lines.map((line) => {
    const place = line.block.closest('td, th, blockquote');
    const around = last?.place === place ? last.own : directionOf(line.block);
    last = { place, own: lineDirection(line.text, around) };
    return { ...line, own: last.own };
  });
}

function directionOf(element: Element): Direction {
  return getComputedStyle(element).direction === 'rtl' ? 'rtl' : 'ltr';
}

function linesIn(body: HTMLElement): Line[] {
  const lines: Line[] = [];
  let line: Line | undefined;

  function read(node: Text, parent: HTMLElement, block: HTMLElement) {
    const keepsBreaks = getComputedStyle(parent).whiteSpace.startsWith('pre');
    let offset = 0;
    for (const text of keepsBreaks ? node.data.split('\n') : [node.data]) {
      if (offset > 0) line = undefined;
      if (line) line.text += text;
      else if (/[\p{L}\p{N}]/u.test(text)) {
        line = { block, node, offset, text };
        lines.push(line);
      }
      offset += text.length + 1;
    }
  }

  function walk(parent: HTMLElement, block: HTMLElement) {
    for (const node of parent.childNodes) {
      if (isText(node)) read(node, parent, block);
      if (!isElement(node)) continue;
      const { display } = getComputedStyle(node);
      if (display === 'none') continue;
      const isInline = display === 'inline' || display === 'contents';
      if (!isInline || node.tagName === 'BR') line = undefined;
      walk(node, isInline ? block : node);
      if (!isInline) line = undefined;
    }
  }

  walk(body, body);
  return lines;
}

// A frame's nodes are of its own classes.
const isText = (node: Node): node is Text => node.nodeType === Node.TEXT_NODE;
const isElement = (node: Node): node is HTMLElement => node.nodeType === Node.ELEMENT_NODE;
