import type { Language } from '#contracts/language.ts';
import { localeOf } from '#rules/texts/formats.ts';

const NOTHING = '—';

/** A count that is not known yet is no zero. */
export function formatMailNumber(value: number | null | undefined, language: Language): string {
  return value?.toLocaleString(localeOf(language)) ?? NOTHING;
}

/** With one decimal: bounce and complaint rates are judged by tenths of a percent. */
export function formatMailPercent(ratio: number | null | undefined, language: Language): string {
  const style = { style: 'percent', maximumFractionDigits: 1 } as const;
  return ratio?.toLocaleString(localeOf(language), style) ?? NOTHING;
}

/** "vip, news, , vip" names two things. */
export function splitCommaList(text: string): string[] {
  const pieces = text.split(/[,،]/).map((piece) => piece.trim());
  return [...new Set(pieces.filter(Boolean))];
}
