/*
 * Converts an event between its stored shape and the shape the form edits, and judges whether a
 * form can be sent. `eventToForm` turns instants into wall-clock times and nulls into empty
 * strings; `eventFormToBody` goes the other way. `canSaveEvent` and `timesProblem` both build that
 * body, so they judge the very times that would be sent. The functions keep no state, and
 * `timesProblem` and `nextHour` receive the current time as an argument.
 */
import { HOUR_MS } from '#contracts/durations.ts';
import { isoToZonedLocal, isValidTimeZone, zonedLocalToIso } from '#contracts/time-zones.ts';
import type { OfficeEvent } from '#contracts/visitors/office-events.ts';
import { LONGEST_EVENT_MS } from '#contracts/visitors/visit-times.ts';

export const EVENT_REGISTRATION_FIELDS = ['email', 'company', 'job_title', 'phone'] as const;
/**
 * Shared by the form and the event's capacity card, so both show the limits in this order. The
 * names double as text keys.
 */
export const EVENT_LIMITS = [
  'expectedAttendees',
  'capacityRegistered',
  'capacityAdmitted',
  'capacityConcurrent',
] as const;

const USUAL_VISIT_MINUTES = 240;

/**
 * Text inputs and pickers need a string, so these fields use '' in the form where the stored event
 * has null.
 */
type TypedField = 'hostUserId' | 'meetingId' | 'screenEntityId';

/** `start` and `end` are on the clock of the event's own zone. */
export type OfficeEventForm = Omit<OfficeEvent, TypedField | 'startsAt' | 'endsAt' | 'version'> &
  Record<TypedField | 'start' | 'end', string>;

/** For a new event: the next full hour. */
export function nextHour(timezone: string, nowMs: number): Pick<OfficeEventForm, 'start' | 'end'> {
  // The hours are added to the instant before conversion, so a change of day comes out right.
  // Cutting after 13 characters drops the minutes on the zone's own clock: 18:05Z is 23:35 in
  // Kolkata, one hour later is 00:35, and the start becomes 00:00 of the next day.
  const local = (hours: number) =>
    `${isoToZonedLocal(new Date(nowMs + hours * HOUR_MS).toISOString(), timezone).slice(0, 13)}:00`;
  return { start: local(1), end: local(2) };
}

/** The end keeps its distance from a start that is moved. */
export function withStart(form: OfficeEventForm, start: string): Partial<OfficeEventForm> {
  // Both times are read as if they were UTC. This is plain arithmetic on the clock face, so a
  // switch to summer time does not shift the proposed end.
  const timeOf = (local: string) => Date.parse(`${local}Z`);
  const lengthMs = timeOf(form.end) - timeOf(form.start);
  const moved = timeOf(start) + lengthMs;
  // Written as `!(lengthMs > 0)` so that NaN from an incomplete time is caught too. The end then
  // stays as it was. Without the check on `moved`, `toISOString` would throw for an emptied start.
  if (!(lengthMs > 0) || Number.isNaN(moved)) return { start };
  return { start, end: new Date(moved).toISOString().slice(0, 16) };
}

/**
 * Stored times are shown in the event's own zone; `defaultZone` serves a form without an event.
 * The fallbacks use `??`, so a stored false or 0 survives.
 */
export function eventToForm(event: OfficeEvent | undefined, defaultZone: string): OfficeEventForm {
  const given: Partial<OfficeEvent> = event ?? {};
  return {
    worldId: given.worldId ?? '',
    name: given.name ?? '',
    description: given.description ?? '',
    eventType: given.eventType ?? 'custom',
    start: event ? isoToZonedLocal(event.startsAt, event.timezone) : '',
    end: event ? isoToZonedLocal(event.endsAt, event.timezone) : '',
    timezone: given.timezone ?? defaultZone,
    visibility: given.visibility ?? 'invitation',
    registrationFields: (given.registrationFields ?? ['email']).filter((field) =>
      EVENT_REGISTRATION_FIELDS.includes(field),
    ),
    approvalMode: given.approvalMode ?? 'automatic',
    capacityRegistered: given.capacityRegistered ?? null,
    capacityAdmitted: given.capacityAdmitted ?? null,
    capacityConcurrent: given.capacityConcurrent ?? null,
    expectedAttendees: given.expectedAttendees ?? null,
    visitMinutes: given.visitMinutes ?? USUAL_VISIT_MINUTES,
    hostUserId: given.hostUserId ?? '',
    floorIds: given.floorIds ?? [],
    zoneIds: given.zoneIds ?? [],
    roomIds: given.roomIds ?? [],
    seatIds: given.seatIds ?? [],
    meetingId: given.meetingId ?? '',
    allowCamera: given.allowCamera ?? false,
    allowMicrophone: given.allowMicrophone ?? false,
    allowChatHost: given.allowChatHost ?? true,
    autoJoin: given.autoJoin ?? false,
    walkIn: given.walkIn ?? false,
    audienceSpeech: given.audienceSpeech ?? 'off',
    presenterUserIds: given.presenterUserIds ?? [],
    moderatorUserIds: given.moderatorUserIds ?? [],
    allowScreen: given.allowScreen ?? true,
    allowChat: given.allowChat ?? true,
    screenEntityId: given.screenEntityId ?? '',
  };
}

/** Nothing until both times are complete. */
export function eventFormToBody(form: OfficeEventForm, version?: number): OfficeEvent | undefined {
  // `start` and `end` are taken out because the body carries `startsAt` and `endsAt`. The other
  // fields are spread first, so the trimmed and nulled ones below replace them.
  const { start, end, ...fields } = form;
  const startsAt = zonedLocalToIso(start, form.timezone);
  const endsAt = zonedLocalToIso(end, form.timezone);
  if (!startsAt || !endsAt) return undefined;
  return {
    ...fields,
    name: form.name.trim(),
    description: form.description.trim(),
    startsAt,
    endsAt,
    hostUserId: form.hostUserId || null,
    meetingId: form.meetingId.trim() || null,
    walkIn: form.walkIn && form.visibility === 'public',
    screenEntityId: form.screenEntityId || null,
    ...(version !== undefined && { version }),
  };
}

/**
 * The name is measured after trimming, as it is sent: ' a ' counts 1 and fails. The zone is
 * checked before the body is built, so no conversion is tried with an unknown zone. Problems found
 * by `timesProblem` are not consulted here.
 */
export function canSaveEvent(form: OfficeEventForm): boolean {
  const isNamed = form.name.trim().length >= 2;
  return Boolean(
    isNamed && form.worldId && isValidTimeZone(form.timezone) && eventFormToBody(form),
  );
}

/** The service refuses these; its refusal does not say which field it means. */
export function timesProblem(form: OfficeEventForm, nowMs: number) {
  const body = isValidTimeZone(form.timezone) && eventFormToBody(form);
  if (!body) return null;
  const endMs = Date.parse(body.endsAt);
  // Measured between instants, not clock faces. In Berlin, 10:00 on 27 March 2027 to 10:00 the
  // next day is 23 hours, because summer time begins in between.
  const lengthMs = endMs - Date.parse(body.startsAt);
  // Equal times count as too early. The order gives one answer when several apply: a reversed
  // event in the past is told about its end, not about the past.
  if (lengthMs <= 0) return 'endsTooEarly';
  if (lengthMs > LONGEST_EVENT_MS) return 'lastsTooLong';
  return endMs <= nowMs ? 'endsInPast' : null;
}
