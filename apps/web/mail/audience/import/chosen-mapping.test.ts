import { expect, test } from 'vitest';
import type { ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import { initialMapping, samplesOf } from './chosen-mapping.ts';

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
  expect([0, 1, 2].map((place) => samplesOf({ ...job, preview }, place))).toEqual([
    'Ann · Ben',
    'ann@a.test',
    '—',
  ]);
});

test('without suggestions every column is skipped at first', () => {
  expect(initialMapping(job)).toEqual({ Name: 'skip', Mail: 'skip' });
});
