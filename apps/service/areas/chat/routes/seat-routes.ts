/*
 * Answers the requests by which a member changes their own seat in a conversation. The handlers
 * look the caller's place up through `placeIn`, so a request acts on that person's seat and not on
 * one it names. Marking unread, preferences and settings go through `changeSeat`, which tells that
 * person and answers with the new view. The draft is saved directly and announced to nobody.
 */
import { CHAT_CALLS } from '#contracts/communications/chat-calls.ts';
import { tellChanged, tellTyping } from '#service/areas/chat/chat-events.ts';
import { type Chatter, inUtc, type Seat, seatsOf } from '#service/areas/chat/chat-records.ts';
import { conversationFor } from '#service/areas/chat/conversation-views.ts';
import { placeIn } from '#service/areas/chat/conversations.ts';
import { markRead, messageIn } from '#service/areas/chat/messages.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import { serving } from '#service/frame/serving.ts';
import { DONE, reads, writes } from './guards.ts';

/**
 * Muting without an end still needs a date, because a null `mutedUntil` means that nothing is
 * muted.
 */
const FOR_GOOD = '9999-12-31T00:00:00.000Z';

/** A member's own part in a conversation: reading, typing, the draft, muting. */
export function serveSeats({ company }: AreaHost): void {
  const serve = serving(company, CHAT_CALLS);

  serve('POST communications/conversations/:id/read', reads, (c, { id }) => {
    markRead(c.var, placeIn(c.var, id));
    return DONE;
  });

  serve('POST communications/conversations/:id/unread', reads, (c, { id, input }) => {
    // The mark goes one millisecond before the chosen message, so that the message itself falls
    // after it: sent at 10:00:00.000, it puts the mark at 09:59:59.999.
    const { sentAt } = messageIn(c.var, placeIn(c.var, id), input.messageId);
    changeSeat(c.var, id, { unreadAfter: new Date(Date.parse(sentAt) - 1).toISOString() });
    return DONE;
  });

  serve('POST communications/conversations/:id/typing', writes, (c, { id }) => {
    tellTyping(c.var, placeIn(c.var, id).conversation.id);
    return DONE;
  });

  serve('PUT communications/conversations/:id/draft', writes, (c, { id, input }) => {
    seatsOf(c.var).save({ ...placeIn(c.var, id).seat, draft: input.body });
    return DONE;
  });

  serve('PATCH communications/conversations/:id/preferences', reads, (c, { id, input }) => {
    const { archived, muted } = input;
    // A preference left out keeps its value, whereas `false` resets its date to null.
    return changeSeat(c.var, id, {
      ...(archived !== undefined && { archivedAt: archived ? timestamp(c.var.clock) : null }),
      ...(muted !== undefined && { mutedUntil: muted ? FOR_GOOD : null }),
    });
  });

  // The converted `mutedUntil` comes after the spread input and so replaces it. A null passes
  // through unconverted and ends the muting.
  serve('PATCH communications/conversations/:id/settings', reads, (c, { id, input }) =>
    changeSeat(c.var, id, {
      ...input,
      ...(input.mutedUntil && { mutedUntil: inUtc(input.mutedUntil) }),
    }),
  );
}

function changeSeat(chatter: Chatter, conversationId: string, changes: Partial<Seat>) {
  const { conversation, seat } = placeIn(chatter, conversationId);
  tellChanged(chatter, conversationId, { only: [seat.personId] });
  return conversationFor(chatter, {
    conversation,
    seat: seatsOf(chatter).save({ ...seat, ...changes }),
  });
}
