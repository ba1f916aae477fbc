/*
 * Takes a request for a copy of someone's data through its states and builds the copy itself.
 * `requestExport` saves a record and schedules `exportStep`; each run reads the status, moves it
 * on and schedules the next run, until `expire` ends the chain. The record holds only status and
 * dates. `personalData` gathers the content from the live collections when it is asked for.
 */
import { randomUUID } from 'node:crypto';
import { type DataExport, isBeingPrepared } from '#contracts/accounts/account.ts';
import { addDays } from '#contracts/calendar-days.ts';
import { dayInZone, endOfDay } from '#contracts/time-zones.ts';
import { ownChoices } from '#service/areas/notifications/chosen-channels.ts';
import { notificationsFor } from '#service/areas/notifications/notifications.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { membershipsOf } from '#service/directory/members.ts';
import { SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { sessionsIn } from '#service/frame/sessions.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { sharedCollection } from '#service/store/collection.ts';
import { aboveCompanies, tellAccount } from './account-news.ts';

/** Long enough for each state to be seen. */
const STEP_MS = 2 * SECOND_MS;
const AVAILABLE_DAYS = 7;

interface StoredExport extends DataExport {
  accountId: string;
}

export const exportsIn = sharedCollection<StoredExport>('data-exports');

/** Moves an export on by one state: requested, processing, ready, expired. */
export const exportStep: Job<{ id: string }> = defineJob({
  name: 'privacy/export',
  run(context, { id }: { id: string }) {
    // The stored status alone decides what this run does, so the job needs nothing but the id.
    const stored = exportsIn(context).get(id);
    if (stored.status === 'requested') {
      exportsIn(context).update(id, { status: 'processing' });
      // Asked for at 12:00:00, an export is processing from 12:00:02 and ready from 12:00:04 at
      // the earliest.
      exportStep.schedule(context, { id }, { inMs: STEP_MS, key: id });
    } else if (stored.status === 'processing') {
      const expiresAt = endOfAvailability(context, stored.accountId);
      exportsIn(context).update(id, { status: 'ready', expiresAt });
      // The last step is due exactly at the expiry shown to the person. Its key is the export's
      // id, by which `expire` can cancel it earlier.
      exportStep.schedule(context, { id }, { at: expiresAt, key: id });
      tellAccount(context, stored.accountId, 'privacy_export_ready', expiresAt);
    } else expire(context, stored);
  },
  // A failed export is not `ready`, so it does not count as one that can still be fetched.
  giveUp: (context, { id }) => void exportsIn(context).update(id, { status: 'failed' }),
});

/** By the clock of a company of theirs. */
function endOfAvailability(context: ServiceContext, accountId: string): string {
  // The first membership counts, as it does for the mail in `tellAccount`; without one, UTC does.
  const zone = membershipsOf(context, accountId)[0]?.company.timezone ?? 'UTC';
  // Ready at any hour on 3 May, an export lasts until the end of 10 May in that zone. The days are
  // added to the date, not as hours, so a clock change does not shift the end.
  return endOfDay(addDays(dayInZone(context.clock.now(), zone), AVAILABLE_DAYS), zone);
}

/** While one is under way or ready, asking again changes nothing. */
export function requestExport(context: ServiceContext, accountId: string): void {
  const earlier = exportsIn(context).where({ accountId });
  // Expired exports do not stand in the way, so a new one can follow them.
  if (earlier.some((one) => isBeingPrepared(one) || one.status === 'ready')) return;
  const { id } = exportsIn(context).save({
    id: randomUUID(),
    accountId,
    status: 'requested',
    requestedAt: timestamp(context.clock),
    expiresAt: null,
  });
  exportStep.schedule(aboveCompanies(context), { id }, { inMs: STEP_MS, key: id });
}

export function expire(context: ServiceContext, { id }: StoredExport): void {
  exportsIn(context).update(id, { status: 'expired' });
  // Matters when an account closes early: a step still waiting would move the expired record on.
  // When the expiry step itself calls this, its time has already come.
  exportStep.cancel(aboveCompanies(context), id);
}

/** Written as it is fetched: a kept file would still hold what has been erased since. */
export function personalData(context: ServiceContext, accountId: string) {
  // The fields are picked by name, so `passwordHash` stays out, and a field added to the account
  // later does not slip in.
  const { name, email, googleEmail, appearance, createdAt } = accountsIn(context).get(accountId);
  const sessions = sessionsIn(context).where({ accountId });
  return {
    exportedAt: timestamp(context.clock),
    account: { name, email, googleEmail, appearance, createdAt },
    signIns: sessions.map(({ client, device, createdAt }) => ({ client, device, createdAt })),
    companies: membershipsOf(context, accountId).map(({ company, member }) => {
      // Choices and notifications are kept by company, so each is read within that company's
      // scope.
      const scope = { ...context, organizationId: company.id };
      return {
        name: company.name,
        role: member.role,
        joinedAt: member.joinedAt,
        notificationChoices: ownChoices(scope, accountId),
        notifications: notificationsFor(scope, accountId),
      };
    }),
  };
}

/** Until edition 2, a file was kept with each. */
export function dropKeptFiles(context: ServiceContext): void {
  const kept = exportsIn(context).all() as (StoredExport & { content?: StoredBytes | null })[];
  // Taking `content` out of the rest and saving the rest drops the field from the record. A record
  // without a file is saved as it was, so a second run changes nothing.
  for (const { content, ...rest } of kept) {
    if (content) context.bytes.remove(content);
    exportsIn(context).save(rest);
  }
}
