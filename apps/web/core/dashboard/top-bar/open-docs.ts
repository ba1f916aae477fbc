import type { Language } from '#contracts/language.ts';

const DOCS_ORIGIN: string = import.meta.env.VITE_DOCS_ORIGIN ?? 'https://docs.velkari.example';

export function openDocs(language: Language): void {
  window.open(`${DOCS_ORIGIN}/${language === 'ar' ? 'ar/' : ''}`, '_blank', 'noopener');
}
