import { encoded, fixedQuery } from '#contracts/calling/api-paths.ts';
import { serviceHomePath } from '#core/administration/admin-paths.ts';

/** Below the assistant's area. */
export const CHECKIN_ROUTES = { today: 'today', mine: 'updates', team: 'team' } as const;

interface Asking {
  /** Put into the composer, not sent. */
  q?: string;
  entityType?: string;
  entityId?: string;
  /** The path of the page that is being left. */
  from?: string;
  agentId?: string;
}

export function assistantLink(organizationId: string, asking: Asking = {}): string {
  const { q, entityType, entityId, from, agentId: agent } = asking;
  const query = fixedQuery({ q, entityType, entityId, from, agent });
  return serviceHomePath(organizationId, 'ailune') + query;
}

export function threadLink(base: string, threadId: string): string {
  return base + encoded`/t/${threadId}`;
}
