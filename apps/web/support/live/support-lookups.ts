/*
 * Loads the short lists that support pages choose from, and keeps each for a minute per
 * organization and kind. The hook asks the module-wide map first, so components that mount
 * together wait for the same promise and receive the same array, which none of them may change in
 * place.
 */
import type { CannedReply, SupportInbox, SupportQueue } from '#contracts/support/desk-setup.ts';
import type { SupportAgent } from '#contracts/support/support.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { type SupportApi, supportApi } from '#support/support-api.ts';

const SUPPORT_LOOKUP_TTL_MS = 60_000;

interface Rows {
  queues: SupportQueue;
  inboxes: SupportInbox;
  agents: SupportAgent;
  canned: CannedReply;
}

type LookupKind = keyof Rows;

const LOADERS: { [Kind in LookupKind]: (api: SupportApi) => Promise<Rows[Kind][]> } = {
  queues: (api) => api.queues.list(),
  inboxes: (api) => api.inboxes.list(),
  agents: (api) => api.agents(),
  canned: (api) => api.cannedReplies.list(),
};

const entries = new Map<string, { madeAt: number; list: Promise<unknown> }>();

/** Callers within a minute share one request. */
function loadSupportLookup<Kind extends LookupKind>(organizationId: string, kind: Kind) {
  const key = `${organizationId}:${kind}`;
  let entry = entries.get(key);
  // The age counts from the start of the request: at 59,999 ms the entry is still used, at 60,000
  // ms it is replaced.
  if (!entry || Date.now() - entry.madeAt >= SUPPORT_LOOKUP_TTL_MS) {
    const list = LOADERS[kind](supportApi(organizationId));
    // The callers hear of the failure; a newer entry is not this one's to remove.
    list.catch(() => entries.get(key)?.list === list && entries.delete(key));
    entry = { madeAt: Date.now(), list };
    entries.set(key, entry);
  }
  return entry.list as Promise<Rows[Kind][]>;
}

/**
 * Call this after changing such a list. It only drops the entry: rows already on screen stay until
 * their hook loads again.
 */
export function invalidateSupportLookup(organizationId: string, kind: LookupKind): void {
  entries.delete(`${organizationId}:${kind}`);
}

export function useSupportLookup<Kind extends LookupKind>(kind: Kind, enabled = true) {
  const { organizationId } = useWorkspace();
  return useResource<Rows[Kind][]>(
    async () => (enabled ? loadSupportLookup(organizationId, kind) : []),
    [organizationId, kind, enabled],
  );
}
