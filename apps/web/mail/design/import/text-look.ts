import type { Alignment } from '#contracts/mail/email-blocks.ts';
import { CONTAINER_CLASS } from '#contracts/mail/render-marks.ts';
import { isAlignment, readColour, styleValue } from './style-values.ts';

interface TextLook {
  color?: string;
  align?: Alignment;
}

/**
 * What text takes over from the element that it stands in and from those around: white, where a
 * newsletter writes on a dark cell. Beyond our own container nothing is said of a block.
 */
export function textLookIn(element: Element | null): TextLook {
  let color: string | undefined;
  let align: string | undefined;
  for (let at = element; at && !at.classList.contains(CONTAINER_CLASS); at = at.parentElement) {
    color ??= readColour(styleValue(at, 'color') ?? colourAttribute(at));
    align ??= alignOf(at);
  }
  return { ...(color && { color }), ...(isAlignment(align) && { align }) };
}

/** HTML that is taken out of an element, with that look around it. */
export function keepingTextLook(html: string, from: Element | null, defaultAlign: Alignment) {
  const { color, align } = textLookIn(from);
  const style = [
    color ? `color:${color};` : '',
    align && align !== defaultAlign ? `text-align:${align};` : '',
  ].join('');
  return style ? `<div style="${style}">${html}</div>` : html;
}

function colourAttribute(element: Element): string | null {
  if (element.localName === 'font') return element.getAttribute('color');
  return element.localName === 'body' ? element.getAttribute('text') : null;
}

function alignOf(element: Element): string | undefined {
  const style = styleValue(element, 'text-align');
  if (style) return style === 'inherit' ? undefined : style;
  if (element.localName === 'center') return 'center';
  // That of a table places the table, not its text.
  if (element.localName === 'table') return undefined;
  return element.getAttribute('align')?.toLowerCase();
}
