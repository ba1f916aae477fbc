/*
 * Checks and converts what is typed or picked in the support settings fields. Most checks apply
 * patterns and limits from the shared contracts, so the rules have one source. Tag text goes
 * through parseTags first, both for checking and for building an action.
 */
import { isDay } from '#contracts/calendar-days.ts';
import { SHORTCUT_PATTERN } from '#contracts/support/knowledge.ts';
import { SUPPORT_PICTURE_TYPES } from '#contracts/support/support.ts';
import { SECURE_LINK } from '#contracts/support/widget.ts';
import { isWidgetColour } from '#contracts/support/widget-colours.ts';
import { MAX_SUPPORT_PICTURE_BYTES } from '#contracts/uploads.ts';
import { SUPPORT_TAG_PATTERN } from '#rules/support/tag-rules.ts';

const MAX_TAGS = 10;

export type ImageProblem = 'type' | 'empty' | 'size';

export const isHexColour = isWidgetColour;
export const isCalendarDate = isDay;

export function isSecureLink(text: string): boolean {
  return SECURE_LINK.test(text);
}

export function isShortcut(text: string): boolean {
  return SHORTCUT_PATTERN.test(text);
}

export function isTag(text: string): boolean {
  return SUPPORT_TAG_PATTERN.test(text);
}

/**
 * Splits on spaces, Latin and Arabic commas, and ignores case: "VIP, vip،Refund" gives vip and
 * refund.
 */
export function parseTags(text: string): string[] {
  const parts = text.toLowerCase().split(/[\s,،]+/);
  return [...new Set(parts.filter(Boolean))];
}

/**
 * Returns the first problem found: type, then emptiness, then size. A file of exactly the maximum
 * size passes.
 */
export function checkImageFile({ type, size }: Pick<File, 'type' | 'size'>): ImageProblem | null {
  if (!SUPPORT_PICTURE_TYPES.includes(type)) return 'type';
  if (size === 0) return 'empty';
  return size > MAX_SUPPORT_PICTURE_BYTES ? 'size' : null;
}

/**
 * Duplicates are merged before counting, so ten different tags pass and eleven do not. Empty text
 * has no tags and is valid.
 */
export function areTagsValid(text: string): boolean {
  const tags = parseTags(text);
  return tags.length <= MAX_TAGS && tags.every(isTag);
}

/** To be spread into actions, which hold only what is set. */
export function tagAction(text: string): { addTags?: string[] } {
  const addTags = parseTags(text);
  return addTags.length > 0 ? { addTags } : {};
}
