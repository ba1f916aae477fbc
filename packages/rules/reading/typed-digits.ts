const ARABIC_INDIC_DIGITS = '٠١٢٣٤٥٦٧٨٩';
const EXTENDED_ARABIC_INDIC_DIGITS = '۰۱۲۳۴۵۶۷۸۹';

/** Without the invisible marks that come along when something is copied. */
export function withoutMarks(text: string): string {
  return text.replace(/[\u200B-\u200F\u202A-\u202E\u2066-\u2069]/g, '');
}

/** For words: the joiners inside Arabic and Persian ones stay. */
export function withoutDirectionMarks(text: string): string {
  return text.replace(/[\u200B\u200E\u200F\u202A-\u202E\u2066-\u2069\uFEFF]/g, '');
}

export function toLatinDigits(text: string): string {
  return text
    .replace(/[٠-٩]/g, (digit) => String(ARABIC_INDIC_DIGITS.indexOf(digit)))
    .replace(/[۰-۹]/g, (digit) => String(EXTENDED_ARABIC_INDIC_DIGITS.indexOf(digit)));
}
