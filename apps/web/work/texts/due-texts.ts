/*
 * Words a task's due date relative to a `today` that the caller passes in: near days by name,
 * others as a date. Lateness and tone depend on whether the task is still to do.
 */
import { daysBetween } from '#contracts/calendar-days.ts';
import type { Language } from '#contracts/language.ts';
import type { WorkTask } from '#contracts/work/work.ts';
import { formatWorkDate } from '#rules/texts/formats.ts';
import { isToDo } from '#rules/work/due-rules.ts';
import type { WorkText } from './work-texts.ts';

export interface DueLabel {
  text: string;
  tone?: 'danger' | 'warning';
}

export function dueLabel(
  task: Pick<WorkTask, 'status' | 'due_on' | 'calledOff'>,
  today: string,
  language: Language,
  w: WorkText,
): DueLabel {
  const day = task.due_on;
  if (!day) return { text: '' };
  const ahead = daysBetween(today, day);
  const isOpen = isToDo(task);
  // A closed task with a past date skips this and matches none of the checks below, so it ends as
  // a plain date without a tone.
  if (isOpen && ahead < 0) {
    return { text: ahead === -1 ? w('wkLateDay') : w('wkLateDays', { n: -ahead }), tone: 'danger' };
  }
  if (ahead === 0) return { text: w('wkToday'), tone: isOpen ? 'warning' : undefined };
  if (ahead === 1) return { text: w('wkTomorrow') };
  // Six is the limit because the seventh day has the same weekday name as today.
  if (ahead > 0 && ahead <= 6) {
    // Together they would come out as "30 Wednesday" in English.
    const weekday = formatWorkDate(day, language, { weekday: 'long' });
    return { text: `${weekday} ${formatWorkDate(day, language, { day: 'numeric' })}` };
  }
  return { text: formatNearDay(day, today, language) };
}

/** "Mar 9". */
export function formatShortDay(day: string | null, language: Language): string {
  return formatWorkDate(day, language, { month: 'short', day: 'numeric' });
}

/** With its year only when that is another one. */
export function formatNearDay(day: string, today: string, language: Language): string {
  // Compares the first four characters, so both days must start with a four-digit year.
  const isThisYear = day.slice(0, 4) === today.slice(0, 4);
  return isThisYear ? formatShortDay(day, language) : formatWorkDate(day, language);
}
