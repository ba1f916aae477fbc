import { addDays } from '#contracts/calendar-days.ts';
import type { Named, TaskPriority } from '#contracts/work/work.ts';
import { nextMondayAfter, nextWeekdayAfter } from '#rules/work/due-rules.ts';

export interface QuickAdd {
  name: string;
  memberId?: string;
  memberName?: string;
  projectId?: string;
  projectName?: string;
  priority?: TaskPriority;
  dueOn?: string;
}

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
const WEEKDAYS = [...ARABIC_WEEKDAYS, 'الاحد', 'الاربعاء', ...ENGLISH_WEEKDAYS, ...SHORT_WEEKDAYS];

const PRIORITY_WORDS: [TaskPriority, string[]][] = [
  ['urgent', ['urgent', 'عاجلة', 'عاجل']],
  ['high', ['high', 'عالية', 'عاليه']],
  ['low', ['low', 'منخفضة', 'منخفضه']],
  ['normal', ['normal', 'عادية']],
];
const PRIORITY = standingAlone(`!(${PRIORITY_WORDS.flatMap(([, words]) => words).join('|')})`);

type DayRule = [RegExp, (today: string, ...groups: string[]) => string | undefined];

/** Each takes its words out of the line; of several, the last in this list sets the day. */
const DAY_RULES: DayRule[] = [
  [
    standingAlone('بعد (?:باجر|بكره|بكرة|غد|غدا|غداً|غدًا)|day after tomorrow'),
    (today) => addDays(today, 2),
  ],
  [standingAlone('اليوم|today'), (today) => today],
  [standingAlone('باجر|بكره|بكرة|غدا|غداً|غدًا|tomorrow'), (today) => addDays(today, 1)],
  [standingAlone('ال[اأ]سبوع (?:الجاي|القادم)|next week'), nextMondayAfter],
  [standingAlone(`(?:يوم\\s+)?(${WEEKDAYS.join('|')})`), comingWeekday],
  [standingAlone('(\\d{1,2})[/.-](\\d{1,2})'), comingDate],
];

/** Keeps the length of the text, so that positions carry over to the original. */
function foldForMatch(text: string): string {
  return text
    .replace(/./gsu, (letter) => letter.toLocaleLowerCase().slice(0, letter.length))
    .replace(/[أإآ]/g, 'ا')
    .replaceAll('ة', 'ه')
    .replaceAll('ى', 'ي');
}

export function parseQuickAdd(
  text: string,
  today: string,
  people: readonly { memberId: string; name: string }[],
  projects: readonly Named[],
): QuickAdd {
  const line = new Line(text);
  const person = line.takeNamed('@', people);
  const project = line.takeNamed('#', projects);
  const priorityWord = line.take(PRIORITY)?.[0]?.toLowerCase() ?? '';
  const priority = PRIORITY_WORDS.find(([, words]) => words.includes(priorityWord))?.[0];
  let dueOn: string | undefined;
  for (const [pattern, dayOf] of DAY_RULES) {
    const groups = line.take(pattern);
    if (groups) dueOn = dayOf(today, ...groups) ?? dueOn;
  }
  return {
    name: line.rest(),
    memberId: person?.memberId,
    memberName: person?.name,
    projectId: project?.id,
    projectName: project?.name,
    priority,
    dueOn,
  };
}

/** What is left of the typed text. */
class Line {
  #text: string;

  constructor(text: string) {
    this.#text = ` ${text} `;
  }

  /** Removes the first match, and gives its groups. */
  take(pattern: RegExp): string[] | undefined {
    const groups = pattern.exec(this.#text)?.slice(1);
    this.#text = this.#text.replace(pattern, ' ');
    return groups;
  }

  /** The longest whole name after the first `sign`, else the first name that begins like the word. */
  takeNamed<Item extends { name: string }>(sign: string, items: readonly Item[]): Item | undefined {
    const at = this.#text.indexOf(sign);
    if (at < 0) return undefined;
    const after = foldForMatch(this.#text.slice(at + 1));
    const word = after.slice(0, after.search(/\s/));
    const whole = items
      .toSorted((a, b) => b.name.length - a.name.length)
      .find(({ name }) => after.startsWith(foldForMatch(name)));
    const item = whole ?? items.find(({ name }) => word && foldForMatch(name).startsWith(word));
    if (!item) return undefined;
    const end = at + 1 + (whole?.name ?? word).length;
    this.#text = `${this.#text.slice(0, at)} ${this.#text.slice(end)}`;
    return item;
  }

  rest(): string {
    return this.#text.replace(/\s+/g, ' ').trim();
  }
}

function standingAlone(pattern: string): RegExp {
  return new RegExp(`\\s(?:${pattern})(?=\\s)`, 'i');
}

function comingWeekday(today: string, name = ''): string {
  const folded = foldForMatch(name);
  const arabic = ARABIC_WEEKDAYS.map(foldForMatch).indexOf(folded);
  return nextWeekdayAfter(today, arabic < 0 ? SHORT_WEEKDAYS.indexOf(folded.slice(0, 3)) : arabic);
}

/** Whether the month has that many days is for the service to say. */
function comingDate(today: string, day = '', month = ''): string | undefined {
  const isUpTo = (digits: string, most: number) => Number(digits) >= 1 && Number(digits) <= most;
  if (!isUpTo(day, 31) || !isUpTo(month, 12)) return undefined;
  const inYear = (year: number) => `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
  const year = Number(today.slice(0, 4));
  return inYear(inYear(year) < today ? year + 1 : year);
}
