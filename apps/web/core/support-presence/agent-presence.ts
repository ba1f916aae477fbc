/*
 * Keeps what this page knows about support agents in one shared map and merges it with the
 * server's record into the status to show. A choice made here is written under a key of company
 * and user; components read it by the same key.
 */
import { create } from 'zustand';
import { AWAY_AFTER_MS } from '#contracts/support/support-times.ts';

export interface AgentPresence {
  status: string;
  chosenStatus: string | null;
  lastOkAt: number;
  /** Whether the last heartbeat failed. */
  failing: boolean;
  source: 'beacon' | 'choice';
}

/** What this page knows of each support agent, by `presenceKey`. */
export const usePresenceMap = create<Record<string, AgentPresence>>()(() => ({}));

export function presenceKey(organizationId: string, userId: string): string {
  return `${organizationId}:${userId}`;
}

export function setAgentPresence(organizationId: string, userId: string, status: string): void {
  // Zustand merges this into the map, so other agents stay, while this agent's entry is replaced
  // whole.
  usePresenceMap.setState({
    [presenceKey(organizationId, userId)]: {
      status,
      chosenStatus: status,
      lastOkAt: Date.now(),
      failing: false,
      source: 'choice',
    },
  });
}

export function useAgentPresence(organizationId: string, userId: string): AgentPresence | null {
  return usePresenceMap((map) => map[presenceKey(organizationId, userId)] ?? null);
}

/** This page's own knowledge goes before the agent's record, which may have been loaded long ago. */
export function effectivePresence(
  server: { status?: string | null; chosenStatus?: string | null } | null | undefined,
  local: AgentPresence | null,
  now: number,
): { chosen: string; effective: string; reconnecting: boolean } {
  const chosen = local?.chosenStatus ?? server?.chosenStatus ?? server?.status ?? 'offline';
  const wantsOnline = chosen === 'online';
  // One failed heartbeat is not enough: the last good one must also be at least `AWAY_AFTER_MS`
  // old.
  const isCutOff = local?.failing && now - local.lastOkAt >= AWAY_AFTER_MS;
  const effective =
    wantsOnline && isCutOff ? 'away' : (local?.status ?? server?.status ?? 'offline');
  // Someone who chose "online" but shows as "away" is reconnecting; someone who chose "away" is
  // not.
  return { chosen, effective, reconnecting: wantsOnline && effective !== 'online' };
}
