/*
 * Checks the looks that panels share: colour parsing, the switch of theme, and the formats of
 * times and numbers.
 */
import { expect, test } from 'vitest';
import { formatNumber, formatXrTime } from './formats.ts';
import { panelColours, parseColour, setPanelTheme } from './theme.ts';

test.each([
  { text: '#FF8000', colour: [1, 0.5, 0, 1] },
  { text: 'rgb(255, 0, 51)', colour: [1, 0, 0.2, 1] },
  { text: 'rgba(0,0,0,0)', colour: [0, 0, 0, 0] },
  { text: 'transparent', colour: [1, 1, 1, 1] },
])('$text is $colour to a material', ({ text, colour }) => {
  const { r, g, b, a } = parseColour(text);
  // Rounded to tenths, since 80 in hex is 128 of 255, about 0.502, and would not equal 0.5.
  expect([r, g, b, a].map((part) => Math.round(part * 10) / 10)).toEqual(colour);
});

test('the theme changes the shared colours, and says whether it did', () => {
  const before = panelColours.text;
  expect([setPanelTheme('day'), setPanelTheme('day')]).toEqual([true, false]);
  expect(panelColours.text).not.toBe(before);
  // Also puts the module-wide colours back for whatever runs next.
  setPanelTheme('night');
  expect(panelColours.text).toBe(before);
});

test('times and numbers have Latin digits in both languages', () => {
  // Months count from 0, so 2 is March. The time is local, as is the formatting, so the result
  // does not depend on the time zone.
  const noon = new Date(2026, 2, 5, 12, 30);
  expect(formatXrTime('en', noon)).toBe('Thu 5 Mar, 12:30');
  expect(formatXrTime('ar', noon, 'day')).toBe('الخميس، 5 مارس');
  expect(formatXrTime('en', 'soon')).toBe('');
  expect(formatNumber(1500)).toBe('1,500');
});
