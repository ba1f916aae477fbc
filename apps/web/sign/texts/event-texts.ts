/*
 * Turns an envelope's events into readable lines. Titles are sought in the main table, then among
 * the delivery words, and end at `ev_unknown`; a method without words gives null, so the caller
 * can leave it out.
 */
import type { Language } from '#contracts/language.ts';
import type { EnvelopeEvent } from '#contracts/sign/sign.ts';
import { defineTexts } from '#core/texts/text-table.ts';
import { DELIVERY_WORDS } from './delivery/delivery-words.ts';
import { SIGN_TEXTS } from './main-texts.ts';

const DELIVERY_TEXTS = defineTexts(DELIVERY_WORDS);

export function eventTitle({ type }: Pick<EnvelopeEvent, 'type'>, language: Language): string {
  // Text keys hold no dot: `envelope.sent` becomes `ev_envelope_sent`.
  const key = `ev_${type.replace('.', '_')}`;
  if (SIGN_TEXTS.has(key)) return SIGN_TEXTS.text(language, key);
  return DELIVERY_TEXTS.has(key)
    ? DELIVERY_TEXTS.text(language, key)
    : SIGN_TEXTS.text(language, 'ev_unknown');
}

/** How the person proved who they are, where the event says so. */
export function eventMethod({ summary }: EnvelopeEvent, language: Language): string | null {
  const key = `auth_${summary.method}`;
  return SIGN_TEXTS.has(key) ? SIGN_TEXTS.text(language, key) : null;
}
