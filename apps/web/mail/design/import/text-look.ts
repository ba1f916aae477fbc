import type { Alignment } from '#contracts/mail/design/email-blocks.ts';
import { CONTAINER_CLASS } from '#contracts/mail/design/render-marks.ts';
import { isAlignment, readColour, readPixels, styleValue } from './style-values.ts';

const LARGEST_TEXT = 72;

interface TextLook {
  color?: string;
  align?: Alignment;
  fontSize?: number;
}

/**
 * What text takes over from the element that it stands in and from those around: white, where a
 * newsletter writes on a dark cell. Beyond our own container nothing is said of a block.
 */
export function textLookIn(element: Element | null): TextLook {
  return inheritedBy(element).look;
}

/** HTML that is taken out of an element, with that look around it. */
export function keepingTextLook(html: string, from: Element | null, defaultAlign: Alignment) {
  const { look, isByAttribute } = inheritedBy(from);
  const { color, fontSize } = look;
  const align = look.align === defaultAlign ? undefined : look.align;
  const style = [
    color ? `color:${color};` : '',
    fontSize ? `font-size:${fontSize}px;` : '',
    align && !isByAttribute ? `text-align:${align};` : '',
  ].join('');
  const attributes = [
    align && isByAttribute ? ` align="${align}"` : '',
    style ? ` style="${style}"` : '',
  ].join('');
  return attributes ? `<div${attributes}>${html}</div>` : html;
}

function inheritedBy(element: Element | null): { look: TextLook; isByAttribute: boolean } {
  let color: string | undefined;
  let size: string | undefined;
  let align: string | undefined;
  let isByAttribute = false;
  let isInTable = false;
  for (let at = element; at && !at.classList.contains(CONTAINER_CLASS); at = at.parentElement) {
    color ??= readColour(styleValue(at, 'color') ?? colourAttribute(at));
    size ??= styleValue(at, 'font-size');
    const style = styleValue(at, 'text-align');
    if (style !== 'inherit') align ??= style;
    // An attribute, unlike a style, says nothing to the tables inside.
    const attribute = isInTable ? undefined : alignAttribute(at);
    if (!align && attribute) [align, isByAttribute] = [attribute, true];
    isInTable ||= at.localName === 'table';
  }
  const fontSize = readPixels(size, LARGEST_TEXT);
  const look = {
    ...(color && { color }),
    ...(isAlignment(align) && { align }),
    ...(fontSize && { fontSize }),
  };
  return { look, isByAttribute };
}

function colourAttribute(element: Element): string | null {
  if (element.localName === 'font') return element.getAttribute('color');
  return element.localName === 'body' ? element.getAttribute('text') : null;
}

function alignAttribute(element: Element): string | undefined {
  if (element.localName === 'center') return 'center';
  // That of a table places the table, not its text.
  return element.localName === 'table' ? undefined : element.getAttribute('align')?.toLowerCase();
}
