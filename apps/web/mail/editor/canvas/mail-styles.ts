import type { CSSProperties } from 'react';
import type { BlockBox, BlockType, BoxPadding } from '#contracts/mail/design/email-blocks.ts';

/** Around a block that says nothing of its own. */
export const USUAL_PADDING: Record<BlockType, number> = {
  heading: 8,
  text: 8,
  image: 0,
  button: 8,
  divider: 8,
  spacer: 0,
  social: 8,
  logo: 8,
  menu: 8,
  html: 0,
  footer: 8,
  unsubscribe: 8,
};

export function paddingOf(padding: BoxPadding | undefined, fallback = 0): string {
  if (!padding) return `${fallback}px`;
  const { top, right, bottom, left } = padding;
  return `${top}px ${right}px ${bottom}px ${left}px`;
}

export function boxStyle({ background, border, radius }: BlockBox): CSSProperties {
  return {
    background,
    borderRadius: radius,
    ...(border && { border: `${border.width}px ${border.style ?? 'solid'} ${border.color}` }),
  };
}

export function backgroundImageOf(address: string | undefined): string | undefined {
  // The escapes of both languages are alike, so nothing in it can end the quotes.
  return address ? `url(${JSON.stringify(address)})` : undefined;
}
