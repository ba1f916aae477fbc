import type { AssistantAgent } from '#contracts/assistant/assistant.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { aiEmployeesOf, presenceOf } from './ai-employees.ts';

/** The live channel knows agents by UUIDs only. */
export const AILUNE: AssistantAgent = {
  id: 'a110e000-0000-4000-8000-000000000001',
  kind: 'assistant',
  name: 'Ailune',
};

/** Whom a question or a call is for: Ailune, unless it names an AI employee, who must be at work. */
export function agentFor(company: CompanyContext, agentId = AILUNE.id): AssistantAgent {
  if (agentId === AILUNE.id) return AILUNE;
  const employee = aiEmployeesOf(company).get(agentId);
  if (presenceOf(company, employee).status !== 'online') {
    throw conflict('AI_AGENT_OFFLINE', 'This AI Employee is not available right now.');
  }
  return { id: employee.id, kind: 'employee', name: employee.name };
}

export function takesCalls(company: CompanyContext, { id, kind }: AssistantAgent): boolean {
  if (kind === 'assistant') return true;
  const { voice, capacity } = aiEmployeesOf(company).get(id);
  return voice.enabled && capacity.voice > 0;
}
