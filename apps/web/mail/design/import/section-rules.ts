/*
 * Makes sections out of HTML that carries no marks. unwrapBody goes through the outer wrappers
 * down to the content, noting colours and width, and sectionsOf cuts a list of nodes into
 * sections. Rows with columns become sections of their own, and what stands between them is
 * gathered into sections of one column. Tables of data and rows with too many cells are kept as
 * HTML, as they would fall apart otherwise.
 */
import type { EmailColumn, EmailSection } from '#contracts/mail/design/email-document.ts';
import { MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import { mattering } from './element-rules.ts';
import { flowBlocks, keptAsHtml } from './flow-rules.ts';
import { type ImportContext, paddingField } from './import-context.ts';
import {
  normalizeWidths,
  readBackground,
  readBackgroundImage,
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
  // Has to run before another section is pushed, or the text gathered so far would end up behind
  // it. Nodes that yield no blocks make no section.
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
    // Rows and data tables are tested first. A data table has several columns as well and would
    // otherwise be cut into one section per row.
    if (node instanceof HTMLTableRowElement) addRow(node);
    else if (isDataTable(node)) {
      flush();
      sections.push(context.section([{ blocks: [keptAsHtml([node], context)] }]));
    } else if (hasColumns) for (const row of node.rows) addRow(row);
    else pending.push(node);
  }
  flush();
  return sections;
}

/** More columns than a section has, row by row: apart, its headings would not stand over their figures. */
function isDataTable(node: Node): boolean {
  // A table with another inside is taken as layout. Otherwise two rows of five cells are enough,
  // while a single such row is not.
  if (!(node instanceof HTMLTableElement) || node.querySelector('table')) return false;
  return [...node.rows].filter(({ cells }) => cells.length > MOST_COLUMNS).length > 1;
}

/** A row that carries no mark of ours. */
export function sectionsOfRow(row: HTMLTableRowElement, context: ImportContext): EmailSection[] {
  const cells = [...row.cells];
  const [only, another] = cells;
  const ground = groundOf(row, context);
  if (cells.length > MOST_COLUMNS)
    return [context.section([{ blocks: [keptAsHtml([row], context)] }], ground)];
  if (!only) return [];
  if (!another) {
    const blocks = flowBlocks(only.childNodes, context);
    const picture = pictureBehind(only);
    // The cell's own look is spread after the ground of the row, so its colour wins.
    const look = { ...ground, ...lookOf(only), ...(picture && { backgroundImage: picture }) };
    return blocks.length > 0 ? [context.section([{ blocks }], look)] : [];
  }
  const widths = normalizeWidths(cells.map(readCellWidth));
  const columns = cells.map((cell, at) => ({ ...columnOf(cell, context), width: widths[at] ?? 0 }));
  return [context.section(columns, ground)];
}

/** Columns have no picture behind them, so a cell that has one stays as it is. */
function columnOf(cell: Element, context: ImportContext): Pick<EmailColumn, 'blocks'> {
  if (pictureBehind(cell)) return { blocks: [keptAsHtml([cell], context)] };
  return { ...lookOf(cell), blocks: flowBlocks(cell.childNodes, context) };
}

function lookOf(cell: Element) {
  const background = readBackground(cell);
  return { ...paddingField(readPadding(cell)), ...(background && { background }) };
}

function pictureBehind(cell: Element): string | undefined {
  // An address over the limit counts as no picture at all.
  const address = readBackgroundImage(cell) || cell.getAttribute('background');
  return address && address.length <= MAX_WEB_ADDRESS_LENGTH ? address : undefined;
}

/** The colour of the row or its table, on which cells without one of their own stand. */
function groundOf(row: HTMLTableRowElement, { contentBackground }: ImportContext) {
  // Goes from the inside out, and the first readable colour wins. One equal to the content
  // background is left out, since the section stands on it anyway.
  const around = [row, row.parentElement, row.closest('table')];
  const background = around.map((one) => one && readBackground(one)).find(Boolean);
  return background && background !== contentBackground ? { background } : {};
}

export interface UnwrappedBody {
  nodes: Node[];
  pageBackground?: string;
  contentBackground?: string;
  contentWidth?: number;
}

/** Goes down through what only wraps the mail, and notes its width and its colours on the way. */
export function unwrapBody(body: Element): UnwrappedBody {
  const found: UnwrappedBody = { nodes: [...body.childNodes].filter((node) => !isUnseen(node)) };
  // The first colour found becomes the page's and stays; each later one replaces the content's.
  // With a grey body around a white table, the page is grey and the content white.
  const paint = (background: string | undefined) => {
    if (!background) return;
    found.pageBackground ??= background;
    // The innermost is what the text stands on.
    found.contentBackground = background;
  };
  paint(readBackground(body));
  // Goes one wrapper deeper per step and stops at the first level that holds more than one node
  // that matters, or at something that is no mere wrapper.
  for (let step = 0; step < MOST_WRAPPERS; step++) {
    const [wrapper, another] = mattering(found.nodes);
    if (another || !(wrapper instanceof Element) || !WRAPPERS.has(wrapper.localName)) break;
    if (wrapper instanceof HTMLTableRowElement && wrapper.cells.length > 1) break;
    if (isDataTable(wrapper)) break;
    paint(readBackground(wrapper));
    // Percentages are not read as pixels, so a wrapper of "100%" leaves the width unset.
    const width =
      readPixels(styleValue(wrapper, 'max-width'), 2000) ??
      readPixels(wrapper.getAttribute('width'), 2000);
    // Widths outside 320 to 800 are passed over, and the innermost fitting one wins: 700 around
    // 600 gives 600.
    if (width && width >= 320 && width <= 800) found.contentWidth = width;
    // Taking the rows of a table steps over its tbody. Several rows end the descent at the next
    // step.
    found.nodes = [...(wrapper instanceof HTMLTableElement ? wrapper.rows : wrapper.childNodes)];
  }
  return found;
}

function isUnseen(node: Node): boolean {
  if (!(node instanceof Element)) return false;
  if (node.localName === 'script' || node.localName === 'style') return true;
  return node.localName === 'div' && styleValue(node, 'display') === 'none';
}
