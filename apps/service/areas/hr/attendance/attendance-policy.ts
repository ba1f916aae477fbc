/*
 * Keeps one settings record for a company: the policy in force, the instants at which recording
 * was switched, and the leniency that held before each change. Saving a policy extends both
 * histories from the former record, and the two lookups at the end read them back for a date or an
 * instant. Switching works at once, while a new leniency holds from the next day.
 */
import { addDays } from '#contracts/calendar-days.ts';
import type { AttendancePolicy } from '#contracts/people/attendance.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import type { Leniency } from './lateness-and-hours.ts';

interface AttendanceSettings {
  id: 'settings';
  policy: AttendancePolicy;
  /** When recording was turned on, off, on and so forth. Nobody is absent while it was off. */
  switchedAt: number[];
  /** What was forgiven until each change, oldest first: a new rule judges no day that has begun. */
  earlier?: (Leniency & { before: string })[];
}

const settingsOf = companyCollection<AttendanceSettings>('attendance-settings');

/**
 * Recording is off here, in step with the empty list of switches that goes with it.
 */
const UNSAVED_POLICY: AttendancePolicy = {
  enabled: false,
  worldAuto: true,
  graceMinutes: 10,
  lateAllowance: 3,
  earlyMinutes: 60,
  correctionDays: 7,
  version: 0,
};

export function attendanceSettings(company: CompanyContext): AttendanceSettings {
  const saved = settingsOf(company).find('settings');
  return saved ?? { id: 'settings', policy: UNSAVED_POLICY, switchedAt: [] };
}

export function policyOf(company: CompanyContext): AttendancePolicy {
  return attendanceSettings(company).policy;
}

export function requireRecording(company: CompanyContext): AttendancePolicy {
  const policy = policyOf(company);
  if (!policy.enabled) throw conflict('ATTENDANCE_OFF', 'Attendance is not turned on.');
  return policy;
}

export function savePolicy(company: CompanyContext, policy: AttendancePolicy): void {
  const earlier = attendanceSettings(company);
  // Only a real change adds an instant. A second entry for the same state would turn the meaning
  // of all later ones round.
  const switches = policy.enabled === earlier.policy.enabled ? [] : [company.clock.now()];
  const switchedAt = [...earlier.switchedAt, ...switches];
  const { timezone } = companiesIn(company).get(company.organizationId);
  // Tomorrow in the company's zone, the first date that the new leniency judges.
  const before = addDays(dayInZone(company.clock.now(), timezone), 1);
  // What was set and changed again on one day never held.
  const held = leniencyOn(earlier, addDays(before, -1));
  // Two changes on 15 June both end at 16 June: the earlier period is dropped, and what held on
  // the 15th is written once.
  const ended = (earlier.earlier ?? []).filter((period) => period.before < before);
  const { graceMinutes, lateAllowance } = held;
  const periods = [...ended, { graceMinutes, lateAllowance, before }];
  settingsOf(company).save({ id: 'settings', policy, switchedAt, earlier: periods });
}

export function leniencyOn({ policy, earlier = [] }: AttendanceSettings, date: string): Leniency {
  // Periods are in order of date, so the first that ends after the date is the one that held.
  return earlier.find(({ before }) => date < before) ?? policy;
}

export function wasRecording({ switchedAt }: AttendanceSettings, atMs: number): boolean {
  // Recording begins as off, so an odd number of switches up to the instant means on: after on,
  // off and on again, three.
  return switchedAt.filter((switchMs) => switchMs <= atMs).length % 2 === 1;
}
