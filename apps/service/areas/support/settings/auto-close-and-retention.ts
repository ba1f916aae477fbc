/*
 * Closes resolved tickets after a set time and deletes old messages and visits, with the files and
 * identities that hang on them. The job reads the settings at each run and turns their days into
 * points in time, which the helpers use as an upper limit. countOlder tells beforehand how much
 * given limits would delete, and so has to select by the same conditions as the deletion itself.
 */
import { forgetCopies } from '#service/areas/support/copied-words.ts';
import {
  conversationsOf,
  identitiesOf,
  messagesOf,
  ticketsOf,
  visitsOf,
} from '#service/areas/support/desk-records.ts';
import { attachmentsOf } from '#service/areas/support/inbox/attachments.ts';
import { noteTitlesOf } from '#service/areas/support/knowledge/gaps.ts';
import { changeTicket } from '#service/areas/support/tickets.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob, type Job } from '#service/jobs/job.ts';
import { supportSettingsOf } from './support-settings.ts';

/** Does what the settings say of closing and of keeping, once a day. */
export const housekeeping: Job<null> = defineJob({
  name: 'support/housekeeping',
  run(company) {
    const { autoCloseDays, messageRetentionDays, visitorRetentionDays } =
      supportSettingsOf(company);
    const daysAgo = (days: number) => timestamp(company.clock, -days * DAY_MS);
    closeResolved(company, daysAgo(autoCloseDays));
    // Null means that messages are kept without limit; visits have no such choice.
    if (messageRetentionDays !== null) forgetMessages(company, daysAgo(messageRetentionDays));
    forgetVisits(company, daysAgo(visitorRetentionDays));
    company.store.emptyJournal();
  },
  planNext: planHousekeeping,
});

export function planHousekeeping(company: CompanyContext): void {
  // A fixed key for the daily run, the same whether it is planned from outside or by the job after
  // a run.
  housekeeping.schedule(company, null, { inMs: DAY_MS, key: 'daily' });
}

function closeResolved(company: CompanyContext, upTo: string): void {
  // Counts from the time of the solution, so a ticket that is no longer resolved is left alone.
  for (const ticket of ticketsOf(company).where({ status: 'resolved', resolvedAt: { upTo } })) {
    changeTicket(company, ticket, { status: 'closed' });
  }
}

/** What such times would delete now. */
export function countOlder(
  company: CompanyContext,
  { messageDays, visitDays }: { messageDays?: number | undefined; visitDays: number },
): number {
  const startedAt = { upTo: timestamp(company.clock, -visitDays * DAY_MS) };
  const visits = visitsOf(company).where({ startedAt }).length;
  // Undefined messageDays stands for messages kept without limit, so only visits count.
  if (messageDays === undefined) return visits;
  const sentAt = { upTo: timestamp(company.clock, -messageDays * DAY_MS) };
  // Starts from the number of visits and adds the old messages of each closed conversation: 4
  // visits and conversations with 3 and 2 old messages give 9. Files and identities are not
  // counted.
  return conversationsOf(company)
    .where({ status: 'closed' })
    .map(({ id }) => messagesOf(company).where({ conversationId: id, sentAt }).length)
    .reduce((sum, count) => sum + count, visits);
}

/** Not from under an agent's hands: a conversation keeps all until it is closed. */
function forgetMessages(company: CompanyContext, upTo: string): void {
  for (const conversation of conversationsOf(company).where({ status: 'closed' })) {
    const { id, lastMessageAt } = conversation;
    const old = messagesOf(company).where({ conversationId: id, sentAt: { upTo } });
    // Leaves the conversation's titles, copies and preview untouched when no message goes.
    if (old.length === 0) continue;
    for (const message of old) {
      messagesOf(company).remove(message.id);
      for (const attachment of message.attachments) forgetFile(company, attachment.id);
    }
    noteTitlesOf(company, id);
    // The first line has gone, which they repeat.
    forgetCopies(company, conversation);
    // If even the newest message is within the limit, nothing is left to preview. Otherwise that
    // message stays, and the preview with it.
    if (lastMessageAt <= upTo) conversationsOf(company).update(id, { preview: '' });
  }
}

function forgetFile(company: CompanyContext, id: string): void {
  const attachment = attachmentsOf(company).find(id);
  if (!attachment) return;
  // The stored bytes are reached through the record, so they go first, while it is still at hand.
  company.bytes.remove(attachment.content);
  attachmentsOf(company).remove(id);
}

function forgetVisits(company: CompanyContext, upTo: string): void {
  for (const { id, identityId } of visitsOf(company).where({ startedAt: { upTo } })) {
    // Has to come before the check, which counts the identity's remaining visits and would
    // otherwise find this one. Of two old visits by one person, the first removal leaves a count
    // of 1 and keeps the identity; the second brings it to 0 and lets it go.
    visitsOf(company).remove(id);
    if (isOnlyVisitor(company, identityId)) identitiesOf(company).remove(identityId);
  }
}

/** Nothing needs their name any more: they never wrote, are nobody's customer, and not kept out. */
function isOnlyVisitor(company: CompanyContext, identityId: string): boolean {
  const { customerId, blocked } = identitiesOf(company).get(identityId);
  // An identity into which another was merged also stays, since that other one still points to it.
  return (
    !customerId &&
    !blocked &&
    visitsOf(company).count({ identityId }) === 0 &&
    conversationsOf(company).count({ identityId }) === 0 &&
    identitiesOf(company).count({ mergedIntoId: identityId }) === 0
  );
}
