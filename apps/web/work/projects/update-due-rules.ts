/*
 * Tells whether an active project has been silent for more than eight days, counted from its
 * creation where it has no update.
 */
import { DAY_MS } from '#contracts/durations.ts';
import type { WorkProject } from '#contracts/work/work.ts';

const UPDATE_DUE_DAYS = 8;

export function isUpdateDue(
  project: Pick<WorkProject, 'status' | 'last_update' | 'created_at'>,
  nowMs = Date.now(),
): boolean {
  const silentMs = nowMs - Date.parse(project.last_update?.at ?? project.created_at);
  return project.status === 'active' && silentMs > UPDATE_DUE_DAYS * DAY_MS;
}
