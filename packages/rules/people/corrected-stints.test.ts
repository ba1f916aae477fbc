/*
 * Runs `correctedStints` over a table of days: the recorded stints and a requested correction go
 * in, the corrected day comes out. The times are short texts that `span` turns into timestamps on
 * one fixed day in UTC.
 */
import { expect, test } from 'vitest';
import { correctedStints } from './corrected-stints.ts';

const at = (time: string) => Date.parse(`2026-06-01T${time}Z`);
/**
 * Both times need two digits for the hour: the hyphen sits at index 5 and is skipped.
 */
const span = (times: string) => ({ from: at(times.slice(0, 5)), to: at(times.slice(6)) });

// `has` lists recorded stints that stay, `gone` those that the correction removes, and `extra` the
// stint it adds. That one can differ from `asked`: 09:00-12:15 is cut to 12:07, where the recorded
// stint begins.
test.each([
  {
    when: 'the morning was missing',
    has: ['12:07-17:00'],
    asked: '09:00-12:00',
    extra: '09:00-12:00',
  },
  {
    when: 'it ends a little after the clock began',
    has: ['12:07-17:00'],
    asked: '09:00-12:15',
    extra: '09:00-12:07',
  },
  {
    when: 'the way back from lunch was missing',
    has: ['09:02-12:00'],
    asked: '13:00-17:00',
    extra: '13:00-17:00',
  },
  {
    when: 'nobody ended the day',
    has: [],
    gone: ['09:02-17:00'],
    asked: '09:00-15:00',
    extra: '09:00-15:00',
  },
  {
    when: 'a press by mistake lies within',
    has: [],
    gone: ['12:05-12:10'],
    asked: '09:00-17:00',
    extra: '09:00-17:00',
  },
  {
    when: 'its end was ahead, and came sooner',
    has: [],
    gone: ['11:00-15:00'],
    asked: '09:00-17:00',
    askedAt: '11:05',
    extra: '09:00-15:00',
  },
  {
    when: 'its end was ahead, and nothing was recorded since',
    has: ['09:00-10:00'],
    asked: '11:00-17:00',
    askedAt: '11:05',
    extra: '11:00-17:00',
  },
  {
    when: 'the evening was still ahead',
    has: ['09:00-17:30'],
    asked: '18:00-20:00',
    askedAt: '17:00',
    extra: '18:00-20:00',
  },
  {
    when: 'nothing else was worked until then',
    has: ['16:00-17:00'],
    gone: ['09:00-12:00', '13:00-15:00'],
    asked: '09:00-09:15',
    askedAt: '15:30',
    wholeDay: true,
    extra: '09:00-09:15',
  },
])(
  'when $when, the rest of the day stays',
  ({ has, gone = [], asked, askedAt = '23:00', wholeDay, extra }) => {
    // Asked at 23:00 unless stated, so in those rows the requested time is already over.
    const correction = { ...span(asked), askedAt: at(askedAt), wholeDay };
    // Sorting the texts sorts by start, thanks to the leading zeros.
    const expected = [...has, extra].sort().map(span);
    expect(correctedStints([...has, ...gone].sort().map(span), correction)).toEqual(expected);
  },
);
