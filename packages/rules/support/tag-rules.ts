export { SUPPORT_TAG_PATTERN } from '#contracts/support/support.ts';

/** One more than a tag may have, for a typed "#". */
export const TAG_INPUT_LENGTH = 41;

export function normalizeTag(text: string): string {
  return text.trim().toLowerCase().replace(/^#/, '');
}
