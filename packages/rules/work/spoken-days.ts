/*
 * Finds the day that a sentence names, and spots phrases that sound like a day but can't be
 * resolved to one. The sentence is reduced to words between blanks, then run through the shared
 * day rules plus those for month names. Positions are kept throughout, so the result points into
 * the text.
 */
import { addDays } from '#contracts/calendar-days.ts';
import { readDay } from '#rules/reading/days.ts';
import { toLatinDigits } from '#rules/reading/typed-digits.ts';
import {
  DAY_RULES,
  type DayRule,
  dayNamedIn,
  mayBeFraction,
  type NamedDay,
  standingAlone,
} from './named-days.ts';

const MONTH = `(${[
  'jan(?:uary)?|feb(?:ruary)?|mar(?:ch)?|apr(?:il)?|may|june?|july?|aug(?:ust)?|sep(?:tember)?',
  'oct(?:ober)?|nov(?:ember)?|dec(?:ember)?|يناير|فبراير|مارس|أبريل|مايو|يونيو|يوليو|أغسطس|سبتمبر',
  'أكتوبر|نوفمبر|ديسمبر',
].join('|')})`;
const NUMBER = '(\\d{1,2})(?:st|nd|rd|th)?';

/**
 * Order matters: a later rule that matches replaces an earlier find. The month-first rule swaps
 * its groups to suit comingDay.
 */
const RULES: DayRule[] = [
  ...DAY_RULES,
  [standingAlone('(?:ال|لل)غد'), (today) => addDays(today, 1)],
  [standingAlone(`${NUMBER}(?: of)? ${MONTH}(?: +(\\d{4}))?`), comingDay],
  [
    standingAlone(`${MONTH} ${NUMBER}(?: +(\\d{4}))?`),
    (today, month, day, year) => comingDay(today, day, month, year),
  ],
];

const LENGTH =
  'days?|weeks?|weekend|months?|(?:ال)?(?:يوم|[أا]سبوع|شهر)(?:ين)?|أيام|أسابيع|أشهر|شهور';
const NO_READABLE_DAY = new RegExp(
  `(?<![\\p{L}\\p{N}])(?:${[
    `${NUMBER} ${MONTH}|${MONTH} ${NUMBER}|(?:on|by) the ${NUMBER}`,
    `(?:in|within|this|end of|بعد|خلال|هذا|نهاية) (?:\\S+ )?(?:${LENGTH})`,
    `(?:every|كل) (?:\\S+ )?(?:${LENGTH})(?: \\p{L}+)?`,
  ].join('|')})$`,
  'iu',
);

/** What ends a sentence as a day does, and is none that can be told: "31 June", "in two weeks". */
export function unreadableDay(sentence: string): string | undefined {
  return NO_READABLE_DAY.exec(sentence)?.[0];
}

/** The day that a whole sentence names, also beside a comma, or as "15 January". */
export function spokenDay(sentence: string, today: string): NamedDay | undefined {
  // Each sign gives way to as many blanks, so positions hold. A dot or colon stays only before a
  // digit: "3.5" is kept whole, while "15 Jan." loses its dot.
  const spaced = toLatinDigits(sentence).replace(/[^\p{L}\p{M}\p{N}./:-]|[.:](?!\p{N})/gu, (sign) =>
    ' '.repeat(sign.length),
  );
  const found = dayNamedIn(
    ` ${spaced} `,
    today,
    (_day, words, after) => !mayBeFraction(words, after),
    RULES,
  );
  // Of the two added blanks, the first shifts everything by one. The match begins at the blank
  // before the word, which cancels that for the start, but not for the end: in "on friday" the
  // result is 3 to 9.
  return found && { ...found, end: found.end - 1 };
}

function comingDay(today: string, day = '', month = '', year?: string): string | undefined {
  const thisYear = Number(today.slice(0, 4));
  const years = year ? [year] : [thisYear, thisYear + 1];
  const days = years.map((one) => readDay(`${day} ${month} ${one}`));
  // Without a year the first such day from today on counts: on 2025-03-10, "15 January" is
  // 2026-01-15. A spoken year is taken as it is, even in the past.
  return days.find((one) => one !== undefined && (year !== undefined || one >= today));
}
