import { addDays } from '#contracts/calendar-days.ts';
import { readDay } from '#rules/reading/days.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import { nextMondayAfter, nextWeekdayAfter } from './due-rules.ts';

const ARABIC_WEEKDAYS = ['الأحد', 'الاثنين', 'الثلاثاء', 'الأربعاء', 'الخميس', 'الجمعة', 'السبت'];
const ENGLISH_WEEKDAYS = [
  'sunday',
  'monday',
  'tuesday',
  'wednesday',
  'thursday',
  'friday',
  'saturday',
];

const SHORT_WEEKDAYS = ENGLISH_WEEKDAYS.map((name) => name.slice(0, 3));
const WEEKDAYS = [
  ...ARABIC_WEEKDAYS,
  'الاحد',
  'الإثنين',
  'الأثنين',
  'الاربعاء',
  ...ENGLISH_WEEKDAYS,
  ...SHORT_WEEKDAYS,
];
/** «الخميس القادم» is the next one, as «الخميس» is. */
const COMING = '(?:القادم|المقبل|الجاي)[ةه]?';

export type DayRule = [
  RegExp,
  (today: string, ...groups: (string | undefined)[]) => string | undefined,
];

const DIGITS = '[\\d٠-٩۰-۹]';
/** "31/12", "31.12.", "31/12/2026" and "2026-12-31", but neither "3.5" nor "10-12". */
const WRITTEN_DAY = [
  `(${DIGITS}{1,2}/${DIGITS}{1,2})`,
  `(${DIGITS}{1,2}\\.${DIGITS}{1,2})\\.`,
  `(${DIGITS}{1,2}([/.-])${DIGITS}{1,2}\\4${DIGITS}{4})`,
  `(${DIGITS}{4}-${DIGITS}{2}-${DIGITS}{2})`,
].join('|');
const ALWAYS = '24/7';

export const DAY_RULES: DayRule[] = [
  [
    standingAlone('بعد (?:باجر|بكره|بكرة|غد|غدا|غداً|غدًا)|(?:the +)?day after tomorrow'),
    (today) => addDays(today, 2),
  ],
  [standingAlone('اليوم|today'), (today) => today],
  [standingAlone('باجر|بكره|بكرة|غدا|غداً|غدًا|tomorrow'), (today) => addDays(today, 1)],
  [standingAlone('ال[اأ]سبوع (?:الجاي|القادم)|next week'), nextMondayAfter],
  [standingAlone(`(?:يوم\\s+)?(${WEEKDAYS.join('|')})(?:\\s+${COMING})?`), comingWeekday],
  [standingAlone(WRITTEN_DAY), writtenDay],
];

export interface NamedDay {
  day: string;
  start: number;
  end: number;
}

/**
 * The day that a line names between blanks, with the blank before it. Of several, the one counts
 * whose rule comes last. `isMeant` may refuse one.
 */
export function dayNamedIn(
  line: string,
  today: string,
  isMeant: (day: string, words: string, after: string) => boolean,
  rules: readonly DayRule[] = DAY_RULES,
): NamedDay | undefined {
  let found: NamedDay | undefined;
  // "Day after tomorrow" must not be read as "tomorrow" as well.
  let unread = line;
  for (const [pattern, dayOf] of rules) {
    for (const match of unread.matchAll(new RegExp(pattern, 'gi'))) {
      const [words, ...groups] = match;
      const [day, end] = [dayOf(today, ...groups), match.index + words.length];
      if (!day || !isMeant(day, words, unread.slice(end))) continue;
      found = { day, start: match.index, end };
      unread = unread.slice(0, found.start) + ' '.repeat(words.length) + unread.slice(end);
      break;
    }
  }
  return found;
}

/** Keeps the length of the text, so that positions carry over to the original. */
function foldForMatch(text: string): string {
  return text
    .replace(/./gsu, (letter) => letter.toLocaleLowerCase().slice(0, letter.length))
    .replace(/[أإآ]/g, 'ا')
    .replaceAll('ة', 'ه')
    .replaceAll('ى', 'ي');
}

export function standingAlone(pattern: string): RegExp {
  return new RegExp(`\\s(?:${pattern})(?=\\s)`, 'i');
}

/** "3/4 inch" is written as "3/4 with Ana" is. */
export function mayBeFraction(words: string, after: string): boolean {
  const [part = 0, whole = 0] = toLatinDigits(words).split('/').map(Number);
  return part < whole && /^\s+\p{L}/u.test(after);
}

function comingWeekday(today: string, name = ''): string {
  const folded = foldForMatch(name);
  const arabic = ARABIC_WEEKDAYS.map(foldForMatch).indexOf(folded);
  return nextWeekdayAfter(today, arabic < 0 ? SHORT_WEEKDAYS.indexOf(folded.slice(0, 3)) : arabic);
}

/** Nothing for what is no day, as "13/13". */
function writtenDay(today: string, ...forms: (string | undefined)[]): string | undefined {
  const written = toLatinDigits(forms.find(Boolean) ?? '');
  if (written === ALWAYS) return undefined;
  if (/\d{4}/.test(written)) return readDay(written);
  const year = Number(today.slice(0, 4));
  const coming = [year, year + 1].map((one) => readDay(`${written.replace('.', '/')}/${one}`));
  return coming.find((day) => day !== undefined && day >= today);
}
