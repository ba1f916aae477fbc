/*
 * Ties the requests of a guest's visit to the bodies they take and the answers they give, from
 * looking at the world and entering or registering to writing and speaking with members. The calls
 * depend on each other through their tokens: a link's token leads to `enter`, whose answer can
 * carry the visit's own token, and later calls go with that one. It is told once, so the caller
 * has to keep it. Bodies are checked by zod schemas, several borrowed from other modules, while
 * answers are types alone.
 */
import { z } from 'zod';
import { gives, takes } from '#contracts/calls.ts';
import type { ChatMessage, Conversation } from '#contracts/communications/chat.ts';
import { ChatMessageInput } from '#contracts/communications/chat-forms.ts';
import type { VoiceGrant } from '#contracts/communications/media.ts';
import { id } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import type { LiveTicket } from '#contracts/office/live.ts';
import type { PublishedWorld } from '#contracts/office/worlds.ts';
import { EventRegistration } from './office-events.ts';
import { VisitorProfile } from './public-office.ts';
import type { EventRegistered, GuestVisitView, VisitContact, VisitProgress } from './visits.ts';

export type EntryRequest = z.output<typeof EntryRequest>;
/**
 * A missing or false `acceptTerms` passes this parse, unlike the walk-in form, which accepts only
 * true. Whether terms are asked for varies by entrance, as `termsRequired` in the guest's view
 * tells.
 */
const EntryRequest = z.strictObject({
  // As long as the name that an event’s registration fixes on a personal link.
  name: visibleName({ max: 120 }),
  profile: VisitorProfile.optional(),
  acceptTerms: z.boolean().optional(),
});

/** Words only: no files, polls, mentions or urgency. */
const VisitMessage = z.strictObject({
  body: z.string(),
  clientId: ChatMessageInput.shape.clientId,
});

/** The bearer is a link's token for the first three, and a visit's for all but `enter` and `register`. */
export const VISIT_CALLS = {
  'GET live/guest/world': gives<GuestVisitView & Partial<PublishedWorld>>(),
  'POST live/guest/enter': takes(EntryRequest).gives<GuestVisitView>(),
  'POST live/guest/register': takes(EventRegistration).gives<EventRegistered>(),
  'GET live/guest/visit': gives<VisitProgress>(),
  'POST live/guest/leave': gives<VisitProgress>(),
  'POST live/guest/ticket': gives<LiveTicket>(),
  'GET live/guest/directory': gives<VisitContact[]>(),
  'POST live/guest/meeting': takes(z.object({ meetingId: id })).gives<{ link: string }>(),

  'POST communications/visit/voice/token': gives<VoiceGrant>(),
  'GET communications/visit/contacts': gives<VisitContact[]>(),
  'GET communications/visit/conversations': gives<Conversation[]>(),
  'POST communications/visit/conversations/direct': takes(
    z.object({ userId: id }),
  ).gives<Conversation>(),
  'GET communications/visit/conversations/:id/messages': gives<{ items: ChatMessage[] }>(),
  'POST communications/visit/conversations/:id/messages': takes(VisitMessage).gives<ChatMessage>(),
  'POST communications/visit/conversations/:id/read': gives<{ ok: true }>(),
};
