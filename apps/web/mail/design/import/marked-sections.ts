/*
 * Brings one row of the mail's container back as sections. A row that still has the rendered
 * structure is compared with its baseline, and edits of padding, colours, picture and column
 * widths go into the previous section, while its items are read block by block. If the structure
 * changed or a value cannot be held, the whole section becomes one HTML block. Rows without that
 * structure go to sectionsOfRow, and rows with an unknown mark are read from their markup alone.
 */
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailColumn, EmailSection } from '#contracts/mail/design/email-document.ts';
import { MAX_WEB_ADDRESS_LENGTH } from '#contracts/mail/mail-limits.ts';
import { flowBlocks, serialize } from './flow-rules.ts';
import { htmlSignature } from './html-signature.ts';
import { type ImportContext, paddingField } from './import-context.ts';
import { readMarkedBlock } from './marked-blocks.ts';
import {
  type RenderedColumn,
  readSectionRow,
  removeMark,
  type SectionRow,
} from './rendered-mail.ts';
import { sectionsOfRow } from './section-rules.ts';
import {
  backgroundText,
  dropStyles,
  isSamePadding,
  NO_PADDING,
  normalizeWidths,
  readBackground,
  readBackgroundImage,
  readCellWidth,
  readColour,
  readPadding,
  styleValue,
} from './style-values.ts';

const CELL_STYLES = [
  'padding',
  'background',
  'background-color',
  'vertical-align',
  'max-width',
  'width',
];
const SECTION_STYLES = [
  'padding',
  'background',
  'background-color',
  'background-image',
  'background-size',
  'background-position',
];

/** One row of the container, as it comes back into the design. */
export function readSection(row: HTMLTableRowElement, context: ImportContext): EmailSection[] {
  // Finds nothing when the mark or the nested tables are broken, so the row is then treated as
  // foreign HTML.
  const edited = readSectionRow(row);
  if (!edited) return sectionsOfRow(row, context);
  const previous = context.previousSections.get(edited.id);
  const baseline = context.baselineRows.get(edited.id);
  const id = context.takeId('s', edited.id);
  if (!previous || !baseline) return [{ ...readUnknown(edited, context), id }];
  const look = readLook(edited, baseline, previous);
  if (!look) return [asHtml(edited, previous, context, id)];
  // Only now: what becomes HTML as a whole must not have its blocks counted too.
  const columns = look.columns.map((column, at) => ({
    ...column,
    id: context.takeId('c', column.id),
    blocks: readItems(edited.columns[at], context),
  }));
  // A removed background or picture arrives as a key holding undefined, laid over the previous
  // value. Here such keys are dropped.
  return [withoutAbsent({ ...look, id, columns })];
}

function readUnknown({ inner, columns }: SectionRow, context: ImportContext): EmailSection {
  const background = readBackground(inner);
  const widths = normalizeWidths(columns.map(({ cell }) => readCellWidth(cell)));
  return context.section(
    columns.map((column, at) => {
      // A column gets a background of its own only where its cell declares a readable one.
      const own = readBackground(column.cell);
      return {
        width: widths[at] ?? 100,
        ...paddingField(readPadding(column.cell)),
        ...(own && { background: own }),
        blocks: readItems(column, context),
      };
    }),
    { ...paddingField(readPadding(inner)), ...(background && { background }) },
  );
}

function readItems(column: RenderedColumn | undefined, context: ImportContext): EmailBlock[] {
  return (column?.items ?? []).flatMap((item) =>
    'marker' in item ? readMarkedBlock(item, context) : flowBlocks(item.nodes, context),
  );
}

/**
 * Blocks are left out because readSection reads them later, once it is certain that the section
 * survives.
 */
type Look = Omit<EmailSection, 'columns'> & { columns: Omit<EmailColumn, 'blocks'>[] };

/** The section with what was edited on it. Nothing where it cannot hold the edit. */
function readLook(
  edited: SectionRow,
  baseline: SectionRow,
  previous: EmailSection,
): Look | undefined {
  const { length } = edited.columns;
  // Columns are paired by their position below, so edited, baseline and previous must agree in
  // number.
  if (length !== baseline.columns.length || length !== previous.columns.length) return undefined;
  if (structureOf(edited) !== structureOf(baseline)) return undefined;

  const changes = { ...changedPadding(edited.inner, baseline.inner) };
  // Three results matter here: an empty object means unchanged, an undefined background means
  // removed, and nothing at all means that the new text cannot be read.
  const background = changedBackground(edited.inner, baseline.inner);
  // One that reaches over the page lies on the outer cell too.
  const outer = previous.fullWidth
    ? changedBackground(edited.sectionCell, baseline.sectionCell)
    : {};
  const image = imageOf(edited);
  // Any value that cannot be held gives up the whole look, and readSection falls back to asHtml
  // instead of losing the edit.
  if (!background || !outer || 'unreadable' in changes || image.length > MAX_WEB_ADDRESS_LENGTH)
    return undefined;
  const hasNewImage = image !== imageOf(baseline);

  const widthsOf = (row: SectionRow) => row.columns.map(({ cell }) => readCellWidth(cell));
  // Lists are compared as text, such as "50,50" with "60,40". A single column is never resized,
  // and without a resize the previous widths stay untouched by rounding.
  const isResized = length > 1 && String(widthsOf(edited)) !== String(widthsOf(baseline));
  const widths = isResized ? normalizeWidths(widthsOf(edited)) : [];
  const columns = previous.columns.map((column, at) => {
    const cells = [edited.columns[at]?.cell, baseline.columns[at]?.cell] as const;
    const look = cells[0] && cells[1] && columnChanges(cells[0], cells[1]);
    // Takes the old blocks out of the column, so that they cannot slip back in beside the edited
    // ones.
    const { blocks: _, ...kept } = column;
    return look && { ...kept, ...look, width: widths[at] ?? column.width };
  });
  if (!columns.every((column) => column !== undefined)) return undefined;
  // Order decides: edits lie over the previous values, and a changed background of the inner cell
  // wins over one of the outer cell.
  return {
    ...previous,
    ...changes,
    ...outer,
    ...background,
    ...(hasNewImage && { backgroundImage: image || undefined }),
    columns: columns.map(withoutAbsent),
  };
}

/** One that reaches over the page lies on the outer cell. */
function imageOf({ inner, sectionCell }: SectionRow): string {
  return readBackgroundImage(inner) || readBackgroundImage(sectionCell);
}

function columnChanges(cell: Element, before: Element): Partial<EmailColumn> | undefined {
  const padding = changedPadding(cell, before);
  const background = changedBackground(cell, before);
  if ('unreadable' in padding || !background) return undefined;
  const valignOf = (one: Element) =>
    styleValue(one, 'vertical-align') ?? one.getAttribute('valign');
  const valign = valignOf(cell);
  const isMoved = valign !== valignOf(before);
  // Values other than middle and bottom, and a missing one, count as top. This is written only if
  // the value differs from the baseline.
  const known = valign === 'middle' || valign === 'bottom' ? valign : 'top';
  return { ...padding, ...background, ...(isMoved && { valign: known }) };
}

function changedPadding(element: Element, before: Element) {
  const padding = readPadding(element);
  const earlier = readPadding(before);
  // Tested before the comparison, so padding that cannot be read is refused even where the
  // baseline has the same.
  if (padding === 'unreadable') return { unreadable: true };
  const isSame = earlier !== 'unreadable' && isSamePadding(padding, earlier);
  return isSame ? {} : { padding: padding ?? NO_PADDING };
}

/** Nothing for a text that is no colour of a design. */
function changedBackground(cell: Element, before: Element) {
  // Passing the baseline lets an edited style win over an old attribute: with bgcolor "#ffffff"
  // left in place and the style changed to "#eeeeee", the text is "#eeeeee".
  const text = backgroundText(cell, before);
  if (text === backgroundText(before)) return {};
  if (text === '') return { background: undefined };
  const background = readColour(text);
  return background && { background };
}

/** What must be unchanged for the section to stay one. */
function structureOf({ row }: SectionRow): string {
  const mask = (copy: Element) => {
    // The copied row stands in a `div`, so its tables are found by their place.
    const found = readSectionRow(copy.querySelector('tr') as HTMLTableRowElement);
    // Column contents are emptied and their look removed, since readItems and columnChanges deal
    // with these. Editing a block therefore does not break up the section.
    for (const { cell } of found?.columns ?? []) {
      cell.replaceChildren();
      dropStyles(cell, CELL_STYLES);
      for (const name of ['valign', 'width', 'bgcolor']) cell.removeAttribute(name);
    }
    // These values are compared one by one in readLook; left in, a mere change of colour would
    // look like a change of structure.
    for (const cell of found ? [found.inner, found.sectionCell] : []) {
      cell.removeAttribute('bgcolor');
      dropStyles(cell, SECTION_STYLES);
    }
    for (const element of copy.querySelectorAll('*'))
      dropStyles(element, ['direction', 'text-align']);
  };
  return htmlSignature([row], { mask, comments: false, dir: false });
}

function asHtml(
  { sectionCell }: SectionRow,
  previous: EmailSection,
  context: ImportContext,
  id: string,
): EmailSection {
  context.report.converted += 1;
  // The copy loses its section mark, while the edited row stays as it was.
  const cell = sectionCell.cloneNode(true) as Element;
  removeMark(cell);
  // The copied element is a table cell, which needs a table and a row around it to stand as HTML
  // of its own.
  const html = `<table role="presentation" width="100%" cellpadding="0" cellspacing="0" border="0"><tbody><tr>${serialize([cell])}</tr></tbody></table>`;
  const { hidden, condition, mobile } = previous;
  // The one column left takes over the id of the first previous column, if there was one. No
  // padding is added around the block because the cell brings its own.
  const column = {
    id: context.takeId('c', previous.columns[0]?.id),
    blocks: [context.htmlBlock(html, { padding: NO_PADDING })],
  };
  return withoutAbsent(context.section([column], { id, hidden, condition, mobile }));
}

function withoutAbsent<Item extends object>(item: Item): Item {
  // Makes a shallow copy without the undefined entries; false, zero, null and empty strings stay.
  return Object.fromEntries(
    Object.entries(item).filter(([, value]) => value !== undefined),
  ) as Item;
}
