/*
 * Finds the rendered structure again in a page of HTML, by the classes that the renderer leaves as
 * marks. A container's rows are taken apart into sections, columns and items, and an item is
 * either a marked block or a run of loose nodes. The results point at the live elements of the
 * page, not at copies.
 */
import {
  COLUMN_CLASS,
  CONTAINER_CLASS,
  MARK_PREFIX,
  POWERED_BY_CLASS,
} from '#contracts/mail/design/render-marks.ts';

/** A rendered block. Its marked cell, or the block itself, holds the content. */
export interface BlockItem {
  /**
   * The mark without its prefix.
   */
  id: string;
  root: Element;
  marker: Element;
}

/** Whatever else stands in a column. */
interface LooseItem {
  nodes: Node[];
}

export interface RenderedColumn {
  cell: Element;
  items: (BlockItem | LooseItem)[];
}

export interface SectionRow {
  id: string;
  row: HTMLTableRowElement;
  sectionCell: Element;
  /** Carries the section's padding and background. */
  inner: Element;
  columns: RenderedColumn[];
}

export function findContainer(page: Document): HTMLTableElement | null {
  return page.querySelector<HTMLTableElement>(`table.${CONTAINER_CLASS}`);
}

/** The rows that are still as the renderer makes them. */
export function sectionRows(container: HTMLTableElement): SectionRow[] {
  return [...container.rows].flatMap((row) => readSectionRow(row) ?? []);
}

export function readSectionRow(row: HTMLTableRowElement): SectionRow | undefined {
  const sectionCell = row.cells[0];
  const id = sectionCell && markOf(sectionCell);
  // Expected nesting: the marked cell holds one table of one row, whose first cell holds another
  // such table, whose cells are the columns.
  const inner = sectionCell && onlyRowOf(sectionCell)?.cells[0];
  const cells = inner && onlyRowOf(inner)?.cells;
  if (!id || !inner || !cells || row.cells.length > 1) return undefined;
  // The length is tested too, because every is true for an empty list.
  const isIntact =
    cells.length > 0 && [...cells].every((cell) => cell.classList.contains(COLUMN_CLASS));
  if (!isIntact) return undefined;
  const columns = [...cells].map((cell) => ({ cell, items: itemsOf(cell) }));
  return { id, row, sectionCell, inner, columns };
}

function onlyRowOf(cell: Element): HTMLTableRowElement | undefined {
  // Only direct children count, so tables inside a block do not matter. Text beside the table is
  // not noticed here.
  const tables = [...cell.children].filter((child) => child instanceof HTMLTableElement);
  const [table] = tables;
  return tables.length === 1 && table?.rows.length === 1 ? table.rows[0] : undefined;
}

function itemsOf(cell: Element): RenderedColumn['items'] {
  const items: RenderedColumn['items'] = [];
  for (const node of cell.childNodes) {
    const last = items.at(-1);
    const block = node instanceof Element && blockItem(node);
    // Neighbouring loose nodes share one item, so text and inline tags that belong together are
    // read together. A block between them starts a new run.
    if (block) items.push(block);
    else if (last && 'nodes' in last) last.nodes.push(node);
    else items.push({ nodes: [node] });
  }
  return items;
}

function blockItem(root: Element): BlockItem | undefined {
  // The selector also matches the prefix in the middle of a class name; markOf then checks that a
  // name really starts with it.
  const marker = markOf(root) ? root : root.querySelector(`[class*="${MARK_PREFIX}"]`);
  const id = marker && markOf(marker);
  return id ? { id, root, marker } : undefined;
}

function markOf(element: Element): string | undefined {
  const mark = [...element.classList].find((name) => name.startsWith(MARK_PREFIX));
  return mark?.slice(MARK_PREFIX.length);
}

/** Also removes the attribute when nothing else is left in it. */
export function removeMark(element: Element): void {
  if (!markOf(element)) return;
  // Loops over a copy of the list, which shrinks while names are removed.
  for (const name of [...element.classList])
    if (name.startsWith(MARK_PREFIX)) element.classList.remove(name);
  if (element.classList.length === 0) element.removeAttribute('class');
}

/** What was written beside the container, the line "Powered by …" aside. */
export function nodesBeside(container: Element): { before: Node[]; after: Node[] } {
  // A container without a parent gives an empty list, and so nothing before or after.
  const nodes = [...(container.parentNode?.childNodes ?? [])];
  const at = nodes.indexOf(container);
  const isContent = (node: Node) =>
    !(node instanceof Element && node.classList.contains(POWERED_BY_CLASS)) &&
    !(node instanceof Comment);
  return {
    before: nodes.slice(0, at).filter(isContent),
    after: nodes.slice(at + 1).filter(isContent),
  };
}
