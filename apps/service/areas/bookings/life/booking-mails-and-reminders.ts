/*
 * Tells the people around a booking what became of it, and plans the jobs that speak up later.
 * `announce` follows a saved change: it notifies those in charge, mails the visitor, informs a
 * former host, reports a conversion and then sets both jobs. The jobs are keyed by the booking's
 * id and are scheduled or cancelled from its present state, so an announcement also corrects what
 * an earlier one planned. `remindedOf` holds the start that was last reminded of and keeps
 * `planReminder` from planning the same reminder again.
 */
import { isOpenBooking } from '#rules/bookings/booking-rules.ts';
import { nameIn, startLinesIn } from '#rules/texts/bidi.ts';
import { formatPeriod } from '#rules/texts/formats.ts';
import { visitorLink } from '#service/areas/bookings/booking-links.ts';
import {
  bookingsOf,
  inChargeOf,
  pageSettingsOf,
  presentHost,
  type StoredBooking,
  zoneOf,
} from '#service/areas/bookings/booking-records.ts';
import { VISITOR_TEXTS } from '#service/areas/bookings/visitor-texts.ts';
import { publicNameOf } from '#service/areas/companies/brand.ts';
import { recordConversion } from '#service/areas/mail/conversions.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { companiesIn } from '#service/directory/companies.ts';
import { replyAddressFor } from '#service/directory/members.ts';
import { hasPassed, MINUTE_MS, timestamp } from '#service/frame/clock.ts';
import type { ActorContext, CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { logActivity } from '#service/records/activity.ts';

/** One that is `handed_over` keeps its time. */
type News = 'new' | 'confirmed' | 'cancelled' | 'rescheduled' | 'handed_over' | 'reminder';

export const bookingReminder = defineJob({
  name: 'bookings/remind',
  run(company, { id }: { id: string }) {
    // Read when the job runs, so the reminder speaks of the booking as it is then and not as it
    // was when planned.
    const booking = bookingsOf(company).get(id);
    tell(company, booking, 'reminder');
    // Stores the start itself instead of a flag. When a booking reminded for 10:00 moves to 15:00,
    // the two differ and `planReminder` wants a reminder again.
    bookingsOf(company).save({ ...booking, remindedOf: booking.startsAt });
    logActivity(company, 'booking.reminder_due', { id, name: booking.title });
  },
});

/** The host may still confirm; the visitor should not go on waiting. */
export const unansweredRequest = defineJob({
  name: 'bookings/unanswered',
  run(company, { id }: { id: string }) {
    mailVisitor(company, bookingsOf(company).get(id), 'unanswered');
  },
});

/** Tells host and visitor, and keeps what follows by itself in step with the booking. */
export function announce(
  actor: ActorContext,
  booking: StoredBooking,
  news: News,
  before = booking,
): void {
  const { id, startsAt, status } = booking;
  // `before` defaults to the booking itself, so a caller that leaves it out informs no former
  // host.
  const isNewToHost = before.hostUserId !== booking.hostUserId;
  // After a change of host the two sides hear different things: the visitor reads `rescheduled` or
  // `handed_over`, while the new host is notified of a `new` booking.
  tell(actor, booking, news, isNewToHost ? 'new' : news);
  if (isNewToHost) tellFormerHost(actor, before);
  reportToCampaigns(actor, booking);
  planReminder(actor, booking);
  // A request still pending at its start sets off the mail about the missing answer. Confirming or
  // cancelling comes through here too and takes the job back.
  if (status === 'pending') unansweredRequest.schedule(actor, { id }, { at: startsAt, key: id });
  else unansweredRequest.cancel(actor, id);
}

/** When the settings say another time. Who should have heard by now hears at once, and nobody twice. */
export function planRemindersAnew(actor: ActorContext): void {
  // Bookings that have already started are left out, since a reminder would come too late for
  // them.
  const ahead = bookingsOf(actor).where({ startsAt: { from: timestamp(actor.clock) } });
  for (const booking of ahead) planReminder(actor, booking, { isLateToo: true });
}

/**
 * Plans the reminder or takes it back, so it can be called again after any change. With 60 minutes
 * set, a 10:00 booking is due at 09:00. If it is made at 09:30, that time has passed and no
 * reminder is planned, because the visitor has just had the news; with `isLateToo` it is planned
 * all the same.
 */
function planReminder(
  actor: ActorContext,
  booking: StoredBooking,
  { isLateToo = false } = {},
): void {
  const { id, startsAt, remindedOf } = booking;
  const { reminderMinutes } = pageSettingsOf(actor);
  const at = new Date(Date.parse(startsAt) - reminderMinutes * MINUTE_MS).toISOString();
  // Also of a request that nobody has answered: its visitor hears that it still waits.
  const isWanted = isOpenBooking(booking) && reminderMinutes > 0 && remindedOf !== startsAt;
  const isDue = isWanted && (isLateToo || !hasPassed(actor.clock, at));
  if (isDue) bookingReminder.schedule(actor, { id }, { at, until: startsAt, key: id });
  else bookingReminder.cancel(actor, id);
}

/** A campaign may have led the visitor here. What the team enters itself does not count. */
function reportToCampaigns(company: CompanyContext, booking: StoredBooking): void {
  const { id, status, source, guest } = booking;
  // A request counts once it is confirmed. Later announcements of the same booking report it
  // again, but under the same id.
  if (status !== 'confirmed' || source === 'member' || !guest.email) return;
  const reported = { eventType: 'booking', verifiedSource: 'bookings' } as const;
  recordConversion(company, { id: `booking ${id}`, email: guest.email, ...reported });
}

/** They would wait for a visitor who sees somebody else. */
function tellFormerHost(actor: ActorContext, before: StoredBooking): void {
  // Uses the earlier record throughout: the former host knows the appointment by the time it had
  // with them.
  notify(actor, [before.hostUserId], {
    kind: 'meeting_booking_rescheduled',
    title: { says: 'withColleague', about: titleOf(before) },
    link: 'bookings',
    period: before,
    outsider: before.guest.name,
  });
}

/**
 * Gives "Consultation · Ann", or the title alone without a dangling dot when the guest has no
 * name.
 */
function titleOf({ title, guest }: StoredBooking): string {
  return [title, guest.name].filter(Boolean).join(' · ');
}

/**
 * `kind` chooses the notification for those in charge, `news` the visitor's mail. They differ when
 * the booking has a new host.
 */
function tell(actor: ActorContext, booking: StoredBooking, news: News, kind = news): void {
  notify(actor, inChargeOf(actor, booking), {
    kind: `meeting_booking_${kind}`,
    title: titleOf(booking),
    link: `bookings?booking=${booking.id}`,
    period: booking,
    outsider: kind === 'cancelled' || kind === 'rescheduled' ? booking.guest.name : undefined,
  });
  // As long as the booking waits, its state outweighs the news: a reminder or a move of an
  // unanswered request is mailed as `pending`. Otherwise `new` reads as `confirmed`.
  const isWaiting = booking.status === 'pending';
  mailVisitor(actor, booking, isWaiting ? 'pending' : news === 'new' ? 'confirmed' : news);
}

/** An appointment of the team's own may have none. */
function placeOf({ locale, locationKind, locationText }: StoredBooking): string {
  // A custom place has no word for its kind, so its text stands alone. With neither, the result is
  // empty and `mailVisitor` drops the line.
  const kind = locationKind === 'custom' ? '' : VISITOR_TEXTS.text(locale, locationKind);
  return [kind, locationText && nameIn(locale, locationText)].filter(Boolean).join(': ');
}

function mailVisitor(
  company: CompanyContext,
  booking: StoredBooking,
  news: Exclude<News, 'new'> | 'pending' | 'unanswered',
): void {
  const { guest, locale, title, cancelReason: reason } = booking;
  // An appointment entered after it took place needs no confirmation. Other news is mailed even
  // after the end.
  const isOver = news === 'confirmed' && hasPassed(company.clock, booking.endsAt);
  if (!guest.email || isOver) return;
  const own = companiesIn(company).get(company.organizationId);
  const host = presentHost(company, booking);
  // When no host can be shown, the company's name stands alone.
  const names = [...(host ? [host] : []), publicNameOf(own)];
  const lines = [
    formatPeriod(booking, locale, zoneOf(company, booking)),
    startLinesIn(locale, names.map((name) => nameIn(locale, name)).join(' · ')),
    placeOf(booking),
    reason && `${VISITOR_TEXTS.text(locale, 'reason')}: ${nameIn(locale, reason)}`,
  ];
  // The subject is looked up as `news_` plus the news, so a new kind of news needs its own entry
  // in `VISITOR_TEXTS`.
  sendOut(company, {
    channel: 'mail',
    to: guest.email,
    subject: `${VISITOR_TEXTS.text(locale, `news_${news}`)}: ${nameIn(locale, title)}`,
    text: lines.filter(Boolean).join('\n'),
    link: visitorLink(company, booking.id),
    replyTo: replyAddressFor(company, booking.hostUserId, 'bookings.admin'),
  });
}
