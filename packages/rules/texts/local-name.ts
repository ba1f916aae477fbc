import type { Language } from '#contracts/language.ts';

interface Named {
  name?: string;
  nameAr?: string | null;
}

/** Rooms, templates and furniture may have an Arabic name beside the one that they always have. */
export function localName<Thing extends Named>(
  language: Language,
  thing: Thing,
): Thing['name'] | string {
  return (language === 'ar' && thing.nameAr) || thing.name;
}
