export const LANGUAGES = ['en', 'ar'] as const;

export type Language = (typeof LANGUAGES)[number];

/** The page behind the link opens in the language of the words that bring it. */
export function linkIn(language: Language, link: string): string {
  const address = new URL(link);
  address.searchParams.set('lang', language);
  return address.href;
}
