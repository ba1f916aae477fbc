/*
 * Works out the inbox, queue, SLA, priority and tags of a new conversation. The arrival is turned
 * into facts, the rules run over these, and what they leave open is filled from the team, inbox,
 * widget and channel, and last from the default records. Archived records are dropped on the way,
 * so a stale id leads to the next choice. Results are returned and not saved here, which lets the
 * same routing run on facts that an admin typed in.
 */
import type { RoutingTestInput, RoutingTestResult } from '#contracts/support/routing.ts';
import { USUAL_TICKET_PRIORITY } from '#contracts/support/tickets.ts';
import { isOpenAt } from '#service/areas/support/business-hours.ts';
import { type StoredIdentity, visitsOf } from '#service/areas/support/desk-records.ts';
import { languageOf } from '#service/areas/support/knowledge/keywords.ts';
import {
  businessHoursOf,
  channelsOf,
  findWidgetOf,
  IN_USE,
  inboxesOf,
  queuesOf,
  routingRulesOf,
  type StoredChannel,
  type StoredQueue,
  slasOf,
  THE_DEFAULT,
  widgetsOf,
} from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { applyRules } from './rule-matching.ts';

interface Arrival {
  channel: StoredChannel;
  identity: StoredIdentity;
  text: string;
  subject?: string;
}

interface Findable<Item> {
  find(id: string): Item | undefined;
}

type Origin = Pick<RoutingTestInput, 'channelId' | 'widgetId'>;

export function listRules(company: CompanyContext) {
  // The order matters: a rule that stops processing keeps those after it from counting.
  return routingRulesOf(company).where(IN_USE, { orderBy: 'position' });
}

/** Where a new conversation lands: by the rules, else by its widget or channel, else by default. */
export function placeConversation(company: CompanyContext, arrival: Arrival) {
  const { fallback, matched, tags, ...ruled } = route(company, factsOf(company, arrival));
  const queueId = ruled.queueId ?? fallback.queueId;
  // The queue is settled before the SLA, because its default SLA applies when no rule names one.
  // After that comes the default SLA record, then null.
  const queue = inUse(queuesOf(company), queueId);
  const slaId = ruled.slaId ?? orDefault(slasOf(company), queue?.defaultSlaId)?.id ?? null;
  return {
    inboxId: ruled.inboxId ?? fallback.inboxId,
    isRouted: matched.length > 0,
    ticket: { queueId, slaId, tags, priority: ruled.priority ?? USUAL_TICKET_PRIORITY },
  };
}

/** What a rule names and has been archived since counts as not set. */
export function route(company: CompanyContext, input: RoutingTestInput): RoutingTestResult {
  const isOpen = (id: string) => areHoursOpen(company, id);
  const ruled = applyRules(listRules(company), { ...input, isOpen });
  const inboxId = inUse(inboxesOf(company), ruled.inboxId)?.id;
  const queue = inUse(queuesOf(company), ruled.queueId);
  // The spread has to come first: the checked ids below overwrite those of the rules, including
  // with undefined when a record is archived.
  return {
    ...ruled,
    inboxId,
    queueId: queue?.id,
    slaId: inUse(slasOf(company), ruled.slaId)?.id,
    fallback: fallbackFor(company, input, { inboxId, teamId: ruled.teamId, queue }),
  };
}

/** A rule that names a team or an inbox, and no queue, means that one's queue; and the reverse. */
export function fallbackFor(
  company: CompanyContext,
  { channelId, widgetId }: Origin,
  ruled: { inboxId?: string; teamId?: string; queue?: StoredQueue } = {},
): RoutingTestResult['fallback'] {
  const widget = inUse(widgetsOf(company), widgetId)?.settings;
  const channel = channelId ? channelsOf(company).find(channelId) : undefined;
  // The widget's inbox goes before the channel's, and an archived one is passed over.
  const inbox = orDefault(inboxesOf(company), widget?.inboxId, channel?.inboxId);
  const { teamId } = ruled;
  const ofTeam = teamId
    ? queuesOf(company).where({ ...IN_USE, teamId }, { orderBy: 'routingPriority' })
    : [];
  // The first usable one wins: the team's queue with the lowest routingPriority, the ruled inbox's
  // queue, the widget's, the usual inbox's, then the default queue. A team without queues simply
  // falls through to the next.
  const queue = orDefault(
    queuesOf(company),
    ofTeam[0]?.id,
    inUse(inboxesOf(company), ruled.inboxId)?.defaultQueueId,
    widget?.queueId,
    inbox?.defaultQueueId,
  );
  // A queue named by a rule brings its own inbox along. In placeConversation an inbox named by a
  // rule still goes before this one.
  const inboxOfQueue = inUse(inboxesOf(company), ruled.queue?.inboxId);
  return { inboxId: (inboxOfQueue ?? inbox)?.id ?? null, queueId: queue?.id ?? null };
}

/**
 * Undefined means that the hours are unknown or archived, which differs from false for closed: a
 * rule on closed hours must not match then.
 */
export function areHoursOpen(company: CompanyContext, id: string): boolean | undefined {
  const hours = inUse(businessHoursOf(company), id);
  return hours && isOpenAt(company.clock.now(), hours);
}

function factsOf(company: CompanyContext, arrival: Arrival): RoutingTestInput {
  const { channel, identity, subject = '' } = arrival;
  const widget = findWidgetOf(company, channel.id);
  const inbox = orDefault(inboxesOf(company), widget?.settings.inboxId, channel.inboxId);
  const text = `${subject}\n${arrival.text}`;
  // The brand is chosen with || and not ??, so a blank name also gives way to the next source.
  return {
    channel: channel.channelType,
    channelId: channel.id,
    widgetId: widget?.id,
    domain: domainOf(company, arrival),
    language: languageOf(text),
    brand: widget?.settings.brandName || channel.brand || inbox?.brand,
    knownCustomer: identity.customerId !== null,
    text,
  };
}

/** Of a mail its sender's; of a chat the website on which it began. */
function domainOf(company: CompanyContext, { channel, identity }: Arrival): string | undefined {
  // Takes what follows the last @; a sender without an address has no domain.
  if (channel.channelType === 'email') return identity.email?.split('@').at(-1);
  if (channel.channelType !== 'web') return undefined;
  const visits = visitsOf(company).where({ identityId: identity.id }, { orderBy: 'startedAt' });
  const url = visits.at(-1)?.pages.at(-1)?.url ?? '';
  return URL.canParse(url) ? new URL(url).hostname : channel.displayIdentifier;
}

/**
 * A missing id, an unknown id and an archived record all give undefined, so callers can chain them
 * with ??.
 */
function inUse<Item extends { archived: boolean }>(records: Findable<Item>, id?: string | null) {
  const record = id ? records.find(id) : undefined;
  return record?.archived ? undefined : record;
}

/** The first of the named records that is in use, else the default one. */
function orDefault<Item extends { archived: boolean }>(
  records: Findable<Item> & { where(fields: typeof THE_DEFAULT): Item[] },
  ...ids: (string | null | undefined)[]
): Item | undefined {
  // The order of the ids is their precedence. The result is still undefined if there is no default
  // record.
  return ids.map((id) => inUse(records, id)).find(Boolean) ?? records.where(THE_DEFAULT)[0];
}
