/*
 * Pure helpers that turn check-in data into text keys, wording and looks, without React or state
 * of their own. The translating function and the date format are passed in, so the caller decides
 * the language.
 */
import type { CheckinText, CheckinTextKey } from '#assistant/checkin-texts.ts';
import { MAX_CHECKIN_NOTE_LENGTH } from '#contracts/assistant/assistant-limits.ts';
import type { CheckinDay, CheckinLine } from '#contracts/assistant/checkins.ts';
import type { Tone } from '#core/kit/styles/tone.ts';

/**
 * Any status not listed here is worded as in progress by the fallback in checkinLineText.
 */
const STATUS_LINES: Readonly<Record<string, CheckinTextKey>> = {
  completed: 'lineDone',
  blocked: 'lineBlocked',
};

export function checkinLineText(
  line: CheckinLine,
  c: CheckinText,
  plain: (day: string) => string,
): string {
  if (line.kind === 'status')
    return c(STATUS_LINES[line.status] ?? 'lineDoing', { task: line.taskName });
  if (line.kind === 'comment') return c('lineComment', { task: line.taskName, body: line.body });
  // Status and comment lines have returned by now, so what is left is a new task, with or without
  // a due day.
  const name = line.name;
  return line.dueOn
    ? c('lineNewTaskDue', { name, date: plain(line.dueOn) })
    : c('lineNewTask', { name });
}

const CHECKIN_WHY_KEYS = [
  'FORBIDDEN',
  'APPROVAL_REQUIRED',
  'INVALID_TRANSITION',
  'NOT_FOUND',
] as const;

/**
 * A missing or unlisted code ends as why_other. Each code added to the list above needs its own
 * why_ text key.
 */
export function checkinWhyKey(code: string | undefined): CheckinTextKey {
  return `why_${CHECKIN_WHY_KEYS.find((known) => known === code) ?? 'other'}`;
}

/**
 * Empty parts are dropped before joining, so no stray space appears: '' and ['All', 'done'] give
 * 'All done'. The limit cuts from the end, so the written words come first and the spoken ones are
 * shortened.
 */
export function withSpokenWords(written: string, said: readonly string[]): string {
  const spoken = said.join(' ').trim();
  return [written, spoken].filter(Boolean).join(' ').slice(0, MAX_CHECKIN_NOTE_LENGTH);
}

export function checkinDayLook({ status, blocked }: CheckinDay): {
  tone: Tone;
  label: CheckinTextKey;
  symbol: string;
} {
  // Must come before the plain answered case, which would otherwise also catch blocked days.
  if (status === 'answered' && blocked) return { tone: 'warning', label: 'sBlocked', symbol: '⚠' };
  if (status === 'answered') return { tone: 'success', label: 'sAnswered', symbol: '✓' };
  if (status === 'missed') return { tone: 'danger', label: 'sMissed', symbol: '—' };
  if (status === 'skipped') return { tone: 'muted', label: 'sSkipped', symbol: '↷' };
  return { tone: 'muted', label: 'sWaiting', symbol: '…' };
}
