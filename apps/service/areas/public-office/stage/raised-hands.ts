/*
 * Moves an attendee's hand between down, raised and has-floor by writing to the shared attendance
 * record. The stage is reviewed after the write, since speaking rights are derived from that
 * field.
 */
import { officeEventsOf } from '#service/areas/visitors/office-events.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import type { Attendee } from './attendance.ts';
import { roleIn } from './event-rules.ts';
import { reviewStage } from './stage-rooms.ts';

/** Lowering it gives the floor back. */
export function moveHand(company: CompanyContext, attendee: Attendee, raised: boolean): void {
  const { eventId, identity, session } = attendee;
  const event = officeEventsOf(company).get(eventId);
  // Only raising is refused; a hand can still be lowered when audience speech is off.
  if (raised && event.audienceSpeech === 'off') {
    throw conflict('AUDIENCE_SPEECH_OFF', 'The audience of this event only listens.');
  }
  // Without this, raising again would turn has-floor back into raised and silence the speaker.
  if (raised && attendee.hand === 'has-floor') return;
  attendee.hand = raised ? 'raised' : 'down';
  reviewStage(company, eventId);
  for (const other of session.room.sessions) {
    // Moderators are told if they are in the same room, even when not attending this event.
    if (roleIn(event, other.state.actorId) !== 'moderator') continue;
    other.send('event.hand', { eventId, identity, name: session.state.name, raised });
  }
}

export function giveFloor(company: CompanyContext, attendee: Attendee): void {
  if (attendee.hand === 'down') throw conflict('INVALID_TRANSITION', 'This hand is down.');
  attendee.hand = 'has-floor';
  reviewStage(company, attendee.eventId);
}
