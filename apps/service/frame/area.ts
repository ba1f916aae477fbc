import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import type { Hono } from 'hono';
import type { CustomerFacts } from '#contracts/customers/customers.ts';
import type { RelyingRecord } from '#contracts/error-envelope.ts';
import type { HeldThings } from '#contracts/people/members.ts';
import type { CalendarEvents } from '#contracts/work/work.ts';
import type { Member } from '#service/directory/members.ts';
import type { JobRules } from '#service/jobs/job.ts';
import type { ApprovalSource } from '#service/records/approval-source.ts';
import type { AssistantHelp } from '#service/records/assistant-help.ts';
import type { RecordKind } from '#service/records/record-kind.ts';
import type { RecordToGo } from '#service/records/relying-records.ts';
import type { CompanyContext, MemberContext, ServiceContext } from './context.ts';
import type { ZonedHours } from './own-zones.ts';
import type { Border, PublicEnv, ServiceEnv } from './route.ts';

/** One subject of the service. It takes part by standing in the list of `areas/areas.ts`. */
export interface Area {
  /** The store remembers by this name whose set-up and sample it has. */
  name: string;
  /** Starts at 1. Raise it when set-up, sample or the form of stored records has changed. */
  edition?: number;
  /** The oldest edition whose records it can go on with, after `upgrade`. Otherwise only its own. */
  readsFrom?: number;
  upgrade?(company: CompanyContext): void;
  /** Adds the area's routes and makes what it keeps in memory. Once for each running service. */
  mount?(host: AreaHost): void;
  /** Its records that the generic records plane lists and the search finds. */
  recordKinds?: readonly RecordKind[];
  /**
   * By word ("meeting"): gives the name of one of its things that hang on records but are no kind of
   * record, and only to a caller who may read it. Others ask by `namedFor`.
   */
  names?: Record<string, (caller: MemberContext, id: string) => string | undefined>;
  /** What it wants decided in the approvals inbox. */
  approvals?: readonly ApprovalSource[];
  /** What the assistant can answer from its records, and do to them. */
  assistant?: AssistantHelp;
  /** Its work for later, each made by `defineJob`. */
  jobs?: readonly JobRules[];
  /** What of it the caller may see in the calendar between two days, both included. */
  calendarEvents?(
    caller: MemberContext,
    range: { from: string; to: string },
  ): Partial<CalendarEvents>;
  /** What of it the caller may see in a customer's panel. */
  aboutCustomer?(caller: MemberContext, customerId: string): CustomerFacts;
  /** What of it would break if that record went. `demandUnused` asks all areas. */
  reliesOn?(company: CompanyContext, record: RecordToGo): RelyingRecord[];
  /**
   * Somebody was just removed, and the transaction is still open: what they held goes to others,
   * who are told, and what let them in ends.
   */
  memberLeft?(company: CompanyContext, member: Member): void;
  /** What of it `memberLeft` would pass on, for the question before the removal. */
  heldBy?(company: CompanyContext, member: Member): HeldThings;
  /** What of it has a time zone of its own, such as opening hours. */
  hoursWithZones?(company: CompanyContext): ZonedHours[];
  /** Hears of each entry of the activity log, inside the transaction that makes it. */
  onActivity?(
    company: CompanyContext,
    eventType: string,
    record: { id: string; name: string },
  ): void;
  /** Once for every company, older ones too. For the sample company just before `addSample`. */
  setUpCompany?(company: CompanyContext): void;
  /** Once for each data file, so an area that is added later fills an older file too. */
  addSample?(company: CompanyContext): void;
  /** At every start, after that: for what of the sample lives in memory only. */
  atSampleStart?(company: CompanyContext): void;
}

export type UpgradeHandler = (
  request: IncomingMessage,
  socket: Duplex,
  head: Buffer,
  border?: Border,
) => void;

export interface AreaHost extends ServiceContext {
  /** `/api/v1/organizations/<id>`: only for members of that company. */
  company: Hono<ServiceEnv>;
  /** `/api/v1/live/organizations/<id>`: only for members of that company. */
  liveCompany: Hono<ServiceEnv>;
  /** `/api/v1`: each route says `signedIn` or `forAnybody`. */
  api: Hono<PublicEnv>;
  /** `/local`: pages that stand in for the world outside, such as the outbox. */
  local: Hono<PublicEnv>;
  /** All of `secondOrigin`, which gets no cookie: pages that frame ours or are framed by them. */
  secondSite: Hono<PublicEnv>;
  /** Takes the WebSocket upgrades of one whole path. */
  onUpgrade(path: string, handler: UpgradeHandler): void;
  /** Runs when the service stops, while the store is still open. */
  onDispose(cleanUp: () => void): void;
}
