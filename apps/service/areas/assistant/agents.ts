import type { AssistantAgent } from '#contracts/assistant/assistant.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';

export type Agent = AssistantAgent & { id: string };

export const AILUNE: Agent = { id: 'ailune', kind: 'assistant', name: 'Ailune' };

/** Whom a question or a call is for: Ailune, unless it names somebody. */
export function agentFor(_company: CompanyContext, agentId = AILUNE.id): Agent {
  if (agentId !== AILUNE.id) throw notFound();
  return AILUNE;
}
