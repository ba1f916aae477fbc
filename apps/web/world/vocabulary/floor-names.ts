import type { Language } from '#contracts/language.ts';

/** A floor has one name only. These are the usual ones, and those of the templates. */
const ARABIC_NAMES = new Map([
  ['basement', 'الطابق السفلي'],
  ['ground floor', 'الطابق الأرضي'],
  ['first floor', 'الطابق الأول'],
  ['second floor', 'الطابق الثاني'],
  ['third floor', 'الطابق الثالث'],
  ['café', 'المقهى'],
  ['conference floor', 'طابق المؤتمرات'],
  ['executive floor', 'طابق الإدارة'],
  ['front of house', 'طابق الاستقبال'],
  ['garden level', 'طابق الحديقة'],
  ['loft', 'الطابق العلوي'],
  ['studio', 'الاستوديو'],
]);

/** A name of the company's own making stands as it was written. */
export function floorName({ name }: { name: string }, language: Language): string {
  return (language === 'ar' && ARABIC_NAMES.get(name.trim().toLowerCase())) || name;
}
