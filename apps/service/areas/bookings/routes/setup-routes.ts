/*
 * Serves the setup behind bookings: page settings, booking types, and the hours and exceptions of
 * each member. Changes to types and settings take an administrator and pass through revise
 * together with the version the caller sent. Input for a type first goes through checked, which
 * guards link names and hosts. Calls about availability settle whose it is through whose, so
 * members manage their own and administrators anyone's.
 */
import { randomUUID } from 'node:crypto';
import { BOOKING_CALLS } from '#contracts/bookings/booking-calls.ts';
import type { BookingType } from '#contracts/bookings/booking-forms.ts';
import {
  activeTypes,
  canHost,
  getType,
  overridesOf,
  ownHoursOf,
  pageSettingsOf,
  type StoredType,
  savePageSettings,
  typesOf,
} from '#service/areas/bookings/booking-records.ts';
import { overviewFor } from '#service/areas/bookings/booking-views.ts';
import { availabilityOf, freeSlots } from '#service/areas/bookings/free-slots.ts';
import { planRemindersAnew } from '#service/areas/bookings/life/booking-mails-and-reminders.ts';
import { FURTHEST_EAST_MS, FURTHEST_WEST_MS } from '#service/areas/bookings/starts-and-buffers.ts';
import { findMember } from '#service/directory/members.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { DAY_MS } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { conflict, notFound } from '#service/frame/refusals.ts';
import { demand, requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen, revise } from '#service/frame/versions.ts';

const DONE = { ok: true } as const;

export function serveTypes({ company }: AreaHost): void {
  const serve = serving(company, BOOKING_CALLS);
  const manages = requires('bookings.admin');

  serve('GET bookings/overview', requires('bookings.read'), (c) => overviewFor(c.var));

  serve('PUT bookings/settings', manages, (c, { input: { version = 0, ...settings } }) => {
    // Read before saving; afterwards the comparison below would set the new value against itself.
    const { reminderMinutes } = pageSettingsOf(c.var);
    savePageSettings(c.var, revise(pageSettingsOf(c.var), version, settings));
    // Runs after the save, so planning can read the new settings, and only when the lead time has
    // changed.
    if (settings.reminderMinutes !== reminderMinutes) planRemindersAnew(c.var);
    return DONE;
  });

  serve('POST bookings/types', manages, (c, { input }) => {
    // The fixed fields come after the checked input, so nothing sent can set the id, the first
    // version or the archive mark.
    const { id } = typesOf(c.var).save({
      ...checked(c.var, input),
      id: randomUUID(),
      version: 1,
      isArchived: false,
    });
    return { id };
  });

  serve('PUT bookings/types/:id', manages, (c, { id, input }) => {
    const type = getType(c.var, id);
    // Passing the stored type lets it keep its own link name and the hosts it already has.
    const revised = revise(type, input.version ?? 0, checked(c.var, input, type));
    // Old link names are kept so that findOffer can still resolve links already handed out. The
    // current name is never among them: with "intro" as a former name, renaming "call" back to
    // "intro" gives [intro, call] and leaves [call].
    const formerSlugs = [...(type.formerSlugs ?? []), type.slug].filter(
      (slug) => slug !== revised.slug,
    );
    typesOf(c.var).save({ ...revised, formerSlugs: [...new Set(formerSlugs)] });
    return DONE;
  });

  serve('POST bookings/types/:id/archive', manages, (c, { id }) => {
    // The record stays in the store and is only marked, so it can still be found by its id.
    typesOf(c.var).update(id, { isArchived: true });
    return DONE;
  });

  serve('GET bookings/types/:id/slots', requires('bookings.read'), (c, { id, input }) => {
    // Widened like the booking lists, so the requested days are covered in whatever zone the
    // caller lives.
    const from = Date.parse(input.from) - FURTHEST_EAST_MS;
    const to = Date.parse(input.to) + DAY_MS + FURTHEST_WEST_MS;
    const hostIds = input.hostUserId ? [input.hostUserId] : undefined;
    const wish = { hostIds, movingId: input.movingId, isOwnTeam: true };
    return { slots: freeSlots(c.var, getType(c.var, id), [from, to], wish) };
  });
}

export function serveAvailability({ company }: AreaHost): void {
  const serve = serving(company, BOOKING_CALLS);
  const updates = requires('bookings.update');

  serve('GET bookings/availability', requires('bookings.read'), (c, { input }) =>
    availabilityOf(c.var, whose(c.var, input.userId)),
  );

  serve('PUT bookings/availability', updates, (c, { input, seen }) => {
    const id = whose(c.var, c.req.query('userId'));
    refuseUnseen(availabilityOf(c.var, id), seen);
    // The id is written last and is the member's own, so each member has one record of hours and
    // saving replaces it.
    ownHoursOf(c.var).save({ ...input, id });
    return DONE;
  });

  serve('POST bookings/availability/reset', updates, (c) => {
    // Removes the member's record instead of storing empty hours, which would be a statement of
    // their own.
    ownHoursOf(c.var).remove(whose(c.var, c.req.query('userId')));
    return DONE;
  });

  // A second exception for a day takes the place of the first.
  serve('POST bookings/availability/overrides', updates, (c, { input }) => {
    const userId = whose(c.var, c.req.query('userId'));
    const [former] = overridesOf(c.var).where({ userId, day: input.day });
    // Reusing the former id makes save overwrite that exception. Without it, two exceptions for
    // the same member and day would stand side by side.
    overridesOf(c.var).save({ ...input, userId, id: former?.id ?? randomUUID() });
    return DONE;
  });

  serve('POST bookings/availability/overrides/:id/remove', updates, (c, { id }) => {
    // Called for its checks alone: the exception's owner must be the caller, or the caller an
    // administrator. For an unknown id the owner is undefined, so the check falls back to the
    // caller.
    whose(c.var, overridesOf(c.var).find(id)?.userId);
    overridesOf(c.var).remove(id);
    return DONE;
  });
}

/**
 * An undefined userId means the caller, which is why a missing query value can be passed straight
 * in. The right comes before the lookup, so members without it cannot learn which ids exist.
 */
function whose(caller: MemberContext, userId = caller.account.id): string {
  if (userId !== caller.account.id) demand(caller, 'bookings.admin');
  if (!findMember(caller, userId)) throw notFound();
  return userId;
}

/** A host who has left may stay listed; they are offered to nobody. */
function checked(caller: MemberContext, { version: _, ...type }: BookingType, before?: StoredType) {
  // Link names must be unique among the active types only. For a new type there is no earlier id
  // to leave out, so any match is a conflict.
  if (activeTypes(caller).some(({ id, slug }) => slug === type.slug && id !== before?.id)) {
    throw conflict('ALREADY_EXISTS', 'Another booking type has this link name.');
  }
  const hostUserIds = [...new Set(type.hostUserIds)];
  // Only newly added hosts are checked. If b has left and [a, b] becomes [a, b, c], just c must be
  // able to host; otherwise no edit could be saved until b was taken off.
  if (hostUserIds.some((id) => !before?.hostUserIds.includes(id) && !canHost(caller, id))) {
    throw conflict('HOST_UNAVAILABLE', 'A host must be a member who may see bookings.');
  }
  return { ...type, hostUserIds };
}
