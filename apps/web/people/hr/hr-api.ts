/*
 * Gathers the HR requests of one organization behind named functions. Most entries are a route
 * bound to the organization and take their arguments straight from the caller; the others reshape
 * arguments or results first. The attendance export stands apart because it hands back the raw
 * response.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import type { HrCalls, ScheduleDraft } from '#contracts/people/hr-calls.ts';
import { productApi } from '#core/service/product-api.ts';

export function hrApi(organizationId: string) {
  const call = productApi.calls<HrCalls>(organizationId);
  return {
    directory: call('GET company/hr/people'),
    updateProfile: call('PATCH company/hr/people/:id'),
    departments: call('GET company/hr/departments'),
    updateDepartment: call('PATCH company/hr/departments/:id'),
    leave: call('GET company/hr/leave'),
    requestLeave: call('POST company/hr/leave'),
    decideLeave: call('POST company/hr/leave/:id/decision'),
    // The version goes in the body, so the request says which state of the leave the caller had
    // seen.
    cancelLeave: (id: string, version: number) =>
      call('POST company/hr/leave/:id/cancel')(id, { version }),
    inbox: call('GET company/hr/approvals'),
    myAttendance: (month?: string) => call('GET company/hr/attendance/me')({ month }),
    clock: (action: 'start' | 'end') =>
      call('POST company/hr/attendance/clock', { repeatable: true })({ action }),
    teamAttendance: (month?: string) => call('GET company/hr/attendance/team')({ month }),
    // Asks the team route with people set to false, since only the corrections are used, and keeps
    // those still submitted. TeamAttendanceCard counts waiting corrections by the same status.
    async waitingCorrections() {
      const { corrections } = await call('GET company/hr/attendance/team')({ people: false });
      return corrections.filter(({ status }) => status === 'submitted');
    },
    attendanceSettings: call('GET company/hr/attendance/settings'),
    saveAttendanceSettings: call('PUT company/hr/attendance/settings'),
    requestCorrection: call('POST company/hr/attendance/corrections'),
    decideCorrection: call('POST company/hr/attendance/corrections/:id/decision'),
    cancelCorrection: (id: string, version: number) =>
      call('POST company/hr/attendance/corrections/:id/cancel')(id, { version }),
    schedules: call('GET company/hr/schedules'),
    // Without an id the draft is posted as a new schedule and seen is ignored, as there is no
    // earlier version to compare with. With an id the existing schedule is replaced and seen goes
    // along.
    saveSchedule: (id: string | null, draft: ScheduleDraft, seen: { version?: number }) =>
      id
        ? call('PUT company/hr/schedules/:id')(id, draft, { seen })
        : call('POST company/hr/schedules')(draft),
    archiveSchedule: call('POST company/hr/schedules/:id/archive'),
    assignSchedule: call('POST company/hr/schedules/assign', { repeatable: true }),
    addHoliday: call('POST company/hr/holidays'),
    removeHoliday: call('POST company/hr/holidays/:id/remove'),
    decideApproval: call('POST company/approval-requests/:id/decision'),
  };
}

/**
 * Returns the Response unparsed because the caller saves it as a file. Month is required here,
 * unlike in the attendance queries above.
 */
export function fetchAttendanceExport(organizationId: string, month: string): Promise<Response> {
  return productApi.http.response(
    encoded`organizations/${organizationId}/company/hr/attendance/export?month=${month}`,
  );
}
