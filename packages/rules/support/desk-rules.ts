/*
 * Gathers the decisions of a support desk: who has a conversation in hand, which deadline of a
 * ticket comes next, how agents and tags are written and which photos are accepted. The functions
 * keep no state and answer from what they are handed. `isFinished` and `isAiAgent` draw the
 * distinctions that the others build on.
 */
import type { SupportConversation } from '#contracts/support/conversations.ts';
import { SUPPORT_PICTURE_TYPES, type SupportHandler } from '#contracts/support/support.ts';
import type { SupportTicket } from '#contracts/support/tickets.ts';
import { fitsSizeLimit, MAX_SUPPORT_PICTURE_BYTES } from '#contracts/uploads.ts';

/** After these, the data is loaded again and the member may simply try once more. */
export const RETRY_SAFE_CODES: readonly string[] = [
  'VERSION_CONFLICT',
  'ALREADY_ASSIGNED',
  'INVALID_TRANSITION',
];

export { SUPPORT_TAG_PATTERN } from '#contracts/support/support.ts';

/** One more than a tag may have, for a typed "#". */
export const TAG_INPUT_LENGTH = 41;

export type HandlerState = 'ai' | 'human' | 'none' | 'waiting_after_ai' | 'waiting';

/** Of a ticket or a conversation. */
export function isFinished({ status }: { status: string }): boolean {
  return status === 'resolved' || status === 'closed';
}

export function handlerState(
  conversation: Pick<SupportConversation, 'assignee' | 'status' | 'aiState'>,
): HandlerState {
  if (conversation.assignee) return isAiAgent(conversation.assignee) ? 'ai' : 'human';
  // Reached only without an assignee: a finished conversation waits for nobody, even if the AI had
  // handed it off.
  if (isFinished(conversation)) return 'none';
  return conversation.aiState === 'handed_off' ? 'waiting_after_ai' : 'waiting';
}

export function nextSlaDue({
  sla,
}: Pick<SupportTicket, 'sla'>): { kind: 'response' | 'resolution'; at: string } | null {
  // Until a first response is given its deadline goes first, even when the resolution is due
  // earlier.
  if (!sla.firstResponseAt && sla.firstResponseDueAt)
    return { kind: 'response', at: sla.firstResponseDueAt };
  return sla.resolutionDueAt ? { kind: 'resolution', at: sla.resolutionDueAt } : null;
}

export function isAiAgent(handler: { kind: string } | null | undefined): boolean {
  return handler?.kind === 'ai_agent';
}

export function humanAgents<Agent extends SupportHandler>(agents: readonly Agent[]) {
  // The type predicate spares callers a check for a missing `userId`.
  return agents.filter(
    (agent): agent is Agent & { userId: string } => !isAiAgent(agent) && Boolean(agent.userId),
  );
}

/** By which events and lookups name an agent. */
export function agentKey(agent: SupportHandler): string {
  return (isAiAgent(agent) ? agent.id : agent.userId) ?? '';
}

export function aiDisplayName(name: string): string {
  return name.replace(/\s*·\s*AI$/, '');
}

export function normalizeTag(text: string): string {
  // Blanks go first, or the "#" of " #VIP" would not be at the start; the result is "vip".
  return text.trim().toLowerCase().replace(/^#/, '');
}

export function checkAgentPhoto(file: { type: string; size: number }): 'type' | 'size' | null {
  // The type is checked first, so a file wrong in both ways gives "type".
  if (!SUPPORT_PICTURE_TYPES.includes(file.type)) return 'type';
  return fitsSizeLimit(file, MAX_SUPPORT_PICTURE_BYTES) ? null : 'size';
}
