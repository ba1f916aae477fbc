import type { SupportTicket } from '#contracts/support/tickets.ts';
import { findMember, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { conversationsOf, type StoredConversation, ticketsOf } from './desk-records.ts';
import { inboxesOf } from './setup-records.ts';

type Conversation = Pick<StoredConversation, 'inboxId' | 'assignee' | 'mentionedIds'>;

/**
 * An inbox with members is theirs, and that of who runs the desk; one without is everybody's. Whom a
 * conversation was given to, or who was mentioned in it, reads that one.
 */
export function conversationTest(
  company: CompanyContext,
  accountId: string,
): (conversation: Conversation) => boolean {
  const member = findMember(company, accountId);
  const runsDesk = member && permissionsOf(company, member).includes('support.admin');
  const closed = inboxesOf(company)
    .all()
    .filter(({ memberUserIds: ids }) => ids.length > 0 && !ids.includes(accountId))
    .map(({ id }) => id);
  return ({ inboxId, assignee, mentionedIds }) =>
    runsDesk ||
    inboxId === null ||
    !closed.includes(inboxId) ||
    assignee?.userId === accountId ||
    mentionedIds.includes(accountId);
}

export function conversationsFor(reader: MemberContext): StoredConversation[] {
  return conversationsOf(reader).all().filter(conversationTest(reader, reader.account.id));
}

export function readConversation(reader: MemberContext, id: string): StoredConversation {
  const conversation = conversationsOf(reader).get(id);
  if (!conversationTest(reader, reader.account.id)(conversation)) throw notFound();
  return conversation;
}

/** A ticket is as open as the conversation that it came from. */
export function ticketTest(
  company: CompanyContext,
  accountId: string,
): (ticket: Pick<SupportTicket, 'conversationId'>) => boolean {
  const mayRead = conversationTest(company, accountId);
  return ({ conversationId }) => {
    const conversation = conversationId ? conversationsOf(company).find(conversationId) : undefined;
    return !conversation || mayRead(conversation);
  };
}

export function readTicket(reader: MemberContext, id: string) {
  const ticket = ticketsOf(reader).get(id);
  if (!ticketTest(reader, reader.account.id)(ticket)) throw notFound();
  return ticket;
}
