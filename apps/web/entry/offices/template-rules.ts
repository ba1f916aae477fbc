import type { Language } from '#contracts/language.ts';
import type { TemplateOffer, WorldTemplatesAnswer } from '#contracts/office/worlds.ts';

export function templatePickerState(answer: WorldTemplatesAnswer | null) {
  if (!answer) return 'loading';
  if (answer.templates.length === 0) return 'noTemplates';
  return answer.canCreate ? 'ready' : 'unavailable';
}

export function cardImageOf({ previewCard, preview }: Partial<TemplateOffer>): string | undefined {
  return previewCard || preview?.replace(/\.(jpg|png|webp)$/, '-card.$1');
}

export function descriptionIn(language: Language, template: TemplateOffer): string {
  return (language === 'ar' && template.descriptionAr) || template.description;
}

export const LONGEST_OFFICE_NAME = 120;

/** A company's own name may be as long, and still leads to a name that can be saved. */
export function defaultOfficeName(companyName: string): string {
  const ending = ' HQ';
  return companyName.slice(0, LONGEST_OFFICE_NAME - ending.length).trimEnd() + ending;
}
