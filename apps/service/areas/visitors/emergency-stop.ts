/*
 * Stops or resumes visitor access for the whole company. The time of the stop is kept in the
 * visitor settings, where null means that access is on. A stop also ends the open visits and
 * counts them.
 */
import type { EmergencyAnswer } from '#contracts/visitors/visitor-records.ts';
import { endVisit, openVisitsOf } from '#service/areas/guests/visits.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { logAudit } from '#service/records/audit.ts';
import { saveVisitorSettings, visitorSettingsOf } from './visitor-settings.ts';

/** It leaves the settings' version alone: a form that is being filled meets no conflict. */
export function switchVisitorAccess(
  caller: MemberContext,
  { disabled, reason }: { disabled: boolean; reason: string },
): EmergencyAnswer {
  const settings = visitorSettingsOf(caller);
  // Asking for the state that already holds changes nothing: the first stop keeps its time, and no
  // second audit entry is written.
  if (disabled === (settings.emergencyDisabledAt !== null)) return { disabled, endedVisits: 0 };
  saveVisitorSettings(caller, {
    ...settings,
    emergencyDisabledAt: disabled ? timestamp(caller.clock) : null,
  });
  logAudit(
    caller,
    disabled ? 'visitors.stopped' : 'visitors.resumed',
    `company:${caller.organizationId}`,
    reason,
  );
  return { disabled, endedVisits: disabled ? showEverybodyOut(caller) : 0 };
}

function showEverybodyOut(caller: MemberContext): number {
  // Meeting visits are left open and are not counted.
  const inOffice = openVisitsOf(caller).filter(({ kind }) => kind !== 'meeting');
  for (const visit of inOffice) endVisit(caller, visit, 'revoked');
  return inOffice.length;
}
