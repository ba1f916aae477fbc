import { z } from 'zod';

/**
 * Controls, line breaks, and what turns the direction of the text that follows. The plain
 * direction marks and the joiners stay allowed: Arabic, Persian and emoji need them.
 */
const DISRUPTIVE = /[\p{Cc}\p{Zl}\p{Zp}\u202A-\u202E\u2066-\u2069]/u;
/** Hangul fillers and the empty Braille cell count as letter and symbol, and draw nothing. */
const VISIBLE = /(?![\p{Default_Ignorable_Code_Point}\u2800])[\p{L}\p{N}\p{P}\p{S}]/u;

/** A name or title that others will read in a line of text, trimmed. */
export function visibleName({ min = 1, max }: { min?: number; max: number }) {
  return z
    .string()
    .trim()
    .min(min)
    .max(max)
    .refine((name) => !DISRUPTIVE.test(name), 'Control characters are not allowed in a name')
    .regex(VISIBLE, 'A name needs a visible character');
}
