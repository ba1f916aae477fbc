/*
 * Builds the overview of one customer from what the areas report. customer360For asks each area,
 * merges the figures and joins the lists and timelines. contactsAndDealsOf supplies facts of that
 * kind for contacts and deals, and leaves out what the caller may not read.
 */
import type {
  Customer360,
  CustomerFacts,
  CustomerSummary,
} from '#contracts/customers/customers.ts';
import { EVENT_WORDS, eventKeyOf } from '#rules/customers/event-words.ts';
import { sumByCurrency } from '#rules/finance/money.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { timelineOf } from '#service/records/activity.ts';
import { newestFirst } from '#service/records/listing.ts';
import { contactsFor } from './contacts.ts';
import { deals } from './deals.ts';

const MOST_EVENTS = 50;

/**
 * The base that reported figures are laid over. Null means that no area gave the figure, which
 * differs from a total of zero.
 */
const NOTHING_SHOWN: CustomerSummary = {
  openPipeline: null,
  wonTotal: null,
  outstanding: null,
  overdueInvoices: 0,
  activeProjects: null,
  openConversations: null,
};

/** What all areas know of a customer, as far as the caller may read it. */
export function customer360For(caller: MemberContext, customerId: string): Customer360 {
  // An area without aboutCustomer, or with nothing to tell, counts as an empty object, so the
  // merging below needs no special case.
  const facts = caller.areas.map((area) => area.aboutCustomer?.(caller, customerId) ?? {});
  const events = facts
    .flatMap(({ timeline = [] }) => timeline.toReversed())
    // The log holds many small steps too, for which the page has no words.
    .filter(({ event_type }) => eventKeyOf(event_type) in EVENT_WORDS);
  // Areas without a summary change nothing, and where two give the same figure the later area
  // wins. Merging into a new object leaves NOTHING_SHOWN as it is. The cut to fifty comes after
  // filtering and sorting, so small steps do not use up places.
  return {
    summary: Object.assign({}, NOTHING_SHOWN, ...facts.map(({ summary }) => summary)),
    support: facts.flatMap(({ support = [] }) => support),
    agreements: facts.flatMap(({ agreements = [] }) => agreements),
    timeline: newestFirst(events, (event) => event.timestamp).slice(0, MOST_EVENTS),
  };
}

export function contactsAndDealsOf(caller: MemberContext, customerId: string): CustomerFacts {
  const seesSales = may(caller, 'sales.read');
  // Without sales.read the list is empty, which also keeps the deals' ids out of the timeline
  // below. The summary then stays empty, so the figures remain null instead of showing a false
  // zero.
  const own = seesSales ? deals.all(caller).filter((deal) => deal.customer_id === customerId) : [];
  const total = (status: string) => sumByCurrency(own.filter((deal) => deal.status === status));
  // A caller who may not see contacts gets none from contactsFor, so their events are not asked
  // for either.
  const ids = [...contactsFor(caller, customerId), ...own].map(({ id }) => id);
  return {
    summary: seesSales ? { openPipeline: total('open'), wonTotal: total('won') } : {},
    timeline: timelineOf(caller, customerId, ...ids),
  };
}
