import type { Weekday } from '#contracts/calendar-days.ts';
// Leave, approvals and job profiles. Days are YYYY-MM-DD; attendance is in `attendance.ts`.

export const EMPLOYMENT_TYPES = ['full_time', 'part_time', 'contractor', 'intern'] as const;
export type EmploymentType = (typeof EMPLOYMENT_TYPES)[number];

/** A number, or its decimal text. */
export type DayCount = number | string;

export type Decision = 'approved' | 'rejected';

export interface JobProfile {
  member_id: string;
  user_id: string;
  name: string;
  job_title: string | null;
  department_id: string | null;
  department_name: string | null;
  manager_user_id: string | null;
  manager_name: string | null;
  work_location: string | null;
  /** This and the next two only for those who manage profiles. */
  employment_type: EmploymentType | null;
  started_on: string | null;
  employee_number: string | null;
  /** 0 before the first save. */
  version?: number;
}

export interface HrDirectory {
  people: JobProfile[];
  canManage: boolean;
}

export interface Department {
  id: string;
  name: string;
  description: string | null;
  head_user_id: string | null;
  head_name: string | null;
  parent_id: string | null;
  members: number;
  version: number;
}

/** With the viewer's balance of the current year. */
export interface LeaveType {
  id: string;
  name: string;
  /** Null for a type that is not counted. */
  remaining: DayCount | null;
  used: DayCount;
  annual_days: DayCount | null;
  pending: DayCount;
}

export type LeaveStatus = 'draft' | 'submitted' | Decision | 'cancelled';

export interface LeaveSpan {
  /** Midnight of the first day, written so that its first 10 characters are that day. */
  starts_at: string;
  /** 00:00 UTC of the day after the last. */
  ends_at: string;
}

export interface LeaveRequest extends LeaveSpan {
  id: string;
  type_name: string;
  days: DayCount;
  status: LeaveStatus;
  decided_by_name: string | null;
  decision_note: string | null;
  version: number;
}

export interface WaitingLeave extends LeaveRequest {
  requester_name: string;
  /** @ours */
  requester_user_id?: string;
  reason: string | null;
}

/** Approved leave as colleagues see it: without its type or reason. */
export interface Absence extends LeaveSpan {
  id: string;
  user_id: string | null;
  name: string;
}

export interface LeaveView {
  /** @ours That of the balances. Without it, they are taken for those of the current year. */
  year?: string;
  types: LeaveType[];
  requests: LeaveRequest[];
  away: Absence[];
  workdays: Weekday[];
  /** @ours Without them, only the service knows whether enough days are left. */
  holidays?: string[];
}

/** What another area wants decided. */
export interface ApprovalRequest {
  id: string;
  entity_type: string;
  entity_name: string;
  requested_by_name: string | null;
  created_at: string;
  version: number;
}

export interface HrInbox {
  leave: WaitingLeave[];
  approvals: ApprovalRequest[];
  canDecideAi: boolean;
}
