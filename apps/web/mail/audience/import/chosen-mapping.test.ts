/*
 * Checks the helpers for mapping columns: the samples shown for a column, the mapping at the
 * start, and which automations an import may start. One base job serves them, and a test that
 * needs preview rows spreads it and adds its own.
 */
import { expect, test } from 'vitest';
import type { ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import { initialMapping, mayStart, samplesOf } from './chosen-mapping.ts';

const job: ImportJob = { id: '1', columns: ['Name', 'Mail'], preview: [], status: 'uploaded' };

test.each<{ rows: string; preview: ImportJob['preview'] }>([
  {
    rows: 'by position',
    preview: [
      ['Ann', 'ann@a.test'],
      ['Ben', ' '],
    ],
  },
  { rows: 'by column', preview: [{ Mail: 'ann@a.test', Name: 'Ann' }, { Name: 'Ben' }] },
])('samples are found in rows $rows', ({ preview }) => {
  // Place 2 lies beyond the two columns, so neither row shape has a value there and the dash
  // remains. Ben's address is blank or absent, which leaves one sample at place 1.
  expect([0, 1, 2].map((place) => samplesOf({ ...job, preview }, place))).toEqual([
    'Ann · Ben',
    'ann@a.test',
    '—',
  ]);
});

test('without suggestions every column is skipped at first', () => {
  expect(initialMapping(job)).toEqual({ Name: 'skip', Mail: 'skip' });
});

test.each([
  { trigger: { type: 'list_joined', listId: 'news' }, isStarted: true },
  { trigger: { type: 'list_joined', listId: 'vip' }, isStarted: false },
  { trigger: { type: 'attribute_changed', key: 'since' }, isStarted: true },
  { trigger: { type: 'attribute_changed', key: 'city' }, isStarted: false },
] as const)('an import may start $trigger: $isStarted', ({ trigger, isStarted }) => {
  const mapping = { Since: 'attr:since' } as const;
  const choices = { mapping, listId: 'news', updateExisting: 'update' } as const;
  expect(mayStart({ status: 'active', trigger }, choices)).toBe(isStarted);
  // A paused automation is refused even where its trigger matches.
  expect(mayStart({ status: 'paused', trigger }, choices)).toBe(false);
});
