import { addDays } from '#contracts/calendar-days.ts';
import type { AssigneeScope, Named, TaskPriority } from '#contracts/work/work.ts';
import { readDay } from '#rules/reading/days.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import { nameAtStart } from '#rules/texts/names-in-text.ts';
import { nextMondayAfter, nextWeekdayAfter } from '#rules/work/due-rules.ts';

export interface QuickAdd {
  name: string;
  memberId?: string;
  memberName?: string;
  projectId?: string;
  projectName?: string;
  priority?: TaskPriority;
  dueOn?: string;
  /** What the line names, but several fit. Until one is chosen, the words stay in the name. */
  unclear?: Unclear;
}

export interface Unclear {
  /** As in the line: "@Ben", "3/4". */
  typed: string;
  /** A day is its own id and name. */
  options: readonly Named[];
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

const PRIORITY_WORDS: [TaskPriority, string[]][] = [
  ['urgent', ['urgent', 'عاجلة', 'عاجل']],
  ['high', ['high', 'عالية', 'عاليه']],
  ['low', ['low', 'منخفضة', 'منخفضه']],
  ['normal', ['normal', 'عادية']],
];
const PRIORITY = standingAlone(`!(${PRIORITY_WORDS.flatMap(([, words]) => words).join('|')})`);

type DayRule = [RegExp, (today: string, ...groups: (string | undefined)[]) => string | undefined];

const DIGITS = '[\\d٠-٩۰-۹]';
/** "31/12", "31.12.", "31/12/2026" and "2026-12-31", but neither "3.5" nor "10-12". */
const WRITTEN_DAY = [
  `(${DIGITS}{1,2}/${DIGITS}{1,2})`,
  `(${DIGITS}{1,2}\\.${DIGITS}{1,2})\\.`,
  `(${DIGITS}{1,2}([/.-])${DIGITS}{1,2}\\4${DIGITS}{4})`,
  `(${DIGITS}{4}-${DIGITS}{2}-${DIGITS}{2})`,
].join('|');
const ALWAYS = '24/7';

/** Of several days in a line, the last in this list counts, and the others stay in the name. */
const DAY_RULES: DayRule[] = [
  [
    standingAlone('بعد (?:باجر|بكره|بكرة|غد|غدا|غداً|غدًا)|day after tomorrow'),
    (today) => addDays(today, 2),
  ],
  [standingAlone('اليوم|today'), (today) => today],
  [standingAlone('باجر|بكره|بكرة|غدا|غداً|غدًا|tomorrow'), (today) => addDays(today, 1)],
  [standingAlone('ال[اأ]سبوع (?:الجاي|القادم)|next week'), nextMondayAfter],
  [standingAlone(`(?:يوم\\s+)?(${WEEKDAYS.join('|')})(?:\\s+${COMING})?`), comingWeekday],
  [standingAlone(WRITTEN_DAY), writtenDay],
];

/** Keeps the length of the text, so that positions carry over to the original. */
function foldForMatch(text: string): string {
  return text
    .replace(/./gsu, (letter) => letter.toLocaleLowerCase().slice(0, letter.length))
    .replace(/[أإآ]/g, 'ا')
    .replaceAll('ة', 'ه')
    .replaceAll('ى', 'ي');
}

/** `chosen` settles what was unclear: an id, or the typed words where they are to stay as they are. */
export function parseQuickAdd(
  text: string,
  today: string,
  people: AssigneeScope['items'],
  projects: readonly Named[],
  chosen: readonly string[] = [],
): QuickAdd {
  const line = new Line(text, chosen);
  const colleagues = people.map(({ memberId, name }) => ({ id: memberId, name }));
  const person = line.takeNamed('@', colleagues);
  const project = line.takeNamed('#', projects);
  const priorityWord = line.take(PRIORITY)?.[0]?.toLowerCase() ?? '';
  const priority = PRIORITY_WORDS.find(([, words]) => words.includes(priorityWord))?.[0];
  const dueOn = line.takeDay(today);
  return {
    name: line.rest(),
    memberId: person?.id,
    memberName: person?.name,
    projectId: project?.id,
    projectName: project?.name,
    priority,
    dueOn,
    unclear: line.unclear,
  };
}

/**
 * Those that "#name" may mean. Where its first word begins more names than are given at once, the
 * words behind it tell which one.
 */
export async function projectsNamedIn(
  line: string,
  search: (text: string) => Promise<{ items: Named[]; hasMore: boolean }>,
): Promise<Named[]> {
  const [first = '', ...others] = /#(\S.*)/.exec(line)?.[1]?.trim().split(/\s+/) ?? [];
  if (!first) return [];
  let text = first;
  let { items: found, hasMore } = await search(text);
  for (const word of others) {
    if (!hasMore) break;
    text += ` ${word}`;
    const answer = await search(text);
    found = [...found, ...answer.items];
    hasMore = answer.hasMore;
  }
  return found;
}

/** What is left of the typed text. */
class Line {
  unclear: Unclear | undefined;
  #text: string;
  readonly #chosen: readonly string[];

  constructor(text: string, chosen: readonly string[]) {
    this.#text = ` ${text} `;
    this.#chosen = chosen;
  }

  /** Removes the first match, and gives its groups. */
  take(pattern: RegExp): string[] | undefined {
    const groups = pattern.exec(this.#text)?.slice(1);
    this.#text = this.#text.replace(pattern, ' ');
    return groups;
  }

  takeDay(today: string): string | undefined {
    let found: { day: string; at: number; end: number } | undefined;
    let unclear: Unclear | undefined;
    // "Day after tomorrow" must not be read as "tomorrow" as well.
    let unread = this.#text;
    for (const [pattern, dayOf] of DAY_RULES) {
      for (const match of unread.matchAll(new RegExp(pattern, 'gi'))) {
        const [words, ...groups] = match;
        const day = dayOf(today, ...groups);
        if (!day) continue;
        const end = match.index + words.length;
        if (mayBeFraction(words, unread.slice(end)) && !this.#chosen.includes(day)) {
          unclear ??= { typed: words.trim(), options: [{ id: day, name: day }] };
          continue;
        }
        found = { day, at: match.index, end };
        unread = unread.slice(0, found.at) + ' '.repeat(words.length) + unread.slice(found.end);
        break;
      }
    }
    if (found) this.#text = this.#text.slice(0, found.at) + this.#text.slice(found.end);
    else if (unclear && !this.#chosen.includes(unclear.typed)) this.unclear ??= unclear;
    return found?.day;
  }

  /** Whom or what the words after the first `sign` name. One inside a word belongs to an address. */
  takeNamed(sign: '@' | '#', items: readonly Named[]): Named | undefined {
    const at = this.#text.search(new RegExp(`(?<![\\p{L}\\p{N}._-])${sign}`, 'u'));
    const found = at < 0 ? undefined : nameAtStart(this.#text.slice(at + 1), items);
    if (!found) return undefined;
    const end = at + 1 + found.end;
    const typed = this.#text.slice(at, end);
    const { items: options } = found;
    const item =
      options.length > 1 ? options.find(({ id }) => this.#chosen.includes(id)) : options[0];
    if (item) this.#text = `${this.#text.slice(0, at)} ${this.#text.slice(end)}`;
    else if (!this.#chosen.includes(typed)) this.unclear ??= { typed, options };
    return item;
  }

  rest(): string {
    return this.#text.replace(/\s+/g, ' ').trim();
  }
}

function standingAlone(pattern: string): RegExp {
  return new RegExp(`\\s(?:${pattern})(?=\\s)`, 'i');
}

/** "3/4 inch" is written as "3/4 with Ana" is. */
function mayBeFraction(words: string, after: string): boolean {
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
