import { COLOUR_PATTERN } from '#contracts/colours.ts';
import type { SignBrand } from '#contracts/sign/sign.ts';
import { relativeLuminance } from '#rules/texts/colour.ts';

const DARK_INK_ABOVE = 0.45;

export function contrastInk(colour: string): '#14161c' | '#ffffff' {
  return COLOUR_PATTERN.test(colour) && relativeLuminance(colour) > DARK_INK_ABOVE
    ? '#14161c'
    : '#ffffff';
}

/** For the root of a public page. Without a sound accent the product's colours stay. */
export function brandAccentStyle(brand: SignBrand | null | undefined) {
  const accent = brand?.accent;
  if (!accent || !COLOUR_PATTERN.test(accent)) return undefined;
  const ink = contrastInk(accent);
  return {
    '--app-primary': accent,
    '--app-primary-hover': accent,
    '--app-primary-ink': ink,
    // White letters cannot be read on a middling colour such as orange: buttons take it darker.
    ...(ink === '#ffffff' && {
      '--app-primary-fill': `oklch(from ${accent} min(l, 0.53) c h)`,
      '--app-primary-fill-hover': `oklch(from ${accent} calc(min(l, 0.53) - 0.06) c h)`,
    }),
  };
}
