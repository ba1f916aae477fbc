/*
 * Supplies the rules that go with storing and archiving inboxes, queues, SLAs and business hours,
 * as four sets of hooks handed to `recordWrites`. A `prepare` hook receives the record as sent
 * and, on a change, the one stored before; it refuses bad references and returns what is to be
 * stored. Inboxes, queues and SLAs end that step in `settleDefault`, so the default flag is
 * settled after the references have passed. The archive hooks throw to stop an archive, and the
 * inbox one also detaches channels.
 */
import { sortSchedule } from '#contracts/weekly-hours.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { activeDepartments } from '#service/areas/hr/departments.ts';
import { ticketsOf } from '#service/areas/support/desk-records.ts';
import {
  businessHoursOf,
  channelsOf,
  inboxesOf,
  queuesOf,
  slasOf,
} from '#service/areas/support/setup-records.ts';
import { rewindClocks } from '#service/areas/support/sla/due-and-breached.ts';
import { activeMembers } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, Refusal } from '#service/frame/refusals.ts';
import { demandUnused } from '#service/records/relying-records.ts';
import { settleDefault, stillTheDefault } from './default-record.ts';
import { demandReference, invalidReference, recordWrites } from './record-writes.ts';

export const inboxWrites = recordWrites({
  kind: 'inbox',
  recordsOf: inboxesOf,
  prepare(company, inbox, before) {
    demandReference(queuesOf(company), inbox.defaultQueueId, before?.defaultQueueId);
    // Uses the cleaned list from here on: `settleDefault` is given these ids in place of the ones
    // that were sent.
    const memberUserIds = stillMembers(company, inbox.memberUserIds, before?.memberUserIds);
    const kind = { records: inboxesOf(company), code: 'DEFAULT_INBOX' };
    return settleDefault(company, kind, { ...inbox, memberUserIds }, before);
  },
  beforeArchive(company, inbox) {
    if (inbox.isDefault) throw stillTheDefault('DEFAULT_INBOX');
    // Channels outlive their inbox, so they are set to no inbox at all. Their version goes up by
    // one because the record changes under anyone who has it open.
    for (const { id, version } of channelsOf(company).where({ inboxId: inbox.id })) {
      channelsOf(company).update(id, { inboxId: null, version: version + 1 });
    }
  },
});

export const queueWrites = recordWrites({
  kind: 'queue',
  recordsOf: queuesOf,
  prepare(company, queue, before) {
    demandReference(inboxesOf(company), queue.inboxId, before?.inboxId);
    demandReference(slasOf(company), queue.defaultSlaId, before?.defaultSlaId);
    demandReference(businessHoursOf(company), queue.businessHoursId, before?.businessHoursId);
    // Only a team that differs from the stored one is looked up, so a queue whose department has
    // since become inactive can still be renamed.
    const hasNewTeam = queue.teamId && queue.teamId !== before?.teamId;
    if (hasNewTeam && !activeDepartments(company).has(queue.teamId)) throw invalidReference();

    // One entry per user: with the same `userId` twice, the later entry wins. The ids then pass
    // through `stillMembers`, and the map gives back the full entry for those who remain.
    const byUser = new Map(queue.members.map((member) => [member.userId, member]));
    const earlier = before?.members.map(({ userId }) => userId);
    const members = stillMembers(company, [...byUser.keys()], earlier).flatMap(
      (userId) => byUser.get(userId) ?? [],
    );
    const kind = { records: queuesOf(company), code: 'DEFAULT_QUEUE' };
    return settleDefault(company, kind, { ...queue, members }, before);
  },
  beforeArchive(company, queue) {
    if (queue.isDefault) throw stillTheDefault('DEFAULT_QUEUE');
    // A queue without tickets passes as well, since `every` holds for an empty list.
    if (!ticketsOf(company).where({ queueId: queue.id }).every(isFinished)) {
      throw conflict('QUEUE_NOT_EMPTY', 'This queue still has open tickets.');
    }
  },
});

export const slaWrites = recordWrites({
  kind: 'sla',
  recordsOf: slasOf,
  prepare(company, sla, before) {
    // Hours that are only remembered may be archived; hours that count may not.
    const mayStay = sla.useBusinessHours ? null : before?.businessHoursId;
    demandReference(businessHoursOf(company), sla.businessHoursId, mayStay);
    return settleDefault(company, { records: slasOf(company), code: 'DEFAULT_SLA' }, sla, before);
  },
  beforeArchive(_company, sla) {
    if (sla.isDefault) throw stillTheDefault('DEFAULT_SLA');
  },
});

export const hoursWrites = recordWrites({
  kind: 'business-hours',
  recordsOf: businessHoursOf,
  prepare: (_company, hours) => ({
    ...hours,
    schedule: sortSchedule(hours.schedule),
    closedDates: [...new Set(hours.closedDates)].sort(),
  }),
  afterUpdate: (company, { id }) => rewindClocks(company, id),
  beforeArchive: (company, { id }) =>
    demandUnused(company, { kind: 'business-hours', id }, 'HOURS_IN_USE'),
});

/** Who has left since they were listed is dropped: no picker shows them, so nobody could. */
function stillMembers(company: CompanyContext, userIds: string[], earlier: string[] = []) {
  const active = new Set(activeMembers(company).map(({ accountId }) => accountId));
  // Someone inactive is refused only when newly added. If a and b were listed and b has left,
  // sending a, b gives a; sending a, c with c inactive throws.
  if (userIds.some((id) => !active.has(id) && !earlier.includes(id))) {
    throw new Refusal(400, 'INVALID_MEMBER', 'Every member must be an active member.');
  }
  return [...new Set(userIds)].filter((id) => active.has(id));
}
