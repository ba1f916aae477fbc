/**
 * The leave types on offer with their yearly days; `null` means no limit.
 */
export const LEAVE_TYPES = [
  { id: 'annual', name: 'Annual leave', annualDays: 21 },
  { id: 'sick', name: 'Sick leave', annualDays: 10 },
  { id: 'unpaid', name: 'Unpaid leave', annualDays: null },
] as const;

export type StoredLeaveType = (typeof LEAVE_TYPES)[number];
