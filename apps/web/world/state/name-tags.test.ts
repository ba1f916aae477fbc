/*
 * Pins the name tag arithmetic to exact pixel values: stacking, estimated widths and the box for
 * labels.
 */
import { expect, test } from 'vitest';
import {
  insideAnchorBox,
  nameTagText,
  nameTagWidth,
  peopleAnchorBox,
  stackNameTags,
} from './name-tags.ts';

const heights = (...xs: number[]) =>
  stackNameTags(xs.map((x) => ({ x, y: 200, width: 100 }))).map(({ y }) => y);

test('tags on one spot are lifted four times at most; neighbours are left alone', () => {
  // Each lift is 30 px, so the fifth tag reaches 80; the sixth has no lifts left and stays covered
  // there.
  expect(heights(0, 0, 0, 0, 0, 0)).toEqual([200, 170, 140, 110, 80, 80]);
  // Tags 100 px wide collide below 104 px between centres: 104 passes, 103 lifts the third.
  expect(heights(0, 104, 207)).toEqual([200, 200, 170]);
});

test('a tag counts whole characters and leaves out empty parts', () => {
  expect([
    nameTagWidth(' 😀a ', false),
    nameTagWidth('ab', true),
    nameTagWidth('x'.repeat(30), true),
  ]).toEqual([48, 88, 180]);
  expect(nameTagText({ name: ' Lina ', guest: '', status: 'Busy' })).toBe('Lina · Busy');
});

test('labels keep clear of the rail, on whichever side it stands', () => {
  expect(peopleAnchorBox(1280, 720, false)).toEqual({
    left: 182,
    right: 1182,
    top: 94,
    bottom: 640,
  });
  const narrow = peopleAnchorBox(400, 720, true);
  // The margin is 40 here, so the box runs from 8 + 40 to 400 - 92 - 40, both edges included.
  expect([47, 48, 268, 269].map((x) => insideAnchorBox({ x, y: 94 }, narrow))).toEqual([
    false,
    true,
    true,
    false,
  ]);
});
