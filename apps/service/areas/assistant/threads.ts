import { randomUUID } from 'node:crypto';
import type { Permission } from '#contracts/accounts/session.ts';
import type {
  AskPage,
  AssistantMessage,
  AssistantThread,
  Citation,
} from '#contracts/assistant/assistant.ts';
import type { ThreadFilter } from '#contracts/assistant/assistant-calls.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import { type Reply, sayingIn } from '#service/records/assistant-help.ts';
import { matchesQuery } from '#service/records/listing.ts';
import { namedFor } from '#service/records/readable-records.ts';
import type { Nameable } from '#service/records/wish.ts';
import { companyCollection } from '#service/store/collection.ts';
import { approvalsOf, propose } from './approvals.ts';

export interface StoredThread extends AssistantThread {
  ownerId: string;
  isArchived: boolean;
}

/** It waits for the asker to say whom or what it means. */
export interface UnclearQuestion {
  text: string;
  page: AskPage | undefined;
  either: Nameable[];
  /** By id, as far as the asker has said so already. */
  areMeant: Record<string, boolean>;
}

export interface StoredMessage extends Omit<AssistantMessage, 'actions'> {
  threadId: string;
  /** Of the question that it is, or answers. */
  requestId?: string;
  approvalIds: string[];
  /** Those of its reader that an answer rests on. */
  rights?: Permission[] | undefined;
  /** That this answer asks back about. */
  unclear?: UnclearQuestion | undefined;
}

export const threadsOf = companyCollection<StoredThread>('assistant-threads', {
  indexes: [['ownerId', 'lastMessageAt']],
});
export const messagesOf = companyCollection<StoredMessage>('assistant-messages', {
  indexes: [['threadId'], ['requestId']],
});

export function openThread(
  owner: MemberContext,
  fields: Pick<StoredThread, 'agent' | 'title'> & Partial<StoredThread>,
) {
  return threadsOf(owner).save({
    id: randomUUID(),
    slot: null,
    ownerId: owner.account.id,
    isArchived: false,
    lastMessageAt: timestamp(owner.clock),
    ...fields,
  });
}

/** Somebody else's does not exist, for owners and admins neither. */
export function ownThread(caller: MemberContext, id: string): StoredThread {
  const thread = threadsOf(caller).get(id);
  if (thread.ownerId !== caller.account.id || thread.isArchived) throw notFound();
  return thread;
}

/** The pinned ones lead the first page. */
export function threadsFor(
  caller: MemberContext,
  { agentId, before, q = '', limit = 50 }: ThreadFilter,
) {
  const all = threadsOf(caller)
    .where(
      { ownerId: caller.account.id, isArchived: false },
      { orderBy: 'lastMessageAt', descending: true },
    )
    .filter(({ agent, title }) => (!agentId || agent.id === agentId) && matchesQuery([title], q));
  const pinned = before ? [] : all.filter(({ slot }) => slot);
  const others = all.filter(
    ({ slot, lastMessageAt }) => !slot && (!before || lastMessageAt < before),
  );
  return [...pinned, ...others].slice(0, limit);
}

export function addMessage(
  company: CompanyContext,
  fields: Pick<StoredMessage, 'threadId' | 'role' | 'body'> & Partial<StoredMessage>,
): StoredMessage {
  const createdAt = timestamp(company.clock);
  threadsOf(company).update(fields.threadId, { lastMessageAt: createdAt });
  return messagesOf(company).save({
    id: randomUUID(),
    createdAt,
    status: 'complete',
    citations: [],
    approvalIds: [],
    feedback: null,
    errorCode: null,
    ...fields,
  });
}

/** What it proposes waits for a decision from now on. */
export function addReply(
  asker: MemberContext,
  thread: StoredThread,
  reply: Reply & Pick<StoredMessage, 'unclear'>,
  requestId?: string,
): StoredMessage {
  const { text: body, citations = [], proposals = [], rights, unclear } = reply;
  const origin = { agent: thread.agent, conversationId: thread.id, sources: citations };
  const approvalIds = proposals.map((proposal) => propose(asker, proposal, origin).id);
  return addMessage(asker, {
    threadId: thread.id,
    role: 'assistant',
    body,
    citations,
    approvalIds,
    rights,
    unclear,
    requestId,
  });
}

/** Since she answered, rights may have been withdrawn and records deleted. */
export function messageView(reader: MemberContext, stored: StoredMessage): AssistantMessage {
  const {
    threadId: _thread,
    requestId: _request,
    unclear: _unclear,
    approvalIds,
    rights = [],
    ...message
  } = stored;
  const isOpen =
    rights.every((right) => may(reader, right)) &&
    message.citations.every(({ type, id }) => namedFor(reader, type, id));
  if (!isOpen) {
    const body = sayingIn(reader.company.locale)(
      'What this answer was about is no longer open to you.',
      'ما تناولته هذه الإجابة لم يعد متاحًا لك.',
    );
    return { ...message, body, citations: [], actions: [] };
  }
  const actions = approvalIds.map((id) => {
    const { summary, risk, status } = approvalsOf(reader).get(id);
    return { id, summary, risk, status: status === 'executed' ? 'done' : status };
  });
  return { ...message, actions };
}

/** A chat is called after its first question, which may be cut within the name of a record. */
export function renameInTitles(company: CompanyContext, name: string, by: string): void {
  for (const { id, title } of threadsOf(company).all()) {
    const at = title.indexOf(`${by} `);
    if (at >= 0 && name.startsWith(title.slice(at)))
      threadsOf(company).update(id, { title: title.slice(0, at) + by });
  }
}

/** What she repeated of a record whose words have to go, or only of some that it had. */
export function forgetQuotesOf(
  company: CompanyContext,
  record: Pick<Citation, 'type' | 'id'>,
  words: readonly string[] = [''],
): void {
  for (const { id, body, citations } of messagesOf(company).where({ role: 'assistant' })) {
    const isCited = citations.some((cited) => cited.type === record.type && cited.id === record.id);
    if (isCited && words.some((some) => body.includes(some)))
      messagesOf(company).update(id, { body: '—', citations: [] });
  }
}
