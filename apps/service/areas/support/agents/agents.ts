/*
 * Builds the list of those who can answer support conversations, people first and AI Employees
 * after them, in one shared shape. For people it joins the active members with their stored agent
 * records, the queues in use and the conversations they hold. Availability is not stored: it is
 * worked out from the chosen status and the time last seen whenever it is read.
 */
import type { AgentAvailability, AgentStatus, SupportAgent } from '#contracts/support/support.ts';
import { AWAY_AFTER_MS } from '#contracts/support/support-times.ts';
import { isFinished } from '#rules/support/ticket-status-rules.ts';
import { conversationsOf, type StoredConversation } from '#service/areas/support/desk-records.ts';
import { IN_USE, queuesOf } from '#service/areas/support/setup-records.ts';
import { asHandler } from '#service/areas/support/tickets.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers, permissionsOf } from '#service/directory/members.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';
import { listAiEmployees } from './ai-employees.ts';

export interface AgentRecord {
  /** The agent's account id. */
  id: string;
  chosenStatus: AgentStatus;
  capacity: number | null;
  lastSeenAt: string | null;
  /** The key is new for each picture, since pages keep pictures by their address. */
  photo: { key: string; type: string; content: StoredBytes } | null;
}

export const agentRecordsOf = companyCollection<AgentRecord>('support-agents');

export function agentRecord(company: CompanyContext, id: string): AgentRecord {
  const known = agentRecordsOf(company).find(id);
  // The default is not saved, so looking someone up leaves no record behind. Its null for last
  // seen counts as silence in availabilityOf.
  return known ?? { id, chosenStatus: 'offline', capacity: null, lastSeenAt: null, photo: null };
}

/** Who chose to be online and is no longer heard from is away. */
export function availabilityOf(
  { clock }: CompanyContext,
  { chosenStatus, lastSeenAt }: AgentRecord,
): AgentAvailability {
  const isSilent = !lastSeenAt || clock.now() - Date.parse(lastSeenAt) >= AWAY_AFTER_MS;
  // Silence only turns "online" into "away": who chose "offline" stays so. The choice goes along
  // unchanged, so a reader can tell the two apart.
  return { status: chosenStatus === 'online' && isSilent ? 'away' : chosenStatus, chosenStatus };
}

export function photoUrlOf({ organizationId }: CompanyContext, { id, photo }: AgentRecord) {
  return (
    photo && `/api/v1/organizations/${organizationId}/support/agents/${id}/photo?v=${photo.key}`
  );
}

export function listAgents(company: CompanyContext): SupportAgent[] {
  return [...listPeople(company), ...listAiEmployees(company)];
}

/** The members whose role includes answering, and those whom a queue lists. */
function listPeople(company: CompanyContext): SupportAgent[] {
  const allQueues = queuesOf(company).where(IN_USE);
  const heldBy = new Map<string | null | undefined, StoredConversation[]>();
  // The order matters: each holder's list grows from the oldest to the newest, so `own.at(-1)`
  // below is their latest conversation.
  for (const one of conversationsOf(company).where({}, { orderBy: 'lastMessageAt' })) {
    // Conversations that no person holds gather under null or undefined, which no account id
    // matches.
    const holder = one.assignee?.userId;
    const own = heldBy.get(holder);
    if (own) own.push(one);
    else heldBy.set(holder, [one]);
  }
  return activeMembers(company).flatMap((member) => {
    const id = member.accountId;
    const queues = allQueues.filter(({ members }) => members.some(({ userId }) => userId === id));
    // One of the two is enough: a queue that lists them, or a role with "support.update". The
    // empty list makes flatMap drop the member.
    if (queues.length === 0 && !permissionsOf(company, member).includes('support.update'))
      return [];

    const record = agentRecord(company, id);
    const own = heldBy.get(id) ?? [];
    return {
      ...asHandler(accountsIn(company).get(id)),
      ...availabilityOf(company, record),
      photoUrl: photoUrlOf(company, record),
      activeCount: own.filter((conversation) => !isFinished(conversation)).length,
      capacity: record.capacity,
      queues: queues.map((queue) => queue.id),
      aiReason: null,
      lastSeenAt: record.lastSeenAt,
      lastActivityAt: own.at(-1)?.lastMessageAt ?? null,
    };
  });
}
