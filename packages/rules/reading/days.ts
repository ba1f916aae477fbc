import { isDay } from '#contracts/calendar-days.ts';
import { DAY_MS } from '#contracts/durations.ts';
import { toLatinDigits, withoutMarks } from '#rules/reading/typed-digits.ts';

/** Spreadsheets count days from here. Four digits are rather a year. */
const SPREADSHEET_START_MS = Date.UTC(1899, 11, 30);
const SPREADSHEET_DAY = /^\d{5}(?:[.,]\d+)?$/;
const YEAR_FIRST = /^(\d{4})([-/.]?)(\d{1,2})\2(\d{1,2})(?=$|[T\s])/;
const YEAR_LAST = /^(\d{1,2})\s*[-/.]\s*(\d{1,2})\s*[-/.]\s*(\d{4}|\d{2})(?=$|[T\s,])/;

/** Whose names for the months offices write. */
const LANGUAGES =
  'en en-GB de fr es pt it nl sv da nb fi pl cs sk hu ro hr sl tr et lv lt ru uk bg el ar ar-LB ar-DZ ar-MA'.split(
    ' ',
  );

/** A day in any of the ways in which people and spreadsheets write it, as YYYY-MM-DD. */
export function readDay(written: string, { monthFirst = false } = {}): string | undefined {
  const text = withoutMarks(toLatinDigits(written))
    .trim()
    .replace(/\s*(?:هـ?|م)\.?$/, '');
  if (SPREADSHEET_DAY.test(text)) {
    const ms = SPREADSHEET_START_MS + Math.floor(Number.parseInt(text, 10)) * DAY_MS;
    return new Date(ms).toISOString().slice(0, 10);
  }
  const [, year, , month = '', day = ''] = YEAR_FIRST.exec(text) ?? [];
  if (year) return dayOf(year, month, day);
  const [, first = '', second = '', end] = YEAR_LAST.exec(text) ?? [];
  if (!end) return readNamedDay(text);
  // What cannot be a month is none, whatever the others in the column are.
  const isMonthFirst = Number(second) > 12 || (monthFirst && Number(first) <= 12);
  return isMonthFirst ? dayOf(end, first, second) : dayOf(end, second, first);
}

/**
 * What the days of a column tell. Nothing where either number could be the month in all of them: then
 * the day comes first, as in most countries.
 */
export function isMonthFirst(column: readonly string[]): boolean | undefined {
  const days = column.map((cell) => YEAR_LAST.exec(toLatinDigits(cell.trim())) ?? []);
  if (days.some(([, , second]) => Number(second) > 12)) return true;
  // With points, the day comes first everywhere.
  const isTold = days.some(([day, first]) => Number(first) > 12 || day?.includes('.'));
  return isTold ? false : undefined;
}

/** "5. Januar 2024", "Jan 5, 24" */
function readNamedDay(text: string): string | undefined {
  const lower = ` ${text.toLowerCase().replace(/[.,\s/-]+/g, ' ')} `;
  const [day, year, ...more] = lower.match(/\d+/g) ?? [];
  if (!day || !year || more.length > 0) return undefined;
  const name = [...monthNames().keys()].find((one) => lower.includes(` ${one} `));
  if (!name) return undefined;
  return dayOf(year, String(monthNames().get(name)), day);
}

function dayOf(year: string, month: string, day: string): string | undefined {
  // As spreadsheets do: 29 is ahead, 30 long ago.
  const century = year.length > 2 ? '' : Number(year) < 30 ? '20' : '19';
  const written = [century + year, month.padStart(2, '0'), day.padStart(2, '0')].join('-');
  return /^1[345]/.test(written) ? fromHijri(written) : isDay(written) ? written : undefined;
}

const HIJRI = new Intl.DateTimeFormat('en-u-ca-islamic-umalqura-nu-latn', {
  timeZone: 'UTC',
  year: 'numeric',
  month: 'numeric',
  day: 'numeric',
});

/** Saudi offices count years from the Hijra: 1445 began in 2023. */
function fromHijri(written: string): string | undefined {
  const [year = 0, month = 0, day = 0] = written.split('-').map(Number);
  const about = Date.UTC(622, 6, 18) + ((year - 1) * 354.367 + (month - 1) * 29.53 + day) * DAY_MS;
  const days = [-3, -2, -1, 0, 1, 2, 3].map((shift) => new Date(about + shift * DAY_MS));
  const found = days.find((one) => HIJRI.format(one).startsWith(`${month}/${day}/${year}`));
  return found?.toISOString().slice(0, 10);
}

let names: Map<string, number> | undefined;

/** The longest first, since some begin like others. */
function monthNames(): ReadonlyMap<string, number> {
  names ??= new Map(
    LANGUAGES.flatMap((language) =>
      (['long', 'short'] as const).flatMap((month) =>
        // Beside a day many languages inflect them.
        [{ month }, { month, day: 'numeric' } as const].flatMap((style) => {
          const format = new Intl.DateTimeFormat(language, { ...style, timeZone: 'UTC' });
          return Array.from({ length: 12 }, (_, place) => {
            const parts = format.formatToParts(Date.UTC(2024, place, 1));
            const name = parts.find(({ type }) => type === 'month')?.value ?? '';
            return [name.toLowerCase().replace(/\./g, ''), place + 1] as const;
          });
        }),
      ),
    )
      .filter(([name]) => /\p{L}/u.test(name))
      .concat([['mrz', 3]])
      .sort(([one], [other]) => other.length - one.length),
  );
  return names;
}
