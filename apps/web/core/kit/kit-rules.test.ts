/*
 * Checks the rules behind avatars, tips, menus, charts and date fields with plain values, without
 * drawing a page. The cases hand in sizes, names or dates and compare what comes back, so the gaps
 * and margins of the placing functions are fixed by the expected numbers. Tips and menus are
 * placed in the same view.
 */
import { expect, test } from 'vitest';
import { initials } from '#rules/texts/initials.ts';
import { avatarColor } from './avatar-rules.ts';
import { layOutBars } from './charts/bar-layout.ts';
import { composeDate, timesOffered, yearsOffered } from './dates/date-choices.ts';
import { placeMenu } from './menus/menu-placement.ts';
import { placeTip } from './tooltips/placement.ts';

const view = { width: 800, height: 600 };

test('avatars keep their colour and show two letters at most', () => {
  expect(avatarColor('abc')).toBe('#0ea5a4');
  // A blank name gives a dot, three words give the first and the last letter, an emoji counts as
  // one letter, and the title before Tom is passed over. A zero-width non-joiner keeps the two
  // Arabic letters from joining.
  const names = ['Tour host', '  omar ', '   ', 'a b c', '😀 Team', 'ليلى الحداد', 'Dr. Tom Ray'];
  const letters = ['TH', 'O', '·', 'AC', '😀T', 'ل\u200cا', 'TR'];
  expect(names.map(initials)).toEqual(letters);
});

test.each([
  { when: 'there is room', wants: 'top', at: [400, 300], is: { side: 'top', left: 360, top: 274 } },
  { when: 'at the top edge', wants: 'top', at: [400, 10], is: { side: 'bottom', top: 36 } },
  { when: 'at the right edge', wants: 'top', at: [778, 300], is: { side: 'top', left: 692 } },
  { when: 'left to right', wants: 'end', at: [400, 300], is: { side: 'end', left: 426 } },
  {
    when: 'right to left',
    wants: 'end',
    at: [400, 300],
    isRtl: true,
    is: { side: 'end', left: 294 },
  },
  { when: 'the start has no room', wants: 'start', at: [20, 300], is: { side: 'top', left: 8 } },
] as const)(
  'a tip that wants $wants, when $when',
  ({ wants, at: [left, top], isRtl = false, is }) => {
    // Centred, the tip starts at 400 + 10 - 50 = 360, and it lies 6 above the target: 300 - 20 - 6
    // = 274. Pushed in from the right it keeps 8 from the edge: 800 - 100 - 8 = 692.
    const target = { left, top, width: 20, height: 20 };
    expect(placeTip(wants, { target, tip: { width: 100, height: 20 }, view, isRtl })).toMatchObject(
      is,
    );
  },
);

test.each([
  { when: 'there is room', left: 400, top: 100, inset: { top: 126, right: 380 } },
  { when: 'at the bottom', left: 400, top: 560, inset: { top: 404, right: 380 } },
  { when: 'at the left edge', left: 2, top: 100, inset: { top: 126, right: 592 } },
  {
    when: 'at the left edge in Arabic',
    left: 2,
    top: 100,
    isRtl: true,
    inset: { top: 126, left: 8 },
  },
])('a menu, when $when', ({ left, top, isRtl = false, inset }) => {
  // The menu ends with its button, 800 - 420 = 380 from the right. At the bottom 586 + 150 would
  // pass 600, so it goes above: 560 - 6 - 150 = 404.
  const anchor = { left, right: left + 20, top, bottom: top + 20 };
  const menu = { width: 200, height: 150 };
  expect(placeMenu({ anchor, menu, view, align: 'end', isRtl }).inset).toEqual(inset);
});

test('a bar chart thins out its labels, and survives having nothing to show', () => {
  const zeros = (length: number) => Array.from({ length }, () => ({ label: '', value: 0 }));
  const { bars } = layOutBars(zeros(30), 840, 160);
  expect(bars.filter((bar) => bar.isLabelled)).toHaveLength(10);
  expect(bars[0]?.main).toMatchObject({ y: 138, height: 0 });
  expect(layOutBars([], 0, 160)).toMatchObject({ width: 240, bars: [] });
  // The scale takes in the soft value too: 10 gets the full 130, and 5 gets half of it.
  const [bar] = layOutBars([{ label: '', value: 5, soft: 10 }], 0, 160).bars;
  expect([bar?.main.height, bar?.soft?.height]).toEqual([65, 130]);
});

test.each([
  { year: 2024, month: 2, day: 31, date: '2024-02-29' },
  { year: 2025, month: 2, day: 31, date: '2025-02-28' },
  { year: 2025, month: 3, day: 1, min: '2025-03-10T08:00', date: '2025-03-10' },
  { year: 2026, month: 1, day: 1, max: '2025-12-24', date: '2025-12-24' },
])('choosing $day.$month.$year gives $date', ({ date, min, max, ...parts }) => {
  // A day past the month's end becomes its last day, and a date outside a limit becomes that
  // limit, without its time.
  expect(composeDate(parts, { min, max })).toBe(date);
});

test('the lists of times and years always hold the current value', () => {
  expect(timesOffered('', 15)).toHaveLength(96);
  // Quarter hours put 09:00 at index 9 * 4 = 36; the odd time is slotted in behind it and replaces
  // no neighbour.
  expect(timesOffered('09:07', 15).slice(36, 39)).toEqual(['09:00', '09:07', '09:15']);
  const years = yearsOffered(2010, {}, new Date(2026, 5));
  expect([years[0], years.at(-1)]).toEqual([2010, 2031]);
});
