/*
 * Holds the rules behind the header's assign, transfer and snooze choices, free of any user
 * interface. Agents become options that carry their own state: whether they are in the queue, hold
 * the conversation now or are blocked, and why. Sorting relies on that state, so the options are
 * built first and ordered afterwards.
 */
import { HOUR_MS } from '#contracts/durations.ts';
import type { ConversationDetail } from '#contracts/support/conversations.ts';
import type { AgentStatus, SupportAgent, SupportHandler } from '#contracts/support/support.ts';
import { nextMornings } from '#core/kit/dates/next-mornings.ts';
import { agentKey, aiDisplayName, isAiAgent } from '#rules/support/agent-rules.ts';

/**
 * The position is the rank when sorting, so the order matters.
 */
const STATUS_ORDER: readonly AgentStatus[] = ['online', 'busy', 'away', 'offline'];

/**
 * Functions of `now`, so that the time is worked out when it is needed and not when the module
 * loads.
 */
export const SNOOZE_CHOICES = [
  { label: 'ixSnoozeHour', until: (now: Date) => new Date(now.getTime() + HOUR_MS) },
  { label: 'ixSnoozeTomorrow', until: (now: Date) => nextMornings(now).tomorrow },
  { label: 'ixSnoozeNextWeek', until: (now: Date) => nextMornings(now).monday },
] as const;

export interface AssigneeOption
  extends Pick<
    SupportAgent,
    'kind' | 'name' | 'photoUrl' | 'status' | 'activeCount' | 'capacity' | 'aiReason'
  > {
  key: string;
  assigneeId: string;
  /** Null when the conversation has no queue. */
  inQueue: boolean | null;
  current: boolean;
  blocked: 'ai_not_in_queue' | 'ai_offline' | 'ai_at_capacity' | null;
  secondary: boolean;
}

/**
 * Replying is required in any case. Beyond that it takes the right to manage, a conversation
 * without assignee, or being the assignee.
 */
export function canTransfer(
  { abilities, conversation }: ConversationDetail,
  userId: string,
): boolean {
  const { assignee } = conversation;
  return abilities.reply && (abilities.manage || !assignee || assignee.userId === userId);
}

/** The best choice first. */
export function assigneeOptions(
  agents: readonly SupportAgent[],
  queueId: string | null,
  assignee: SupportHandler | null,
): AssigneeOption[] {
  // 0 comes first: suitable options, then people outside the queue (1), then blocked AI agents
  // (2). Status, load and name only decide within a group.
  const group = ({ blocked, secondary }: AssigneeOption) => (blocked ? 2 : Number(secondary));
  return agents
    .filter(agentKey)
    .map((agent) => optionFor(agent, queueId, assignee))
    .sort(
      (one, other) =>
        group(one) - group(other) ||
        STATUS_ORDER.indexOf(one.status) - STATUS_ORDER.indexOf(other.status) ||
        one.activeCount - other.activeCount ||
        one.name.localeCompare(other.name),
    );
}

function optionFor(
  agent: SupportAgent,
  queueId: string | null,
  assignee: SupportHandler | null,
): AssigneeOption {
  const key = agentKey(agent);
  const isAi = isAiAgent(agent);
  // Without a queue this is null, not false, so nobody is treated as being outside it.
  const inQueue = queueId ? agent.queues.includes(queueId) : null;
  const current = assignee !== null && agentKey(assignee) === key;
  return {
    ...agent,
    key,
    assigneeId: key,
    name: isAi ? aiDisplayName(agent.name) : agent.name,
    inQueue,
    current,
    blocked: isAi && !current ? whyBlocked(agent, inQueue) : null,
    aiReason: isAi && agent.status !== 'online' ? agent.aiReason : null,
    secondary: !isAi && inQueue === false,
  };
}

/**
 * The first reason that applies wins. A null capacity is no limit; with a capacity of 5, the fifth
 * active conversation already blocks.
 */
function whyBlocked(
  { status, capacity, activeCount }: SupportAgent,
  inQueue: boolean | null,
): AssigneeOption['blocked'] {
  if (inQueue === false) return 'ai_not_in_queue';
  if (status !== 'online') return 'ai_offline';
  return capacity !== null && activeCount >= capacity ? 'ai_at_capacity' : null;
}
