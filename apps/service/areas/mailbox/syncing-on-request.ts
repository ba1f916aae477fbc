/*
 * Tells which mailboxes count as connected, and marks one as freshly synced in a job that
 * `queueSync` schedules two seconds ahead.
 */
import { SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { mailboxesOf, type StoredMailbox } from './mailboxes.ts';

export function canSync({ status }: StoredMailbox): boolean {
  return status === 'connecting' || status === 'active' || status === 'sync_error';
}

/** There is no provider to ask: a run succeeds, unless the mailbox was cut off meanwhile. */
export const syncing = defineJob({
  name: 'mailbox/sync',
  run(company, { id }: { id: string }) {
    const mailbox = mailboxesOf(company).find(id);
    // The job carries only the id, so a mailbox that was removed or cut off while it waited is
    // left as it is.
    if (!mailbox || !canSync(mailbox)) return;
    const sync = { phase: 'idle', lastSuccessAt: timestamp(company.clock), lastErrorCode: null };
    // A success also ends `connecting` and `sync_error`, and clears the last error.
    mailboxesOf(company).save({ ...mailbox, status: 'active', sync });
  },
});

export function queueSync(company: CompanyContext, id: string): void {
  syncing.schedule(company, { id }, { inMs: 2 * SECOND_MS, key: id });
}
