import { toLatinDigits } from '#rules/reading/typed-digits.ts';

/** A blank is not zero: it is not a number, and so fails every check. */
export function typedNumber(text: string): number {
  return text.trim() ? Number(toLatinDigits(text)) : Number.NaN;
}
