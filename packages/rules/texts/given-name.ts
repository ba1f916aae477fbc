import { foldSpelling } from './search-matching.ts';

const TITLES =
  /^(?:(?:dr|prof|mr|mrs|ms)(?:\.\s*|\s+)|eng\.\s*|(?:أ\s*\.\s*)?[دأم]\s*[./]\s*|(?:ال)?(?:دكتور|مهندس|[أا]ستاذ)ة?\s+)+(?=\p{L})/iu;
/** Servant of, father of, son of: half a name each. */
const HALVES = new Set(
  `عبد امه ابو ابا ابي ام ابن بن بنت ذو رب
  abd abdu abdul abdal abdel abu abou um umm ibn bin bint al el`.split(/\s+/),
);
const SECOND_HALVES = new Set(['الله', 'الدين']);

/** What somebody is called by: «عبد الرحمن», where the first word alone would be a slur. */
export function givenName(name: string): string {
  const words = withoutTitle(name).split(/\s+/);
  let end = words.findIndex((word) => !HALVES.has(foldSpelling(word))) + 1;
  if (SECOND_HALVES.has(words[end] ?? '')) end += 1;
  return words.slice(0, end || words.length).join(' ');
}

/** Names each by their given name, and whole where another of these people has the same one. */
export function givenNamesIn(names: readonly string[]): (name: string) => string {
  return (name) => {
    const given = givenName(name);
    return names.some((one) => one !== name && givenName(one) === given) ? name : given;
  };
}

export function withoutTitle(name: string): string {
  return name.trim().replace(TITLES, '');
}

/** "Dr. " of "Dr. Lina Haddad", and mostly nothing. */
export function titleAtStart(text: string): string {
  return TITLES.exec(text)?.[0] ?? '';
}
