import type { Language } from '#contracts/language.ts';
import { AGREEMENT_WORDS } from '#rules/sign/agreement-words.ts';
import { WAITING_WORDS } from '#rules/sign/waiting-words.ts';
import {
  defineTexts,
  fillPlaceholders,
  gatherWords,
  type TextKey,
  type TextValues,
} from '#rules/texts/text-table.ts';
import { COMMON_ERROR_WORDS } from './common-error-words.ts';
import { COMMON_WORDS } from './common-words.ts';
import { DELIVERY_WORDS } from './delivery/delivery-words.ts';
import { CEREMONY_WORDS } from './main/ceremony-words.ts';
import { DETAIL_WORDS } from './main/detail-words.ts';
import { IDENTITY_WORDS } from './main/identity-words.ts';
import { LIST_WORDS } from './main/list-words.ts';
import { PREPARE_WORDS } from './main/prepare-words.ts';
import { SETTINGS_WORDS } from './main/settings-words.ts';
import { SHARED_WORDS } from './main/shared-words.ts';

const { words } = gatherWords(SHARED_WORDS)
  .and(COMMON_WORDS)
  .and(WAITING_WORDS)
  .and(LIST_WORDS)
  .and(AGREEMENT_WORDS)
  .and(DETAIL_WORDS)
  .and(COMMON_ERROR_WORDS)
  .and(IDENTITY_WORDS)
  .and(CEREMONY_WORDS)
  .and(SETTINGS_WORDS)
  .and(PREPARE_WORDS);

// Both have a `copyLink`; here it is the link for signing.
export const SIGN_TEXTS = defineTexts({ ...DELIVERY_WORDS, ...words });

export type SignTextKey = TextKey<typeof SIGN_TEXTS>;
export type SignText = (key: SignTextKey, values?: TextValues) => string;

export const hasSignText = SIGN_TEXTS.has;

/**
 * Keys are often put together from the service's words: one that is unknown gives no text. A
 * placeholder without a value stays as it is written.
 */
export function signTextFor(language: Language): SignText {
  return (key, values) =>
    hasSignText(key)
      ? fillPlaceholders(language, SIGN_TEXTS.of(language)[key], values, 'keep')
      : '';
}
