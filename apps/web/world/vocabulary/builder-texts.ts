import { useLanguage } from '#core/preferences/preferences.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { PICTURE_SURFACES } from '#rules/office/catalogue/surface-pictures.ts';
import { defineTexts, type TextKey } from '#rules/texts/text-table.ts';
import { BUILDER_WORDS } from './texts/builder-words.ts';

export const BUILDER_TEXTS = defineTexts(BUILDER_WORDS);

export type BuilderTextKey = TextKey<typeof BUILDER_TEXTS>;

export const ROOM_TYPE_CHOICES = [
  'meeting',
  'workspace',
  'social',
  'executive',
  'focus',
  'lobby',
] as const;

export const FLOOR_MATERIAL_CHOICES = [
  'oakFloor',
  'carpetGray',
  'carpetBlue',
  'floor',
  'rugMajlis',
  ...PICTURE_SURFACES,
] as const;

export const STYLE_CHOICES = ['modern', 'corporate', 'creative', 'gulf', 'majlis', 'cafe'] as const;

export function useBuilderText() {
  const language = useLanguage();
  return { b: useTexts(BUILDER_TEXTS), language, ar: language === 'ar' };
}

/** A value that the table does not know, as a template may bring one, is shown as it is. */
export function builderOptionLabel(
  b: (key: BuilderTextKey) => string,
  prefix: 'roomType' | 'floor' | 'style' | 'edge' | 'material' | 'floorMode',
  value: string,
): string {
  const key = `${prefix}.${value}`;
  return BUILDER_TEXTS.has(key) ? b(key) : value;
}

/** For names that come with a piece, and so stand in no table. */
export function bilingual(ar: boolean, english: string, arabic: string): string {
  return ar ? arabic : english;
}
