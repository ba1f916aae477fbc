const DIGITS = [...'1234567890'];

/** The rows of keys. Each key types the character that it shows. */
export const KEYBOARD_LAYOUTS = {
  en: [DIGITS, [...'qwertyuiop'], [..."asdfghjkl'"], [...'zxcvbnm,.?']],
  ar: [DIGITS, [...'ضصثقفغعهخحج'], [...'شسيبلاتنمكط'], [...'ئءؤرىةوزظدذ'], [...'أإآ،.؟!']],
  sym: [DIGITS, [...'!@#$%^&*()'], [...'-_=+[]{};:'], [...'"\'/\\|<>~`?'], [...',.€£']],
} as const satisfies Record<string, readonly (readonly string[])[]>;

export type KeyboardLayout = keyof typeof KEYBOARD_LAYOUTS;

/** Whatever language the panel has: letters follow their script, digits run from left to right. */
export function runsRightToLeft(layout: KeyboardLayout, row: number): boolean {
  return layout === 'ar' && row > 0;
}
