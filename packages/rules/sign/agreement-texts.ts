import type { Language } from '#contracts/language.ts';
import type { EnvelopeEvent } from '#contracts/sign/sign.ts';
import { defineTexts, gatherWords, type TextValues } from '#rules/texts/text-table.ts';
import { AGREEMENT_WORDS } from './agreement-words.ts';
import { WAITING_WORDS } from './waiting-words.ts';

const TEXTS = defineTexts(gatherWords(WAITING_WORDS).and(AGREEMENT_WORDS).words);

/** Keys are often put together from an agreement's fields: one that is unknown gives no text. */
export function agreementTextFor(language: Language) {
  return (key: string, values?: TextValues) =>
    TEXTS.has(key) ? TEXTS.text(language, key, values) : '';
}

export function eventTitle({ type }: Pick<EnvelopeEvent, 'type'>, language: Language): string {
  const key = `ev_${type.replace('.', '_')}`;
  return TEXTS.text(language, TEXTS.has(key) ? key : 'ev_unknown');
}

/** How the person proved who they are, where the event says so. */
export function eventMethod({ summary }: EnvelopeEvent, language: Language): string | null {
  const s = agreementTextFor(language);
  const { method, host } = summary;
  const facts = [s(`auth_${method}`), method && host && s('ev_host', { host: String(host) })];
  return facts.filter(Boolean).join(' · ') || null;
}

/** Who acted for the company. */
export function eventActor({ summary }: EnvelopeEvent, language: Language): string | null {
  const { by } = summary;
  return by ? agreementTextFor(language)('ev_by', { name: String(by) }) : null;
}
