/*
 * Gives the support pages the data they share. The outlet context carries the menu data and a way
 * to refresh the visitors. The lookup context carries queues, human agents and functions that turn
 * an id or key into a name, and the short names derive from its agents. Permissions come from the
 * workspace membership instead, so they need neither of the two.
 */
import { createContext, use, useMemo } from 'react';
import { useOutletContext } from 'react-router';
import type { Permission } from '#contracts/accounts/session.ts';
import type { InboxSidebar } from '#contracts/support/conversations.ts';
import type { SupportQueue } from '#contracts/support/desk-setup.ts';
import type { ChannelType, SupportAgent } from '#contracts/support/support.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { agentKey, humanAgents } from '#rules/support/agent-rules.ts';
import { givenNamesIn } from '#rules/texts/given-name.ts';

export interface SupportMenuData {
  base: string;
  sidebar: InboxSidebar | null;
  /** The connected ones. */
  channels: readonly ChannelType[];
  /** Whether it leads to the settings. */
  admin: boolean;
  /** Null hides the item. */
  visitors: number | null;
}

export interface SupportOutlet {
  menu: SupportMenuData;
  refreshVisitors(): void;
}

export function useSupportOutlet(): SupportOutlet {
  return useOutletContext<SupportOutlet>();
}

/**
 * Both name functions search the lists at each call and return null for a missing or unknown id.
 * agentName searches the agents as passed in, so it can also name one that humanAgents leaves out
 * of the agents field.
 */
export function buildSupportLookups(
  queues: readonly SupportQueue[],
  agents: readonly SupportAgent[],
) {
  return {
    queues,
    agents: humanAgents(agents),
    queueName: (id?: string | null) => queues.find((queue) => queue.id === id)?.name ?? null,
    agentName: (key?: string | null) =>
      agents.find((agent) => agentKey(agent) === key)?.name ?? null,
  };
}

/**
 * Without a provider both name functions return null, so readers need no check for a missing
 * context.
 */
export const SupportLookupContext = createContext(buildSupportLookups([], []));

export function useSupportLookupContext() {
  return use(SupportLookupContext);
}

/** What a colleague at the desk is called where there is little room. */
export function useShortNames(): (name: string) => string {
  const { agents } = useSupportLookupContext();
  return useMemo(() => givenNamesIn(agents.map(({ name }) => name)), [agents]);
}

export function useSupportPermissions() {
  const { permissions } = useWorkspace().membership;
  // Approval alone is enough for manage, while admin needs its own permission.
  const holds = (permission: Permission) => permissions.includes(permission);
  return {
    read: holds('support.read'),
    create: holds('support.create'),
    update: holds('support.update'),
    manage: holds('support.approve') || holds('support.admin'),
    admin: holds('support.admin'),
    export: holds('support.export'),
    erase: holds('support.delete'),
    live: holds('communications.support.manage'),
    crm: holds('crm.read'),
    tasks: holds('tasks.create'),
  };
}
