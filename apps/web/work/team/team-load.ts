/*
 * Adds up a member's open, running and blocked tasks and rates the sum against TEAM_CAPACITY.
 */
import type { TeamRow } from '#contracts/work/work.ts';

export const TEAM_CAPACITY = 8;

export function memberLoad(row: TeamRow): number {
  return row.open + row.in_progress + row.blocked;
}

export function loadTone(load: number) {
  if (load > TEAM_CAPACITY) return 'danger';
  return load > TEAM_CAPACITY * 0.75 ? 'warning' : 'success';
}
