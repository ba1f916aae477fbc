/*
 * Answers a request to the mail assistant from fixed sentences and pattern matching alone. The
 * action decides first: two are refused, two get a fixed reply, and only the rest look at the
 * text. That text is cut into sentences once, which are then either shortened to a summary or
 * searched for requests.
 */
import type { output } from 'zod';
import type {
  MailAssistantAnswer,
  MailAssistantRequest,
} from '#contracts/mailbox/hand-off-calls.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { conflict } from '#service/frame/refusals.ts';

const TEXTS = defineTexts({
  asks: ['The latest message asks for this:', 'تطلب الرسالة الأخيرة ما يلي:'],
  asksNothing: ['The latest message asks for nothing.', 'لا تتضمن الرسالة الأخيرة أي طلب.'],
  draft_reply: [
    'Thank you for your message. I will look into it and come back to you shortly.',
    'شكرًا لرسالتكم. سأراجع الأمر وأعود إليكم قريبًا.',
  ],
  follow_up: [
    'I am following up on our last exchange. Is there anything else that you need?',
    'أتابع معكم مراسلتنا الأخيرة. هل من أمر آخر تحتاجون إليه؟',
  ],
});

/**
 * Without the `g` flag `test` keeps no position between sentences. A question mark in either
 * script is enough, so "Can we meet?" counts without any of the words.
 */
const REQUEST = /please|could you|would you|نرجو|يرجى|[?؟]/i;

/** There is no language model: it picks sentences from the mail, and refuses to rewrite one. */
export function assist(
  { action, language }: output<typeof MailAssistantRequest>,
  text: string,
): MailAssistantAnswer {
  if (action === 'translate' || action === 'improve')
    throw conflict('AI_UNAVAILABLE', 'The local service has no language model.');
  if (action === 'draft_reply' || action === 'follow_up')
    return { text: TEXTS.text(language, action) };
  // Greetings and signatures do not end as sentences do.
  const sentences = text.split(/(?<=[.!?؟])\s+|\n+/).filter((one) => /[.!?؟]$/.test(one));
  // With no sentence found, the first 300 characters stand in.
  if (action === 'summarize')
    return { text: sentences.slice(0, 3).join(' ') || text.slice(0, 300) };
  // "Please reply by Friday." becomes an item with the `dueHint` "Friday"; without such a word it
  // is undefined.
  const items = sentences
    .filter((one) => REQUEST.test(one))
    .map((title) => ({ title, dueHint: /\bby (\w+day|tomorrow)/i.exec(title)?.[1] }));
  return { text: TEXTS.text(language, items.length ? 'asks' : 'asksNothing'), items };
}
