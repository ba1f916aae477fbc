import { randomUUID } from 'node:crypto';
import {
  officeConversationsOf,
  type StoredConversation,
} from '#service/areas/visitors/office-visitors.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** For the moderators' list. Gives the entry's id. */
export function logConversation(
  company: CompanyContext,
  visitor: { id: string; name: string },
  target: { kind: StoredConversation['with']; id: string; name: string },
  { mode, status }: Pick<StoredConversation, 'mode' | 'status'>,
): string {
  return officeConversationsOf(company).save({
    id: randomUUID(),
    visitId: visitor.id,
    visitorName: visitor.name,
    with: target.kind,
    targetId: target.id,
    targetName: target.name,
    mode,
    status,
    startedAt: timestamp(company.clock),
  }).id;
}

export function closeConversation(
  company: CompanyContext,
  id: string,
  status: 'ended' | 'declined' | 'missed',
): void {
  officeConversationsOf(company).update(id, { status, endedAt: timestamp(company.clock) });
}
