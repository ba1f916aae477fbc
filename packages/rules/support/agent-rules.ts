/*
 * Tells who has a support conversation in hand, keeps AI agents apart from people and checks the
 * photo an agent is given.
 */
import type { SupportConversation } from '#contracts/support/conversations.ts';
import { SUPPORT_PICTURE_TYPES, type SupportHandler } from '#contracts/support/support.ts';
import { fitsSizeLimit, MAX_SUPPORT_PICTURE_BYTES } from '#contracts/uploads.ts';
import { isFinished } from './ticket-status-rules.ts';

export type HandlerState = 'ai' | 'human' | 'none' | 'waiting_after_ai' | 'waiting';

export function handlerState(
  conversation: Pick<SupportConversation, 'assignee' | 'status' | 'aiState'>,
): HandlerState {
  // The assignee counts before the status, so a closed conversation that still has one gives "ai"
  // or "human", not "none".
  if (conversation.assignee) return isAiAgent(conversation.assignee) ? 'ai' : 'human';
  if (isFinished(conversation)) return 'none';
  return conversation.aiState === 'handed_off' ? 'waiting_after_ai' : 'waiting';
}

export function isAiAgent(handler: { kind: string } | null | undefined): boolean {
  return handler?.kind === 'ai_agent';
}

export function humanAgents<Agent extends SupportHandler>(agents: readonly Agent[]) {
  return agents.filter(
    (agent): agent is Agent & { userId: string } => !isAiAgent(agent) && Boolean(agent.userId),
  );
}

/** By which events and lookups name an agent. */
export function agentKey(agent: SupportHandler): string {
  // An AI agent goes by its own id, a person by the user id, and the key is empty where that is
  // missing.
  return (isAiAgent(agent) ? agent.id : agent.userId) ?? '';
}

export function aiDisplayName(name: string): string {
  // "Nora · AI" becomes "Nora"; the same letters elsewhere in a name stay.
  return name.replace(/\s*·\s*AI$/, '');
}

export function checkAgentPhoto(file: { type: string; size: number }): 'type' | 'size' | null {
  if (!SUPPORT_PICTURE_TYPES.includes(file.type)) return 'type';
  return fitsSizeLimit(file, MAX_SUPPORT_PICTURE_BYTES) ? null : 'size';
}
