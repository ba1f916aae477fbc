import type { WantsMail } from '#contracts/mail/audience/contact-import-calls.ts';
import type { AnswerMeaning, ColumnAnswers } from '#contracts/mail/audience/contact-imports.ts';
import { readDay } from '#rules/reading/days.ts';
import type { Sheet } from './read-sheet.ts';

/** More than anybody would judge one by one: the rarer ones are counted together. */
const MOST_TEXTS = 8;
const LONGEST_TEXT = 80;
const LONGEST_DAY = 40;
/** How spreadsheets write the days from 2001 to 2036. */
const NUMBERED_DAY = /^(?:3[7-9]|4\d)\d{3}$/;

type Answer = ColumnAnswers['answers'][number];

/** What each column says, and how often: whoever imports the file tells what of it means consent. */
export function answersByColumn({ columns, rows }: Sheet): ColumnAnswers[] {
  return columns.map((column, place) => ({ column, answers: readAnswers(rows, place).answers }));
}

/** What each row says of its person's consent, by what the member made of the answers. */
export function meaningsOfRows(
  { columns, rows }: Sheet,
  { column, meanings }: WantsMail,
): (AnswerMeaning | undefined)[] {
  if (column === undefined) return rows.map(() => meanings[0]);
  const { answers, given } = readAnswers(rows, columns.indexOf(column));
  const others = answers.findIndex(({ kind }) => kind === 'other');
  return given.map((answer) => meanings[answers.indexOf(answer)] ?? meanings[others]);
}

/** The rarer texts are `given`, but stand among the `answers` only as "other". */
function readAnswers(rows: Sheet['rows'], place: number): Record<'answers' | 'given', Answer[]> {
  const cells = rows.map((row) => (row[place] ?? '').trim().slice(0, LONGEST_TEXT));
  const isDay = dayTest(cells);
  const day: Answer = { kind: 'day', count: 0 };
  const other: Answer = { kind: 'other', count: 0 };
  const empty: Answer = { kind: 'empty', count: 0 };
  const texts = new Map<string, Answer>();
  const given = cells.map((cell) => {
    if (!cell) return empty;
    if (isDay(cell)) return day;
    const key = cell.toLowerCase();
    const answer = texts.get(key) ?? { kind: 'text', text: cell, count: 0 };
    texts.set(key, answer);
    return answer;
  });
  for (const answer of given) answer.count++;
  const common = [...texts.values()].sort((one, next) => next.count - one.count);
  for (const { count } of common.splice(MOST_TEXTS)) other.count += count;
  const answers = [...common, day, other, empty].filter(({ count }) => count > 0);
  return { answers, given };
}

/** A number alone may be any code: it is a day where all numbers of its column can be one. */
function dayTest(cells: readonly string[]): (cell: string) => boolean {
  const isDated = cells.every((cell) => !/^\d+$/.test(cell) || NUMBERED_DAY.test(cell));
  return (cell) =>
    cell.length <= LONGEST_DAY && (isDated || /\D/.test(cell)) && readDay(cell) !== undefined;
}
