/*
 * Reads a directory page by page through the caller's `request` and decides which presence
 * statuses are shown. `fetchDirectory` passes the collected entries to `keepJobs` before returning
 * them. `presenceDotStatus` builds on `isVisiblePresence`, so a hidden status has no dot.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import type { DirectoryEntry, DirectoryPage } from '#contracts/people/members.ts';
import { keepJobs } from '#core/service/known-marks.ts';
import { presenceMark } from '#rules/office/presence.ts';

/**
 * Ends the loop when a cursor keeps coming back; entries past this page are left out without an
 * error.
 */
const MOST_PAGES = 40;

export async function fetchDirectory(
  request: (path: string) => Promise<DirectoryPage | DirectoryEntry[]>,
  organizationId: string,
): Promise<DirectoryEntry[]> {
  const entries = await fetchEntries(request, organizationId);
  keepJobs(entries);
  return entries;
}

async function fetchEntries(
  request: (path: string) => Promise<DirectoryPage | DirectoryEntry[]>,
  organizationId: string,
): Promise<DirectoryEntry[]> {
  const path = encoded`live/organizations/${organizationId}/directory`;
  const entries: DirectoryEntry[] = [];
  let query = '';
  for (let page = 0; page < MOST_PAGES; page++) {
    const answer = await request(path + query);
    if (Array.isArray(answer)) return answer;
    entries.push(...(answer.items ?? []));
    if (!answer.nextCursor) break;
    // Replaces the former cursor instead of adding to it; 'a&b' becomes '?cursor=a%26b'.
    query = encoded`?cursor=${answer.nextCursor}`;
  }
  return entries;
}

export function isVisiblePresence(status: string | undefined): boolean {
  return !!status && status !== 'offline' && status !== 'private';
}

export function presenceDotStatus(status: string | undefined): string | undefined {
  if (!isVisiblePresence(status)) return undefined;
  return status && presenceMark(status);
}
