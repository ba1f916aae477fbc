/*
 * Stores the outside accounts of a company and holds the rules on who may see, manage and browse
 * them. Lists start from liveConnections, which drops disconnected accounts, and
 * visibleConnections narrows them to the caller. Before a connection is used, demandWorking turns
 * each unusable state into its own refusal, and noteUse records the use on top of that.
 */
import type {
  ConnectionProvider,
  ConnectionState,
  Ownership,
} from '#contracts/integrations/integrations.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { may } from '#service/frame/route.ts';
import { companyCollection } from '#service/store/collection.ts';

export interface Connection {
  id: string;
  provider: ConnectionProvider;
  ownership: Ownership;
  /** The account of the member who connected it. */
  owner: { id: string; name: string };
  accountLabel: string;
  /** "available" once it is disconnected: it is kept, so that its links live again with it. */
  state: ConnectionState;
  connectedAt: string;
  /**
   * Null until the first recorded use.
   */
  lastSuccessAt: string | null;
  lastErrorCode: string | null;
}

export const connectionsOf = companyCollection<Connection>('integration-connections');

export function liveConnections(
  company: CompanyContext,
  provider?: ConnectionProvider,
): Connection[] {
  return connectionsOf(company)
    .where({ provider })
    .filter(({ state }) => state !== 'available');
}

/**
 * A company account is nobody's own, not even that of the member who connected it.
 */
export function isOwn(caller: MemberContext, { ownership, owner }: Connection): boolean {
  return ownership === 'personal' && owner.id === caller.account.id;
}

export function mayManage(caller: MemberContext, connection: Connection): boolean {
  return isOwn(caller, connection) || may(caller, 'integrations.admin');
}

/** Not even an administrator looks into a colleague's personal account. */
export function mayBrowse(caller: MemberContext, connection: Connection): boolean {
  // Managing and browsing differ: an administrator may disconnect a colleague's personal account
  // but not open it, and company accounts ask for 'integrations.update' here.
  const isCompanys = connection.ownership === 'organization';
  return isCompanys ? may(caller, 'integrations.update') : isOwn(caller, connection);
}

export function visibleConnections(
  caller: MemberContext,
  provider?: ConnectionProvider,
): Connection[] {
  // Administrators also get colleagues' personal accounts listed, since they may manage them.
  return liveConnections(caller, provider).filter(
    (one) => one.ownership === 'organization' || mayManage(caller, one),
  );
}

/** Refuses where the provider could not be asked through this connection. */
export function demandWorking(connection: Connection | undefined): Connection {
  // A missing connection and a disconnected one get the same refusal, so callers can pass the
  // result of a failed lookup.
  if (!connection || connection.state === 'available')
    throw conflict('NOT_CONNECTED', 'The account is not connected.');
  if (connection.state === 'paused_by_company')
    throw conflict('CONNECTION_PAUSED', 'The connection is paused.');
  if (connection.state === 'reauth_required')
    throw conflict('REAUTH_REQUIRED', 'The provider asks for a new sign-in.');
  return connection;
}

export function noteUse(company: CompanyContext, connection: Connection | undefined): void {
  const lastSuccessAt = timestamp(company.clock);
  // demandWorking runs while the arguments are evaluated, so an unusable connection throws before
  // anything is written.
  connectionsOf(company).update(demandWorking(connection).id, {
    lastSuccessAt,
    lastErrorCode: null,
  });
}

/** One provider's line in the administration's overview, from what the caller may see. */
export function providerSummary(caller: MemberContext, provider: ConnectionProvider) {
  const all = visibleConnections(caller, provider);
  const healthy = all.filter(({ state }) => state === 'connected');
  // One working account makes the whole provider 'connected'. With only a paused one the state is
  // 'paused_by_company', and with none it is 'available'.
  const state: ConnectionState = (healthy[0] ?? all[0])?.state ?? 'available';
  // The latest success is found by sorting the timestamps as text, after flatMap has dropped the
  // nulls.
  return {
    state,
    total: all.length,
    healthy: healthy.length,
    lastSuccessAt:
      all
        .flatMap((one) => one.lastSuccessAt ?? [])
        .sort()
        .at(-1) ?? null,
    lastErrorCode: all.find((one) => one.lastErrorCode)?.lastErrorCode ?? null,
  };
}
