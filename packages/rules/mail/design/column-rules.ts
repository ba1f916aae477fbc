import type {
  EmailColumn,
  EmailDocument,
  EmailSection,
} from '#contracts/mail/design/email-document.ts';
import { changeSection } from './arranging-rules.ts';
import { newDocumentId } from './document-rules.ts';

const NARROWEST = 10;

export interface LayoutPreset {
  key: string;
  /** In percent of the section. */
  widths: readonly number[];
  labelKey: 'bLayout1' | 'bLayout2' | 'bLayout2a' | 'bLayout2b' | 'bLayout3' | 'bLayout4';
}

export const LAYOUT_PRESETS: readonly LayoutPreset[] = [
  { key: '1', widths: [100], labelKey: 'bLayout1' },
  { key: '2', widths: [50, 50], labelKey: 'bLayout2' },
  { key: '2a', widths: [30, 70], labelKey: 'bLayout2a' },
  { key: '2b', widths: [70, 30], labelKey: 'bLayout2b' },
  { key: '3', widths: [34, 33, 33], labelKey: 'bLayout3' },
  { key: '4', widths: [25, 25, 25, 25], labelKey: 'bLayout4' },
];

/** So that text written into an empty mail keeps off its edges. */
const ROOM = { top: 16, right: 24, bottom: 16, left: 24 };

export function newSection(preset: string): EmailSection {
  const { widths } = LAYOUT_PRESETS.find(({ key }) => key === preset) ?? { widths: [100] };
  const columns = widths.map((width) => ({ id: newDocumentId('c'), width, blocks: [] }));
  return { id: newDocumentId('s'), type: 'section', padding: { ...ROOM }, columns };
}

/** The columns beside it share what is left, in proportion to what they have. */
export function resizeColumn(document: EmailDocument, id: string, width: number): EmailDocument {
  const section = document.sections.find(({ columns }) => columns.some((one) => one.id === id));
  if (!section || section.columns.length < 2) return document;
  const others = section.columns.filter((column) => column.id !== id);
  const most = 100 - NARROWEST * others.length;
  const wanted = Math.round(Math.min(most, Math.max(NARROWEST, width)));
  const shares = shareWidths(
    others.map((column) => column.width),
    100 - wanted,
  );
  const widthOf = (column: EmailColumn) =>
    column.id === id ? wanted : (shares[others.indexOf(column)] ?? column.width);
  if (section.columns.every((column) => column.width === widthOf(column))) return document;
  return changeSection(document, section.id, (found) => ({
    ...found,
    columns: found.columns.map((column) => ({ ...column, width: widthOf(column) })),
  }));
}

/** Whole numbers that add up to the sum exactly, in the widths' proportion, none below ten. */
export function shareWidths(widths: readonly number[], sum: number): number[] {
  const total = widths.reduce((all, width) => all + width, 0);
  const weights = total > 0 ? widths : widths.map(() => 1);
  const weight = total > 0 ? total : widths.length;
  const shares = weights.map((one) => Math.max(NARROWEST, Math.floor((sum * one) / weight)));
  let missing = sum - shares.reduce((all, share) => all + share, 0);
  for (let at = 0; missing !== 0; at = (at + 1) % shares.length) {
    const share = shares[at] ?? 0;
    const step = Math.sign(missing);
    // A column at its narrowest gives nothing, and the point stays to be taken elsewhere.
    if (step < 0 && share <= NARROWEST) continue;
    shares[at] = share + step;
    missing -= step;
  }
  return shares;
}
