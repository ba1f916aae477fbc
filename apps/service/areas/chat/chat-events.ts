import type { CompanyContext } from '#service/frame/context.ts';
import { type Chatter, seatsOf } from './chat-records.ts';

interface Change {
  messageId?: string | null;
  /** Tells nobody else: what concerns one person is their affair. */
  only?: string[];
  /** Who looks different in the list of participants; "all" also when somebody came or went. */
  people?: string[] | 'all';
}

export function tellChanged(
  company: CompanyContext,
  conversationId: string,
  { messageId, only, people = [] }: Change = {},
): void {
  company.events.emit('chatChanged', {
    organizationId: company.organizationId,
    personIds: only ?? peopleIn(company, conversationId),
    change: { conversationId, ...(messageId && { messageId }) },
    ...(people !== 'all' && { changedIds: people }),
  });
}

export function tellTyping(chatter: Chatter, conversationId: string): void {
  const { id: userId, name } = chatter.account;
  chatter.events.emit('chatTyping', {
    organizationId: chatter.organizationId,
    personIds: peopleIn(chatter, conversationId).filter((id) => id !== userId),
    signal: { conversationId, typing: { userId, name } },
  });
}

function peopleIn(company: CompanyContext, conversationId: string): string[] {
  return seatsOf(company)
    .where({ conversationId })
    .map(({ personId }) => personId);
}
