/*
 * Picks the agreements a member may see, sorts them into views, searches them and counts them for
 * an overview. The path starts at visibleEnvelopes, which drops what maySee refuses; isInView then
 * judges one envelope for one caller. overviewFor reads the list once and tests that same list for
 * its counts and rows. Nothing here writes.
 */
import type { AgreementView, SignAreaOverview } from '#contracts/sign/sign.ts';
import { dayInZone } from '#contracts/time-zones.ts';
import { mayCreate, maySee } from '#service/areas/sign/envelope/access.ts';
import { summaryFor } from '#service/areas/sign/envelope/views.ts';
import {
  activeRecipients,
  envelopesOf,
  isOpen,
  type StoredEnvelope,
} from '#service/areas/sign/envelopes.ts';
import { companyCalendar } from '#service/directory/company-day.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { matchesQuery } from '#service/records/listing.ts';

const SOON_MS = 7 * DAY_MS;
const OVERVIEW_ROWS = 6;

/** The last changed first, archived ones included. */
export function visibleEnvelopes(caller: MemberContext): StoredEnvelope[] {
  return envelopesOf(caller)
    .where({}, { orderBy: 'updatedAt', descending: true })
    .filter((envelope) => maySee(caller, envelope));
}

/**
 * The answer depends on the caller as well as on the envelope: the same open envelope is
 * waiting_for_me for one member and waiting_for_others for another.
 */
export function isInView(
  caller: MemberContext,
  envelope: StoredEnvelope,
  view: AgreementView,
): boolean {
  if (view === 'archived') return envelope.archivedAt !== null;
  // A draft that was put away and then sent after all must not hide from those it waits for.
  if (envelope.archivedAt !== null && !isOpen(envelope)) return false;
  // The caller is recognised by account id, not by email address.
  const isMyTurn = activeRecipients(envelope).some(({ userId }) => userId === caller.account.id);
  if (view === 'waiting_for_me') return isMyTurn;
  if (view === 'waiting_for_others') return isOpen(envelope) && !isMyTurn;
  // The remaining views are named after a status, except that 'drafts' stands for the status
  // 'draft'.
  return view === 'all' || envelope.status === (view === 'drafts' ? 'draft' : view);
}

export function matchesSearch(envelope: StoredEnvelope, query: string): boolean {
  const { title, reference, senderName, recipients } = envelope;
  const people = recipients.flatMap(({ name, email }) => [name, email]);
  return !query || matchesQuery([title, reference, senderName, ...people], query);
}

export function overviewFor(caller: MemberContext): SignAreaOverview {
  const visible = visibleEnvelopes(caller);
  const inView = (view: AgreementView) => visible.filter((one) => isInView(caller, one, view));
  // Filtering keeps the order of visibleEnvelopes, so the rows cut off here are the ones changed
  // longest ago.
  const rowsOf = (envelopes: StoredEnvelope[]) =>
    envelopes.slice(0, OVERVIEW_ROWS).map((one) => summaryFor(caller, one));
  const { today, timezone } = companyCalendar(caller);
  // The first seven characters are year and month: '2031-04-09' gives '2031-04'. completedAt is
  // turned into a day of the company's zone before the comparison, so the month changes at the
  // company's own midnight.
  const thisMonth = today.slice(0, 7);
  // There is no lower bound: an envelope still open past its expiry counts as expiring soon too.
  const soon = timestamp(caller.clock, SOON_MS);
  const mine = inView('waiting_for_me');
  return {
    waitingForMe: mine.length,
    waitingForOthers: inView('waiting_for_others').length,
    completedThisMonth: visible.filter(
      ({ completedAt }) => completedAt && dayInZone(completedAt, timezone).startsWith(thisMonth),
    ).length,
    expiringSoon: visible.filter((one) => isOpen(one) && one.expiresAt && one.expiresAt <= soon)
      .length,
    actionItems: rowsOf(mine),
    recent: rowsOf(inView('all')),
    canCreate: mayCreate(caller),
  };
}
