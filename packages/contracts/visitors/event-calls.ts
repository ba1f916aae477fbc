/*
 * Describes the calls for office events, from creating one to starting, ending or cancelling it
 * and inviting people. Apart from the list and the invitations, they answer with the event's view,
 * so a caller can replace what it shows without reading again.
 */
import { gives, takes } from '#contracts/calls.ts';
import { EventInvitations, OfficeEvent } from './office-events.ts';
import type { EventInvitationResult, OfficeEventView } from './visitor-records.ts';

/**
 * These match the last part of three POST paths below. The link call has the same form but is no
 * action here, so a path built from an EventAction cannot reach it.
 */
export type EventAction = 'start' | 'end' | 'cancel';

/** The attendees are a plain route, since they are also a download. */
export const EVENT_CALLS = {
  'GET visitors/events': gives<{ events: OfficeEventView[] }>(),
  'GET visitors/events/:id': gives<OfficeEventView>(),
  'POST visitors/events': takes(OfficeEvent).gives<OfficeEventView>(),
  'PUT visitors/events/:id': takes(OfficeEvent).gives<OfficeEventView>(),
  'POST visitors/events/:id/start': gives<OfficeEventView>(),
  'POST visitors/events/:id/end': gives<OfficeEventView>(),
  'POST visitors/events/:id/cancel': gives<OfficeEventView>(),
  'POST visitors/events/:id/link': gives<OfficeEventView>(),
  'POST visitors/events/:id/invitations': takes(EventInvitations).gives<EventInvitationResult>(),
};

export type EventCalls = typeof EVENT_CALLS;
