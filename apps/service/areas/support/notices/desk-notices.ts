/*
 * Works out whom a ticket concerns and sends them a notice that links to it. Callers can pass the
 * people from `agentsOf` or a list of their own, since `tellAgents` drops whoever may not open the
 * desk or that ticket.
 */
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { ticketTest } from '#service/areas/support/inbox-readers.ts';
import { queuesOf } from '#service/areas/support/setup-records.ts';
import type { DeskContext } from '#service/areas/support/tickets.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';

type NoticeKind =
  'assigned' | 'reply' | 'new' | 'transfer' | 'mention' | 'undelivered' | 'sla_risk' | 'sla_breach';

/**
 * A ticket without a conversation has no thread to open, so the link goes to the ticket itself.
 */
export function linkTo({ id, conversationId }: SupportTicket): string {
  return conversationId ? `support/inbox/${conversationId}` : `support/tickets/${id}`;
}

/** Only those are told who may open what they are told of. */
export function tellAgents(
  desk: DeskContext,
  kind: NoticeKind,
  ticket: SupportTicket,
  userIds: readonly string[],
): void {
  // A replay notifies nobody.
  if (desk.isReplay) return;
  const readers = userIds.filter(
    (userId) => mayOpenDesk(desk, userId) && ticketTest(desk, userId)(ticket),
  );
  const title = `#${ticket.number} ${ticket.subject}`;
  notify(desk, readers, { kind: `support_${kind}`, title, link: linkTo(ticket) });
}

/**
 * Gives false for somebody who is no longer a member instead of failing; releasing a leaver's
 * tickets relies on that.
 */
export function mayOpenDesk(company: CompanyContext, userId: string): boolean {
  const member = findMember(company, userId);
  return member !== undefined && permissionsOf(company, member).includes('support.read');
}

/** Its assignee or, without one, its queue. Nobody while an AI Employee has it. */
export function agentsOf(desk: DeskContext, { assignee, queueId }: SupportTicket): string[] {
  if (assignee) return assignee.userId ? [assignee.userId] : [];
  const queue = queueId ? queuesOf(desk).find(queueId) : undefined;
  // Without a queue, or with one that is not found, the list is empty.
  return queue?.members.map(({ userId }) => userId) ?? [];
}
