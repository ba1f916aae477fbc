import type { Language } from '#contracts/language.ts';

const DOCS_ORIGIN: string | undefined = import.meta.env.VITE_DOCS_ORIGIN;

/** Help is offered only by a build that was told where the documentation lives. */
export const HAS_DOCS = Boolean(DOCS_ORIGIN);

export function openDocs(language: Language): void {
  window.open(`${DOCS_ORIGIN}/${language === 'ar' ? 'ar/' : ''}`, '_blank', 'noopener');
}
