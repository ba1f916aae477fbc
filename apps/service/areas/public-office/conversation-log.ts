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

/** Talks live in memory: what the last run left open did not outlast it. */
export function closeLeftOverConversations(company: CompanyContext): void {
  for (const [status, outcome] of [
    ['active', 'ended'],
    ['requested', 'missed'],
  ] as const) {
    for (const { id, startedAt } of officeConversationsOf(company).where({ status })) {
      // How long it ran is not known, and the time since must not count as an AI's minutes.
      officeConversationsOf(company).update(id, { status: outcome, endedAt: startedAt });
    }
  }
}
