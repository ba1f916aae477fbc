import type { Alignment, BlockBox, BoxPadding } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { css } from './markup.ts';

/** What a design's blocks are drawn with. */
export interface Look {
  settings: EmailDocumentSettings;
  /** On the side where the language begins. */
  startSide: Alignment;
  company: { footerText: string };
  /** The width in pixels that the content has. */
  room: number;
  withoutImages: boolean;
}

export function paddingCss({ top, right, bottom, left }: BoxPadding): string {
  const sides = [top, right, bottom, left];
  const isEven = sides.every((side) => side === top);
  return (isEven ? [top] : sides).map((side) => `${side}px`).join(' ');
}

/** The look of what stands inside frames and paddings. */
export function within(look: Look, ...frames: (BoxPadding | BlockBox | undefined)[]): Look {
  const taken = frames.map((frame) => {
    if (!frame) return 0;
    if ('left' in frame) return frame.left + frame.right;
    return 2 * (frame.border?.width ?? 0);
  });
  return { ...look, room: Math.max(1, look.room - taken.reduce((sum, one) => sum + one, 0)) };
}

export function boxCss({ border, radius, background }: BlockBox): string {
  return css({
    border: border && `${border.width}px ${border.style ?? 'solid'} ${border.color}`,
    'border-radius': radius === undefined ? undefined : `${radius}px`,
    'background-color': background,
  });
}

/** Places a table inside a wider cell, also where only the attribute is understood. */
export function tablePlace(align: Alignment, startSide: Alignment) {
  if (align === startSide) return {};
  const margin = { left: '0 auto 0 0', center: '0 auto', right: '0 0 0 auto' }[align];
  return { align, style: css({ margin, float: 'none' }) };
}
