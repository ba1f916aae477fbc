import type { Permission } from '#contracts/accounts/session.ts';
import type { ByteStore } from '#service/bytes/byte-store.ts';
import type { Account } from '#service/directory/accounts.ts';
import type { Company } from '#service/directory/companies.ts';
import type { Member } from '#service/directory/members.ts';
import type { DataKey } from '#service/store/data-key.ts';
import type { Store } from '#service/store/store.ts';
import type { Area } from './area.ts';
import type { Clock } from './clock.ts';
import type { ServiceEvents } from './events.ts';
import type { Border } from './route.ts';
import type { Session } from './sessions.ts';

// Functions ask for the narrowest of these that they need. In a handler, `c.var` is one.

export interface ServiceContext {
  store: Store;
  bytes: ByteStore;
  dataKey: DataKey;
  clock: Clock;
  events: ServiceEvents;
  areas: readonly Area[];
  /** Where people reach this service; links are built on it, never on a request's Host. */
  origin: string;
  /** Where the pages are that must not share the application's origin. New at each start. */
  secondOrigin: string;
}

/** For what outlives a request, whose own context knows of one person and one company. */
export function serviceContextOf(context: ServiceContext): ServiceContext {
  const { store, bytes, dataKey, clock, events, areas, origin, secondOrigin } = context;
  return { store, bytes, dataKey, clock, events, areas, origin, secondOrigin };
}

export interface CompanyContext extends ServiceContext {
  organizationId: string;
}

/** For changes that are put down to somebody; without an account, to the system. */
export interface ActorContext extends CompanyContext {
  account?: Pick<Account, 'id' | 'name'>;
}

export interface AccountContext extends ServiceContext {
  session: Session;
  account: Account;
  /** Only in tests. */
  border?: Border | undefined;
}

export interface MemberContext extends AccountContext, CompanyContext {
  company: Company;
  member: Member;
  permissions: ReadonlySet<Permission>;
}
