import type { Language } from '#contracts/language.ts';
import { mailText, withoutDirections } from '#rules/texts/bidi.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

const LONGEST_SENDER_NAME = 60;
const SENDER = defineTexts({ via: ['{name} via Velkari Sign', '{name} عبر Velkari Sign'] });

// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is taken out
const CONTROLS = /[\u0000-\u001f\u007f\u202a-\u202e\u2066-\u2069]/g;
const MAIL_HEADER_MARKS = /["<>@,;:\\()[\]]/g;

/** `max` counts code points, so that no character is cut in half. */
export function cleanDisplayText(text: string, max: number): string {
  const oneLine = text.replace(CONTROLS, ' ').replace(/\s+/g, ' ').trim();
  return [...oneLine].slice(0, max).join('').trim();
}

export function senderDisplayName(name: string, language: Language): string {
  const cleaned = cleanSenderName(name);
  return cleaned
    ? withoutDirections(SENDER.text(language, 'via', { name: cleaned }))
    : 'Velkari Sign';
}

/** The same within a mail, where a name in the other script keeps its full stop. */
export function senderLine(name: string, language: Language): string {
  const cleaned = cleanSenderName(name);
  return cleaned ? mailText(SENDER, language, 'via', { name: cleaned }) : 'Velkari Sign';
}

function cleanSenderName(name: string): string {
  return cleanDisplayText(name.replace(MAIL_HEADER_MARKS, ' '), LONGEST_SENDER_NAME);
}
