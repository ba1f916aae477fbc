/*
 * Turns a message's time into a short label for lists and a longer one for day headings, both by
 * calendar days.
 */
import { daysBetween, todayIso } from '#contracts/calendar-days.ts';
import type { Language } from '#contracts/language.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import type { MessengerText } from './messenger-texts.ts';

export function listTimeLabel(time: string, language: Language, yesterday: string): string {
  const days = daysAgo(time);
  // A time dated after today also lands here and shows its clock time.
  if (days <= 0) return formatDateTime(time, language, { hour: '2-digit', minute: '2-digit' });
  if (days === 1) return yesterday;
  // Stops at six days, since seven days ago would carry today's weekday name.
  if (days < 7) return formatDateTime(time, language, { weekday: 'short' });
  return formatDateTime(time, language, { day: 'numeric', month: 'short' });
}

export function dayLabel(time: string, language: Language, t: MessengerText): string {
  const days = daysAgo(time);
  if (days === 0) return t('today');
  if (days === 1) return t('yesterday');
  return formatDateTime(time, language, { weekday: 'long', day: 'numeric', month: 'long' });
}

/**
 * Counts dates, not spans of 24 hours: 23:50 seen at 00:10 is one day ago.
 */
function daysAgo(time: string): number {
  return daysBetween(todayIso(new Date(time)), todayIso());
}
