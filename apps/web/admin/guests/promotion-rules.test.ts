/*
 * Checks what a promotion sends for blank, partial and complete drafts. The whole request is
 * compared each time, so a stray key fails as surely as a wrong value.
 */
import { expect, test } from 'vitest';
import { promotionRequest } from './promotion-rules.ts';

const EMPTY = { role: 'employee', email: '', departmentId: '', start: '', end: '', seat: '' };
const BARE = { role: 'employee', departmentId: null, workingSchedule: null, seat: null };

test.each([
  { typed: { start: '09:00', seat: '  ' }, isVerified: false, sent: {} },
  { typed: { email: 'a@b.example' }, isVerified: true, sent: {} },
  {
    typed: { email: ' a@b.example ', start: '09:00', end: '17:00', seat: ' B4 ' },
    isVerified: false,
    sent: {
      email: 'a@b.example',
      workingSchedule: { start: '09:00', end: '17:00' },
      seat: { label: 'B4' },
    },
  },
])('$typed is sent as $sent', ({ typed, isVerified, sent }) => {
  // Strict equality also rejects an `email` key that is there but undefined: the key itself has to
  // be missing.
  expect(promotionRequest({ ...EMPTY, ...typed }, { isVerified })).toStrictEqual({
    ...BARE,
    ...sent,
  });
});
