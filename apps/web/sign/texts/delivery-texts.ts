/*
 * Gives the words for the state of a delivery, the reason it failed and the advice on what to do
 * next. Reasons have a table of their own, and the hook binds both tables to the current language,
 * keeping the same object until the language changes.
 */
import { useMemo } from 'react';
import type { Language } from '#contracts/language.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { isRetryableReason } from '#rules/sign/delivery-problems.ts';
import { defineTexts, type TextKey, type TextValues } from '#rules/texts/text-table.ts';
import { DELIVERY_WORDS } from './delivery/delivery-words.ts';
import { REASON_WORDS } from './delivery/reason-words.ts';

const SIGN_DELIVERY_TEXTS = defineTexts(DELIVERY_WORDS, { missingValue: 'keep' });
const DELIVERY_REASON_TEXTS = defineTexts(REASON_WORDS);

export type DeliveryTextKey = TextKey<typeof SIGN_DELIVERY_TEXTS>;

/**
 * Someone who has left the company is tested first, because that case has its own advice whatever
 * `isRetryableReason` would say.
 */
function deliveryNextStep(language: Language, reason: string | null): string {
  if (reason === 'left_company') return SIGN_DELIVERY_TEXTS.text(language, 'nextAfterLeaving');
  return SIGN_DELIVERY_TEXTS.text(
    language,
    isRetryableReason(reason) ? 'nextWithRetry' : 'nextWithoutRetry',
  );
}

/**
 * Null and codes without words both read as `provider`, so a new code from the service still gives
 * a sentence.
 */
export function deliveryReason(language: Language, code: string | null): string {
  const isKnown = code !== null && DELIVERY_REASON_TEXTS.has(code);
  return DELIVERY_REASON_TEXTS.text(language, isKnown ? code : 'provider');
}

function signDeliveryText(language: Language) {
  return {
    language,
    t: (key: DeliveryTextKey, values?: TextValues) =>
      SIGN_DELIVERY_TEXTS.text(language, key, values),
    has: SIGN_DELIVERY_TEXTS.has,
    reason: (code: string | null) => deliveryReason(language, code),
    next: (code: string | null) => deliveryNextStep(language, code),
  };
}

export function useSignDeliveryText() {
  const language = useLanguage();
  return useMemo(() => signDeliveryText(language), [language]);
}
