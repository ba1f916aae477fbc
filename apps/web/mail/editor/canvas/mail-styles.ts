import type { CSSProperties } from 'react';
import type { BlockBox, BoxPadding } from '#contracts/mail/design/email-blocks.ts';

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
