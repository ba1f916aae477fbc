/*
 * Works out from an event's times where it stands, and from that whether a guest has to register
 * before coming in. The current time can be passed in, so that several answers can rest on one
 * moment.
 */
import { DOORS_OPEN_BEFORE_MS } from '#contracts/visitors/visit-times.ts';
import type { EntranceEvent, GuestEntrance } from '#contracts/visitors/visits.ts';

type Doors = Pick<GuestEntrance, 'event'> & Partial<Pick<GuestEntrance, 'viaRegistration'>>;

export type EventPhase = 'none' | 'before' | 'open' | 'ended';

export function doorsOpenAt({ startsAt }: EntranceEvent): number {
  return Date.parse(startsAt) - DOORS_OPEN_BEFORE_MS;
}

/**
 * The doors are open from the opening moment itself up to, but not including, the end. An entrance
 * without an event has no phase.
 */
export function eventPhase(entrance: Doors | undefined, now = Date.now()): EventPhase {
  const event = entrance?.event;
  if (!event) return 'none';
  if (now >= Date.parse(event.endsAt)) return 'ended';
  return now < doorsOpenAt(event) ? 'before' : 'open';
}

/**
 * Holds only for a public event, before its doors open, and for a guest who did not come through
 * registration.
 */
export function mustRegisterFirst(entrance: Doors | undefined, now = Date.now()): boolean {
  const isOpenToAll = entrance?.event?.visibility === 'public' && !entrance.viaRegistration;
  return isOpenToAll && eventPhase(entrance, now) === 'before';
}

/**
 * Goes by the status alone, so a cancelled event is closed whatever its times say.
 */
export function isEventClosed({ status }: { status: string }): boolean {
  return status === 'ended' || status === 'cancelled';
}
