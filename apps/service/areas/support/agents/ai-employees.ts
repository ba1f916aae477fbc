import type { SupportAgent, SupportHandler } from '#contracts/support/support.ts';
import { isAssistantOn } from '#service/areas/assistant/settings.ts';
import { conversationsOf, type StoredConversation } from '#service/areas/support/desk-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { companyCollection } from '#service/store/collection.ts';
import { isFinished } from '#support/model/desk-rules.ts';

type AiEmployee = Pick<SupportAgent, 'name' | 'capacity' | 'queues' | 'aiReason'> & { id: string };

export const aiEmployeesOf = companyCollection<AiEmployee>('support-ai-employees');

export function listAiEmployees(company: CompanyContext): SupportAgent[] {
  const handled = conversationsOf(company).where(
    { aiState: 'active' },
    { orderBy: 'lastMessageAt' },
  );
  return aiEmployeesOf(company)
    .all()
    .map((employee) => {
      const own = handled.filter(({ assignee }) => assignee?.id === employee.id);
      const aiReason = isAssistantOn(company) ? employee.aiReason : 'company_disabled';
      return {
        ...employee,
        kind: 'ai_agent',
        userId: null,
        status: aiReason ? 'offline' : 'online',
        chosenStatus: null,
        aiReason,
        photoUrl: null,
        activeCount: own.filter((conversation) => !isFinished(conversation)).length,
        lastSeenAt: null,
        lastActivityAt: own.at(-1)?.lastMessageAt ?? null,
      };
    });
}

/** Refuses one that cannot take this conversation now. */
export function aiHandlerFor(
  company: CompanyContext,
  id: string,
  { queueId, assignee }: Pick<StoredConversation, 'queueId' | 'assignee'>,
): SupportHandler {
  if (assignee?.id === id) return assignee;
  const employee = listAiEmployees(company).find((one) => one.id === id);
  if (!employee || (queueId && !employee.queues.includes(queueId))) {
    throw conflict('INVALID_ASSIGNEE', 'No such AI Employee works this queue.');
  }
  const { name, status, activeCount, capacity } = employee;
  if (status !== 'online') throw conflict('AI_AGENT_OFFLINE', 'It is not available.');
  if (capacity !== null && activeCount >= capacity)
    throw conflict('AI_AGENT_AT_CAPACITY', 'It is full.');
  return { kind: 'ai_agent', id, userId: null, name };
}
