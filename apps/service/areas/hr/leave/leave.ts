/*
 * Keeps each company's leave and tells which of it takes up days and which instants it covers.
 * Days are text such as `2026-06-04`, so comparing them as text compares them as dates.
 */
import { addDays } from '#contracts/calendar-days.ts';
import type { LeaveSpan, LeaveStatus } from '#contracts/people/hr.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface StoredLeave {
  id: string;
  userId: string;
  typeId: string;
  firstDay: string;
  /**
   * Belongs to the leave: a single day has the same first and last day.
   */
  lastDay: string;
  reason: string;
  status: LeaveStatus;
  /**
   * Stays `null` after a decision that was made without an account.
   */
  decidedByName: string | null;
  decisionNote: string;
  version: number;
}

export const leaveOf = companyCollection<StoredLeave>('leave', {
  indexes: [
    ['userId', 'lastDay'],
    ['status', 'lastDay'],
  ],
});

/** Waiting or approved: its days are taken. */
export function isStanding({ status }: StoredLeave): boolean {
  return status === 'submitted' || status === 'approved';
}

/**
 * Both ends are midnights in UTC, and the end is the one after the last day: 4 to 9 June runs from
 * `2026-06-04T00:00:00.000Z` to `2026-06-10T00:00:00.000Z`.
 */
export function spanOf({ firstDay, lastDay }: StoredLeave): LeaveSpan {
  const midnightOf = (day: string) => new Date(day).toISOString();
  return { starts_at: midnightOf(firstDay), ends_at: midnightOf(addDays(lastDay, 1)) };
}
