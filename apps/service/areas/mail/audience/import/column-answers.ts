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
type Table = Pick<Sheet, 'columns' | 'rows'>;

/** What each column says, and how often: whoever imports the file tells what of it means consent. */
export function answersByColumn({ columns, rows }: Table): ColumnAnswers[] {
  return columns.map((column, place) => {
    const cells = rows.map((row) => shortened(row[place]));
    const isDay = dayTest(cells);
    const texts = new Map<string, Answer>();
    const counts = { day: 0, other: 0, empty: 0 };
    for (const cell of cells) {
      if (!cell) counts.empty++;
      else if (isDay(cell)) counts.day++;
      else {
        const known = texts.get(folded(cell)) ?? { kind: 'text', text: cell, count: 0 };
        texts.set(folded(cell), { ...known, count: known.count + 1 });
      }
    }
    const commonFirst = [...texts.values()].sort((one, other) => other.count - one.count);
    counts.other = commonFirst.slice(MOST_TEXTS).reduce((sum, { count }) => sum + count, 0);
    const others = (['day', 'other', 'empty'] as const).flatMap((kind) =>
      counts[kind] > 0 ? { kind, count: counts[kind] } : [],
    );
    return { column, answers: [...commonFirst.slice(0, MOST_TEXTS), ...others] };
  });
}

/** What a row says of its person's consent, by what the member made of the answers. */
export function meaningOfRow(
  { columns, rows }: Table,
  known: readonly ColumnAnswers[],
  wanted: WantsMail,
): (row: readonly string[]) => AnswerMeaning {
  if (wanted.who !== 'column') return () => MEANT_FOR_ALL[wanted.who];
  const place = columns.indexOf(wanted.column);
  const isDay = dayTest(rows.map((row) => shortened(row[place])));
  const answers = known.find(({ column }) => column === wanted.column)?.answers ?? [];
  const texts = new Map(answers.map(({ text = '' }, at) => [folded(text), at]));
  const kinds = new Map(answers.map(({ kind }, at) => [kind, at]));
  return (row) => {
    const cell = shortened(row[place]);
    const kind = isDay(cell) ? 'day' : cell ? 'other' : 'empty';
    const at = (kind === 'other' ? texts.get(folded(cell)) : undefined) ?? kinds.get(kind);
    return wanted.meanings[at ?? -1] ?? 'silent';
  };
}

const MEANT_FOR_ALL = { everybody: 'wants', nobody: 'declines', unsaid: 'silent' } as const;

function shortened(cell = ''): string {
  return cell.trim().slice(0, LONGEST_TEXT);
}

function folded(text: string): string {
  return text.toLowerCase();
}

/** A number alone may be any code: it is a day where all numbers of its column can be one. */
function dayTest(cells: readonly string[]): (cell: string) => boolean {
  const isDated = cells.every((cell) => !/^\d+$/.test(cell) || NUMBERED_DAY.test(cell));
  return (cell) =>
    cell.length <= LONGEST_DAY && (isDated || /\D/.test(cell)) && readDay(cell) !== undefined;
}
