import type { SupportQueue } from '#contracts/support/desk-setup.ts';
import type { SupportAgent } from '#contracts/support/support.ts';
import { isAiAgent } from '#rules/support/agent-rules.ts';

type Members = SupportQueue['members'];

export const MODE_LABELS = {
  manual: 'modeManual',
  round_robin: 'modeRoundRobin',
  least_busy: 'modeLeastBusy',
} as const;

/** Null while the agents are not known. A queue that is not saved yet has none. */
export function aiEmployeesOf(agents: readonly SupportAgent[] | null, queueId?: string) {
  const works = ({ queues }: SupportAgent) => queueId !== undefined && queues.includes(queueId);
  return agents?.filter((agent) => isAiAgent(agent) && works(agent)) ?? null;
}

export function hasNoRecipient(members: Members, aiEmployees: readonly unknown[] | null): boolean {
  return members.length === 0 && aiEmployees?.length === 0;
}

/** Who stays keeps their role; who joins is an agent. */
export function withMembers(members: Members, userIds: readonly string[]): Members {
  return userIds.map(
    (userId) => members.find((member) => member.userId === userId) ?? { userId, role: 'agent' },
  );
}
