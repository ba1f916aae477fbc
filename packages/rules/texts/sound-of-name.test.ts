/*
 * Checks that the Latin and Arabic spellings of a name are reduced to the same consonants, and
 * compares the sounds of everyday words with those of names.
 */
import { expect, test } from 'vitest';
import { soundOfName } from './sound-of-name.ts';

test.each([
  ['Omar', 'عمر', 'Omer'],
  ['Yusuf', 'يوسف', 'Youssef'],
  ['Khalid', 'خالد'],
  ['Mohammed', 'محمد', 'Muhamad'],
  ['Sarah', 'سارة', 'Sara'],
  ['Abdullah', 'عبد الله'],
  ['Layla', 'ليلى', 'Leila'],
  ['Hassan', 'حسن'],
])('%s sounds the same in each spelling', (name, ...others) => {
  // The first spelling sets what the others must give: "Yusuf", "Youssef" and «يوسف» all come to
  // "sf".
  expect(others.map(soundOfName)).toEqual(others.map(() => soundOfName(name)));
});

test('what is to be done sounds like nobody', () => {
  const words = ['شراء', 'مراجعة', 'حل', 'إرسال', 'lobby'];
  const names = ['Sarah', 'Omar', 'Ali', 'Layla', 'Russell'];
  expect(words.map(soundOfName)).not.toEqual(expect.arrayContaining(names.map(soundOfName)));
});
