/*
 * Holds the rules for where a field may lie and what its typed values become. Boxes are fractions
 * of the page, and both new fields and edits pass through withBox, which keeps them on the page
 * and rounds them. The functions change none of their arguments.
 */
import type { PageSize, SignField, SignFieldType } from '#contracts/sign/sign.ts';

export type Box = Pick<SignField, 'x' | 'y' | 'width' | 'height'>;

const SMALLEST = { width: 0.015, height: 0.012 };
const UNKNOWN_ASPECT = 0.7;
export const MAX_OPTIONS = 30;
const MAX_OPTION_LENGTH = 80;

/** The shown page's width over its height. */
export function pageAspect(page: PageSize | undefined): number {
  if (!page) return UNKNOWN_ASPECT;
  return page.rotate % 180 === 0 ? page.w / page.h : page.h / page.w;
}

function defaultFieldSize(type: SignFieldType, aspect: number) {
  if (type === 'signature') return { width: 0.26, height: 0.06 };
  if (type === 'initials') return { width: 0.1, height: 0.05 };
  // A fraction of the height covers a different length than the same fraction of the width, so the
  // aspect evens it out: on a page of 600 by 800, 0.03 of the width and 0.0225 of the height are
  // both 18.
  if (type === 'checkbox' || type === 'radio') return { width: 0.03, height: 0.03 * aspect };
  return { width: type === 'date_signed' ? 0.18 : 0.26, height: 0.035 };
}

/** A place gives way to the size; a size gives way to the place. */
export function withBox<Field extends Box>(field: Field, wanted: Partial<Box>): Field {
  const { x, y, width, height } = { ...field, ...wanted };
  // Measured with the field's present width, not the wanted one. A move thus stops at the edge
  // without shrinking the box, and a resize leaves the place alone and is limited below by what
  // remains to the right.
  const left = within(x, 0, 1 - field.width);
  const top = within(y, 0, 1 - field.height);
  return {
    ...field,
    x: left,
    y: top,
    width: within(width, SMALLEST.width, 1 - left),
    height: within(height, SMALLEST.height, 1 - top),
  };
}

export function newField(
  place: Pick<SignField, 'documentId' | 'recipientId' | 'page' | 'type'>,
  centre: { x: number; y: number },
  aspect: number,
): SignField {
  const { type } = place;
  // Rounds the default size first, so that the place is centred with the very size that is stored.
  const { width, height } = withBox({ x: 0, y: 0, ...defaultFieldSize(type, aspect) }, {});
  return {
    id: crypto.randomUUID(),
    ...place,
    ...withBox({ x: centre.x - width / 2, y: centre.y - height / 2, width, height }, {}),
    required: type !== 'checkbox',
    label: '',
    options: type === 'dropdown' ? ['Option 1', 'Option 2'] : [],
    validation: {},
    ...(type === 'radio' && { groupKey: 'choice-1' }),
  };
}

export function optionsFrom(text: string): string[] {
  const lines = text.split('\n').map((line) => line.trim().slice(0, MAX_OPTION_LENGTH));
  // Blank lines go before the limit is applied, so they do not use up any of the 30 places.
  return lines.filter(Boolean).slice(0, MAX_OPTIONS);
}

export function groupKeyFrom(text: string): string | undefined {
  return text.toLowerCase().replace(/[^a-z0-9_-]/g, '') || undefined;
}

function within(value: number, least: number, most: number): number {
  // The upper limit is applied last, so it wins if it should ever lie below the lower one.
  return Math.round(Math.min(most, Math.max(least, value)) * 1e6) / 1e6;
}
