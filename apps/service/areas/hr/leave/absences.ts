/*
 * Finds who is away between two days, with their names; it checks no permission, so callers must.
 */
import type { Absence } from '#contracts/people/hr.ts';
import { findEmployee } from '#service/areas/hr/staff.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { leaveOf, spanOf } from './leave.ts';

/** Approved leave that touches these days, earliest first. For those who hold `people.read`. */
export function absencesBetween(company: CompanyContext, from: string, to: string): Absence[] {
  // Two spans touch when each begins no later than the other ends: for 5 to 10 June, leave from 1
  // to 5 June counts.
  const touching = leaveOf(company).where(
    { status: 'approved', lastDay: { from }, firstDay: { upTo: to } },
    { orderBy: 'firstDay' },
  );
  return touching.flatMap((leave) => {
    // Leave of somebody who cannot be found, or has no name, drops out of the list.
    const name = findEmployee(company, leave.userId)?.name;
    return name ? [{ id: leave.id, user_id: leave.userId, name, ...spanOf(leave) }] : [];
  });
}
