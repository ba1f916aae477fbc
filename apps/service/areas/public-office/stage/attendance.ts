/*
 * Decides which live event each session in a room belongs to and keeps that in memory. On every
 * settle, the wanted event is worked out per session, records that no longer match are dropped,
 * and the rest are admitted or refreshed, with a message sent to each session affected. The ids it
 * returns name the events that changed. Nothing in the class calls settle by itself, so a move, a
 * role change or a retell takes effect only at the next call.
 */
import type { OfficeEventRecord } from '#contracts/visitors/visitor-records.ts';
import {
  closeConversation,
  logConversation,
} from '#service/areas/public-office/conversation-log.ts';
import { visitOf } from '#service/areas/public-office/who-sees-whom.ts';
import { voiceIdentity } from '#service/areas/voice/hearing.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import type { LiveRoom } from '#service/live/live-room.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { keptInMemory } from '#service/store/memory.ts';
import { areasOf, type EventRole, isOpenTo, liveEventsIn, roleIn } from './event-rules.ts';

export interface Attendee {
  readonly session: LiveSession;
  readonly identity: string;
  readonly eventId: string;
  /** Of a visitor. */
  readonly conversationId: string | undefined;
  role: EventRole;
  /**
   * Changed from outside this class. It survives a change of role, but ends with the record, so
   * whoever leaves and returns starts with the hand down.
   */
  hand: 'down' | 'raised' | 'has-floor';
  isTold: boolean;
}

/**
 * The class is declared further down, so it can be constructed only inside this callback, not
 * while the module loads.
 */
export const attendanceOf = keptInMemory(() => new Attendance());

/** Who is in which live event: each person in one at most. */
class Attendance {
  readonly #attendees = new Map<LiveSession, Attendee>();
  /** The full event at whose door somebody stands, and has been told so. */
  readonly #turnedAway = new WeakMap<LiveSession, string>();

  at(eventId: string): Attendee[] {
    return [...this.#attendees.values()].filter((one) => one.eventId === eventId);
  }

  find(eventId: string, identity: string): Attendee | undefined {
    // Gives the earliest admitted match, as a Map keeps insertion order.
    return this.at(eventId).find((one) => one.identity === identity);
  }

  /** A new connection knows nothing yet. */
  retell(session: LiveSession): void {
    const attendee = this.#attendees.get(session);
    if (attendee) attendee.isTold = false;
  }

  /** Gives the events whose people or roles have changed. */
  settle(company: CompanyContext, room: LiveRoom): Set<string> {
    const changed = new Set<string>();
    const events = liveEventsIn(company, room).map((event) => ({
      event,
      areas: areasOf(company, event),
    }));
    const eventFor = (session: LiveSession) => {
      // Without live events the visit isn't looked up; every session then gets undefined and is
      // dismissed.
      const visit = events.length > 0 ? visitOf(company, session) : undefined;
      const open = events.filter(({ event, areas }) => isOpenTo(event, areas, session, visit));
      // The present event goes before the visit's own, so somebody standing where two events
      // overlap isn't moved back and forth.
      const preferredId = this.#attendees.get(session)?.eventId ?? visit?.eventId;
      // Who hosts a whole day is called away to the stage of the talk that begins meanwhile.
      const stage = open.findLast(
        ({ event }) => roleIn(event, session.state.actorId) !== 'audience',
      );
      // Say A began at 9 and B at 10. The host of A who presents B gets B; if only audience in B,
      // they stay with A. A plain listener keeps the preferred event, or else gets the earliest
      // begun.
      return (stage ?? open.find(({ event }) => event.id === preferredId) ?? open[0])?.event;
    };
    // Worked out before any record is deleted, because eventFor reads the present event from those
    // records.
    const wanted = new Map(room.sessions.map((session) => [session, eventFor(session)]));

    for (const attendee of this.#attendees.values()) {
      const { session, eventId } = attendee;
      // Somebody now in another room is left to that room's settle. A session gone from this
      // room's list has no wanted event and is dismissed.
      if (session.room !== room || wanted.get(session)?.id === eventId) continue;
      this.#dismiss(company, attendee);
      changed.add(eventId);
    }
    // Runs after the dismissals, so places just vacated count as free and a record still found
    // belongs to the wanted event.
    for (const [session, event] of wanted) {
      if (!event) this.#turnedAway.delete(session);
      else if (this.#offer(company, session, event)) changed.add(event.id);
    }
    return changed;
  }

  /** Whether that was news. */
  #offer(company: CompanyContext, session: LiveSession, event: OfficeEventRecord): boolean {
    const attendee = this.#attendees.get(session) ?? this.#admit(company, session, event);
    const role = roleIn(event, session.state.actorId);
    // False also for somebody turned away, who has no record.
    if (!attendee || (attendee.isTold && attendee.role === role)) return false;
    Object.assign(attendee, { role, isTold: true });
    session.send('event.available', { eventId: event.id, name: event.name, role });
    return true;
  }

  #admit(company: CompanyContext, session: LiveSession, event: OfficeEventRecord) {
    const { id: eventId, name } = event;
    const visit = visitOf(company, session);
    const visitors = this.at(eventId).filter((one) => one.session.state.actorType === 'guest');
    // Who came by the event's link was given a place at its door.
    const needsPlace = visit && visit.eventId !== eventId;
    // Only guests count towards the limit. With a capacity of 20, the walk-in who finds 19 guests
    // enters and the one who finds 20 doesn't; without a capacity nobody is refused. Each settle
    // tries again, but the notice isn't repeated for the same event.
    if (needsPlace && visitors.length >= (event.capacityConcurrent ?? Infinity)) {
      if (this.#turnedAway.get(session) !== eventId) session.send('event.full', { name });
      this.#turnedAway.set(session, eventId);
      return undefined;
    }
    const conversationId =
      visit &&
      logConversation(
        company,
        { id: visit.id, name: visit.displayName },
        { kind: 'event', id: eventId, name },
        { mode: 'event', status: 'active' },
      );
    const identity = voiceIdentity(session.participant);
    // The role is provisional: #offer sets the real one straight away, and isTold being false
    // makes it send the message.
    const fresh = { role: 'audience', hand: 'down', isTold: false } as const;
    const attendee: Attendee = { session, identity, eventId, conversationId, ...fresh };
    this.#attendees.set(session, attendee);
    return attendee;
  }

  #dismiss(company: CompanyContext, { session, eventId, conversationId }: Attendee): void {
    this.#attendees.delete(session);
    if (conversationId) closeConversation(company, conversationId, 'ended');
    session.send('event.left', { eventId });
  }
}
