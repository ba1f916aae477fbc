/*
 * Opens deals, closes them as won or lost, and lays them out as a board. openDeal puts a new deal
 * in the first stage, and closeDeal takes the stage away, so an open deal has a stage and a closed
 * one has none. boardFor relies on this to show a deal either under its stage or among the closed
 * ones. The routes pass an id through stillOpen before they change or close a deal, because
 * closeDeal does not look at the status itself.
 */
import type { DealClosing } from '#contracts/customers/customer-calls.ts';
import type { Deal, DealRecord, DealsBoardView } from '#contracts/customers/customers.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { heirOf, tellHeirs } from '#service/areas/hr/heirs.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import type { Member } from '#service/directory/members.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext, MemberContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { newestFirst } from '#service/records/listing.ts';
import { namedFor, openRecord } from '#service/records/readable-records.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';
import { ownerNameOf } from './record-owner.ts';
import { STAGES } from './stage-list.ts';

export const deals = defineRecordKind<DealRecord>({
  collection: 'deals',
  noun: 'deal',
  toRead: 'sales.read',
  links: ({ customer_id }) => [{ collection: 'customers', id: customer_id }],
});

type Essentials = 'name' | 'customer_id' | 'amount' | 'currency';

/** It starts in the first stage, and belongs to whoever opens it. */
export function openDeal(
  actor: ActorContext,
  fields: Pick<DealRecord, Essentials> & Partial<DealRecord>,
): DealRecord {
  // The given fields come last and win over these defaults. The sample deals use this to set their
  // own id, stage and probability.
  return deals.create(actor, {
    status: 'open',
    stage_id: STAGES[0].id,
    owner_user_id: actor.account?.id ?? null,
    expected_close_on: null,
    probability: null,
    contact_person_id: null,
    closed_at: null,
    lost_reason: null,
    ...fields,
  });
}

/** They keep their owner, whose name says who knew the customer, until somebody takes them over. */
export function passOnDeals(company: CompanyContext, leaver: Member): void {
  // The heir is looked for with the same permissions that tellHeirs is given, so both steps speak
  // of the same right to read and update deals.
  const heldWith = ['sales.read', 'sales.update'] as const;
  const heirId = heirOf(company, leaver, ...heldWith);
  const left = deals
    .all(company)
    .filter((deal) => deal.status === 'open' && deal.owner_user_id === leaver.accountId)
    .map(({ id, name }) => ({ name, link: `customers?deal=${id}` }));
  // Without an heir nobody is told, and the deals stay with the leaver either way.
  if (heirId) tellHeirs(company, leaver, [heirId], left, 'customers?tab=pipeline', { heldWith });
}

/** What was won or lost stays as it is. */
export function stillOpen(caller: MemberContext, id: string): DealRecord {
  const deal = openRecord(caller, deals, id);
  if (deal.status !== 'open') throw conflict('DEAL_CLOSED', 'The deal is closed.');
  return deal;
}

export function closeDeal(
  actor: ActorContext,
  id: string,
  { version, outcome, reason = null }: DealClosing,
): DealRecord {
  if (outcome === 'lost' && !reason) throw conflict('REASON_REQUIRED', 'Say why it was lost.');
  // The outcome serves as both the verb and the new status. A reason sent along with a won deal is
  // dropped, so lost_reason is filled for lost deals alone.
  return deals.change(actor, { id, version }, outcome, {
    status: outcome,
    stage_id: null,
    closed_at: timestamp(actor.clock),
    lost_reason: outcome === 'lost' ? reason : null,
  });
}

export function boardFor(caller: MemberContext): DealsBoardView {
  const { today, timezone } = companyCalendar(caller);
  const all = deals.all(caller);
  const shown = (records: DealRecord[]) => records.map((deal) => dealFor(caller, deal));
  // Compares text: the day 2030-03-01 sorts after the month 2030-03 because it is longer, while
  // 2030-02-28 sorts before it. So the first day of the month counts too. The day is taken in the
  // company's time zone, since near midnight UTC may still be in another month.
  const closedThisMonth = newestFirst(
    all.filter(({ closed_at }) => closed_at && dayInZone(closed_at, timezone) > today.slice(0, 7)),
    ({ closed_at }) => closed_at ?? '',
  );
  return {
    stages: STAGES.map((stage) => ({
      ...stage,
      deals: shown(all.filter(({ stage_id }) => stage_id === stage.id)),
    })),
    won: shown(closedThisMonth.filter(({ status }) => status === 'won')),
    lost: shown(closedThisMonth.filter(({ status }) => status === 'lost')),
  };
}

function dealFor(caller: MemberContext, deal: DealRecord): Deal {
  // A customer for whom namedFor gives nothing leaves the name null, and the deal stays on the
  // board.
  const customer_name = namedFor(caller, 'customers', deal.customer_id)?.name ?? null;
  return { ...deal, customer_name, owner_name: ownerNameOf(caller, deal) };
}
