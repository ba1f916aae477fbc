/*
 * Checks `withoutFeatures` on shaders written in one line, where `;` stands for a line break and
 * is swapped before and after the call. The cases cover dropped and unwrapped branches, nesting,
 * an `#elif` that becomes the `#if`, and conditions that stay as written.
 */
import { expect, test } from 'vitest';
import { withoutFeatures } from './lean-shaders.ts';

/**
 * Names outside this set, such as `BUMP`, are undecided and never remove a branch by themselves.
 */
const UNUSED = new Set(['COAT', 'SPOT{X}']);

test.each([
  ['#ifdef COAT;a;#endif;b', 'b'],
  ['#ifdef COAT;a;#else;b;#endif', 'b'],
  ['#ifndef COAT;a;#else;b;#endif', 'a'],
  ['#ifdef COAT;#ifdef BUMP;a;#else;b;#endif;#elif A>0;c;#endif', '#if A>0;c;#endif'],
  ['#ifdef BUMP;a;#elif defined(COAT);b;#else;c;#endif', '#ifdef BUMP;a;#else;c;#endif'],
  ['#if defined(BUMP) && defined(COAT) || defined(SPOT{X});a;#endif;b', 'b'],
  ['#if defined(COAT) || defined(BUMP);a;#endif', '#if defined(COAT) || defined(BUMP);a;#endif'],
  ['#if !defined(COAT) && A>0;a;#endif', '#if !defined(COAT) && A>0;a;#endif'],
  ['#if !(defined(COAT));a;#endif', '#if !(defined(COAT));a;#endif'],
])('without unused features, "%s" is "%s"', (shader, lean) => {
  const text = withoutFeatures(shader.replaceAll(';', '\n'), UNUSED);
  expect(text.replaceAll('\n', ';')).toBe(lean);
});
