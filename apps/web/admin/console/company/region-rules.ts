import type { Language } from '#contracts/language.ts';

const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'];
/** The platform names these too: unions, test codes and "unknown". */
const NO_COUNTRIES = ['EU', 'EZ', 'QO', 'UN', 'XA', 'XB', 'ZZ'];

/** By name in that language. The current code is always among them. */
export function regionOptions(language: Language, current: string) {
  const names = new Intl.DisplayNames(language, { type: 'region', fallback: 'none' });
  const options = LETTERS.flatMap((first) => LETTERS.map((second) => first + second))
    .map((code) => ({ value: code, label: names.of(code) ?? code }))
    .filter(({ value, label }) => label !== value && isCountry(value));
  if (current && !options.some(({ value }) => value === current)) {
    options.push({ value: current, label: current });
  }
  const { compare } = new Intl.Collator(language);
  return options.sort((one, other) => compare(one.label, other.label));
}

/** A retired code, such as DD, is read as its successor, whose name it would list a second time. */
function isCountry(code: string): boolean {
  return !NO_COUNTRIES.includes(code) && new Intl.Locale(`und-${code}`).region === code;
}
