import type { Alignment, BoxPadding } from '#contracts/mail/design/email-blocks.ts';
import { shareWidths } from '#rules/mail/design/column-rules.ts';

export type Declaration = [name: string, value: string];

/** Cuts at semicolons, but not at those in quotes or parentheses, as in a picture's address. */
export function splitStyle(style: string | null | undefined): Declaration[] {
  const pieces = [''];
  let quote = '';
  let depth = 0;
  for (const character of style ?? '') {
    if (quote) quote = character === quote ? '' : quote;
    else if (character === '"' || character === "'") quote = character;
    else if (character === '(') depth += 1;
    else if (character === ')') depth = Math.max(0, depth - 1);
    if (character === ';' && !quote && depth === 0) pieces.push('');
    else pieces.push((pieces.pop() ?? '') + character);
  }
  return pieces.flatMap((piece): Declaration[] => {
    const colon = piece.indexOf(':');
    const name = (colon < 0 ? piece : piece.slice(0, colon)).trim().toLowerCase();
    const value = colon < 0 ? '' : piece.slice(colon + 1);
    return name ? [[name, value.trim().replace(/\s+/g, ' ')]] : [];
  });
}

function joinStyle(declarations: readonly Declaration[]): string {
  return declarations.map(([name, value]) => `${name}:${value};`).join('');
}

export function canonicalStyle(style: string | null | undefined): string {
  return joinStyle(splitStyle(style));
}

export function styleValue(element: Element, name: string): string | undefined {
  return splitStyle(element.getAttribute('style')).findLast(([one]) => one === name)?.[1];
}

/** Removes the attribute when nothing is left in it. */
export function dropStyles(element: Element, names: readonly string[]): void {
  const kept = splitStyle(element.getAttribute('style')).filter(([name]) => !names.includes(name));
  if (kept.length > 0) element.setAttribute('style', joinStyle(kept));
  else element.removeAttribute('style');
}

const HEX = /^#([0-9a-f]{3}|[0-9a-f]{6})$/i;

/** As a design writes colours, or nothing. */
export function readColour(value: string | null | undefined): string | undefined {
  const colour = value?.trim() ?? '';
  if (HEX.test(colour) || colour === 'transparent') return colour;
  if (!CSS.supports('color', colour) || /^currentcolor$/i.test(colour)) return undefined;
  const context = document.createElement('canvas').getContext('2d');
  if (!context) return undefined;
  // The canvas writes any opaque colour as six digits, and keeps what it has at words like "inherit".
  context.fillStyle = 'transparent';
  context.fillStyle = colour;
  return HEX.test(context.fillStyle) ? context.fillStyle : undefined;
}

/**
 * As it is written, so that an unreadable one is noticed too. A style that was edited since `before`
 * counts more than the attribute, as it does on the screen.
 */
export function backgroundText(element: Element, before?: Element | null): string {
  const style = styledBackground(element);
  if (style && before && style !== styledBackground(before)) return style;
  return element.getAttribute('bgcolor') ?? style ?? '';
}

function styledBackground(element: Element): string | undefined {
  return styleValue(element, 'background-color') ?? styleValue(element, 'background');
}

export function readBackground(element: Element): string | undefined {
  return (
    readColour(backgroundText(element)) ?? readColour(backgroundParts(element).backgroundColor)
  );
}

export function readBackgroundImage(element: Element): string {
  const value = styleValue(element, 'background-image') ?? backgroundParts(element).backgroundImage;
  return /^url\(\s*(['"]?)(.*)\1\s*\)$/.exec(value)?.[2] ?? '';
}

/** What the shorthand says, taken apart by the browser. */
function backgroundParts(element: Element): CSSStyleDeclaration {
  const { style } = document.createElement('i');
  style.background = styleValue(element, 'background') ?? '';
  return style;
}

export function readAlign(element: Element): Alignment | undefined {
  const value = styleValue(element, 'text-align');
  return isAlignment(value) ? value : undefined;
}

export function isAlignment(value: string | undefined): value is Alignment {
  return value === 'left' || value === 'center' || value === 'right';
}

export const NO_PADDING: BoxPadding = { top: 0, right: 0, bottom: 0, left: 0 };

/** Null where none is given. */
export function readPadding(element: Element): BoxPadding | null | 'unreadable' {
  const declared = splitStyle(element.getAttribute('style'));
  const sides = declared.filter(([name]) => name.startsWith('padding'));
  if (sides.length === 0) return null;
  const padding = { ...NO_PADDING };
  for (const [name, value] of sides) {
    const numbers = value.split(' ').map((part) => readPixels(part, 120));
    const [top, right = top, bottom = top, left = right] = numbers;
    if (numbers.length > 4 || numbers.includes(undefined)) return 'unreadable';
    const side = name.slice('padding-'.length);
    if (name === 'padding') Object.assign(padding, { top, right, bottom, left });
    else if (side in padding) padding[side as keyof BoxPadding] = top ?? 0;
    else return 'unreadable';
  }
  return padding;
}

export function isSamePadding(a: BoxPadding | null, b: BoxPadding | null): boolean {
  if (!a || !b) return a === b;
  return a.top === b.top && a.right === b.right && a.bottom === b.bottom && a.left === b.left;
}

/** A whole number of pixels, from 0 to the most. */
export function readPixels(value: string | null | undefined, most: number): number | undefined {
  const digits = /^(\d+)(\.0+)?(px)?$/i.exec(value?.trim() ?? '')?.[1];
  const pixels = Number(digits);
  return digits !== undefined && pixels <= most ? pixels : undefined;
}

/** Whole percentages of at least ten that add up to 100. What is unknown shares equally. */
export function normalizeWidths(widths: readonly (number | undefined)[]): number[] {
  const known = widths.filter((width) => width !== undefined);
  const average = known.length > 0 ? known.reduce((a, b) => a + b, 0) / known.length : 1;
  const weights = widths.map((width) => width ?? average);
  return shareWidths(weights, 100);
}

/** Of a cell: its attribute or its style, in pixels or percent alike. */
export function readCellWidth(cell: Element): number | undefined {
  const value = cell.getAttribute('width') ?? styleValue(cell, 'width');
  const digits = /^\s*(\d+(?:\.\d+)?)\s*(%|px)?\s*$/.exec(value ?? '')?.[1];
  return digits === undefined ? undefined : Number(digits);
}
