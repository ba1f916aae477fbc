import type { EmailSection } from '#contracts/mail/email-document.ts';
import { mattering } from './element-rules.ts';
import { flowBlocks, serialize } from './flow-rules.ts';
import { type ImportContext, paddingField } from './import-context.ts';
import {
  normalizeWidths,
  readBackground,
  readCellWidth,
  readPadding,
  readPixels,
  styleValue,
} from './style-values.ts';

const MOST_COLUMNS = 4;
const MOST_WRAPPERS = 20;
const WRAPPERS = new Set('table tbody tr td th div center'.split(' '));

/** Sections for HTML from anywhere. */
export function sectionsOf(nodes: readonly Node[], context: ImportContext): EmailSection[] {
  const sections: EmailSection[] = [];
  let pending: Node[] = [];
  const flush = () => {
    const blocks = flowBlocks(pending, context);
    pending = [];
    if (blocks.length > 0) sections.push(context.section([{ blocks }]));
  };
  const addRow = (row: HTMLTableRowElement) => {
    flush();
    sections.push(...sectionsOfRow(row, context));
  };
  for (const node of nodes) {
    const hasColumns =
      node instanceof HTMLTableElement && [...node.rows].some((row) => row.cells.length > 1);
    if (node instanceof HTMLTableRowElement) addRow(node);
    else if (hasColumns) for (const row of node.rows) addRow(row);
    else pending.push(node);
  }
  flush();
  return sections;
}

/** A row that carries no mark of ours. */
export function sectionsOfRow(row: HTMLTableRowElement, context: ImportContext): EmailSection[] {
  const cells = [...row.cells];
  if (cells.length > MOST_COLUMNS) {
    const html = `<table role="presentation" width="100%"><tbody>${serialize([row])}</tbody></table>`;
    return [context.section([{ blocks: [context.added(context.htmlBlock(html))] }])];
  }
  const looks = cells.map((cell) => {
    const background = readBackground(cell);
    return { ...paddingField(readPadding(cell)), ...(background && { background }) };
  });
  const columns = cells.map((cell) => ({ blocks: flowBlocks(cell.childNodes, context) }));
  const [only, another] = columns;
  if (!only) return [];
  if (!another) return only.blocks.length > 0 ? [context.section([only], looks[0])] : [];
  const widths = normalizeWidths(cells.map(readCellWidth));
  return [
    context.section(
      columns.map((column, at) => ({ ...column, ...looks[at], width: widths[at] ?? 0 })),
    ),
  ];
}

export interface UnwrappedBody {
  nodes: Node[];
  pageBackground?: string;
  contentBackground?: string;
  contentWidth?: number;
}

/** Goes down through what only wraps the mail, and notes its colours and width on the way. */
export function unwrapBody(body: Element): UnwrappedBody {
  const found: UnwrappedBody = { nodes: [...body.childNodes].filter((node) => !isUnseen(node)) };
  for (let step = 0; step < MOST_WRAPPERS; step++) {
    const [wrapper, another] = mattering(found.nodes);
    if (another || !(wrapper instanceof Element) || !WRAPPERS.has(wrapper.localName)) break;
    if (wrapper instanceof HTMLTableRowElement && wrapper.cells.length > 1) break;
    const background = readBackground(wrapper);
    if (background && found.pageBackground) found.contentBackground = background;
    else if (background) found.pageBackground = background;
    const width =
      readPixels(styleValue(wrapper, 'max-width'), 2000) ??
      readPixels(wrapper.getAttribute('width'), 2000);
    if (width && width >= 320 && width <= 800) found.contentWidth = width;
    found.nodes = [...(wrapper instanceof HTMLTableElement ? wrapper.rows : wrapper.childNodes)];
  }
  return found;
}

function isUnseen(node: Node): boolean {
  if (!(node instanceof Element)) return false;
  if (node.localName === 'script' || node.localName === 'style') return true;
  return node.localName === 'div' && styleValue(node, 'display') === 'none';
}
