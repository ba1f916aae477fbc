import type { AttendancePolicy } from '#contracts/people/attendance.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';

interface AttendanceSettings {
  id: 'settings';
  policy: AttendancePolicy;
  /** When recording was turned on, off, on and so forth. Nobody is absent while it was off. */
  switchedAt: number[];
}

const settingsOf = companyCollection<AttendanceSettings>('attendance-settings');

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
  const switches = policy.enabled === earlier.policy.enabled ? [] : [company.clock.now()];
  const switchedAt = [...earlier.switchedAt, ...switches];
  settingsOf(company).save({ id: 'settings', policy, switchedAt });
}

export function wasRecording({ switchedAt }: AttendanceSettings, atMs: number): boolean {
  return switchedAt.filter((switchMs) => switchMs <= atMs).length % 2 === 1;
}
