/*
 * Checks the file rules through three tables: kinds by name and MIME type, ages against a fixed
 * moment, and upload limits. The limits are taken from the constants, so the cases keep their
 * meaning when a limit changes.
 */
import { expect, test } from 'vitest';
import { MAX_FILE_BYTES } from '#contracts/uploads.ts';
import { fileAge, fileKind, findUploadProblem, MAX_FILES_PER_UPLOAD } from './file-rules.ts';

// The row "list" with the long spreadsheet type guards the order of the signs, since that type
// contains "document" as well.
test.each([
  ['report.PDF', '', 'pdf'],
  ['plan.svg', 'IMAGE/svg+xml', 'image'],
  ['call.txt', 'audio/ogg', 'media'],
  ['list', 'text/csv', 'sheet'],
  ['list', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet', 'sheet'],
  ['zip', '', 'archive'],
  ['notes', 'text/plain', 'doc'],
  ['notes.pdf.bak', '', 'other'],
])('%s of type "%s" is %s', (name, mime_type, kind) => {
  expect(fileKind({ name, mime_type })).toBe(kind);
});

/**
 * Noon in local time, month 2 being March, so eight days back is Mar 12 in whatever time zone the
 * test runs.
 */
const NOON = new Date(2030, 2, 20, 12).getTime();

test.each([
  { minutes: 0.5, age: 'just now' },
  { minutes: -1, age: '1 minute ago' },
  { minutes: -90, age: '1 hour ago' },
  { minutes: 90, age: 'in 2 hours' },
  { minutes: -24 * 60, age: 'yesterday' },
  { minutes: -8 * 24 * 60, age: 'Mar 12, 2030' },
  { minutes: -5, language: 'ar' as const, age: 'قبل 5 دقائق' },
  { minutes: Number.NaN, age: '—' },
])('$minutes minutes from now is "$age"', ({ minutes, language, age }) => {
  // NaN minutes give the text "Invalid Date", which stands for an unreadable time. The 90 and -90
  // rows pin the rounding of halves toward the later time: 1.5 hours becomes 2, -1.5 becomes -1.
  const time = String(new Date(NOON + minutes * 60_000));
  expect(fileAge(time, language ?? 'en', 'just now', NOON)).toBe(age);
});

test.each([
  {
    when: 'both limits are met',
    sizes: Array(MAX_FILES_PER_UPLOAD).fill(MAX_FILE_BYTES),
    is: null,
  },
  { when: 'there is one more', sizes: Array(MAX_FILES_PER_UPLOAD + 1).fill(0), is: 'tooMany' },
  { when: 'one is empty', sizes: [1, 0], is: 'wrongSize' },
  { when: 'one is a byte too large', sizes: [1, MAX_FILE_BYTES + 1], is: 'wrongSize' },
])('when $when, the problem of an upload is $is', ({ sizes, is }) => {
  expect(findUploadProblem(sizes.map((size) => ({ size })))).toBe(is);
});
