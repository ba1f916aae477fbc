/*
 * Carries chat events to the people they name, by a member's event stream or by the live channel
 * of an office. An event is emitted once, but the list entry is built anew for each member who
 * hears it, since names, unread counts and mutes differ by reader.
 */
import type { ChatChange } from '#contracts/communications/chat.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import type { ServiceEventMap } from '#service/frame/events.ts';
import { memberStream } from '#service/frame/streams/event-stream.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { mayChat, Roster } from './chat-people.ts';
import type { Chatter } from './chat-records.ts';
import { conversationFor } from './conversation-views.ts';
import { findPlace } from './conversations.ts';

export function chatStream(reader: MemberContext): Response {
  const { events, organizationId, account } = reader;
  // The company is compared too, because events of other companies can come by the same emitter.
  const isForReader = (event: { organizationId: string; personIds: string[] }) =>
    event.organizationId === organizationId && event.personIds.includes(account.id);
  return memberStream(reader, (sink) => [
    events.on(
      'chatChanged',
      (event) => isForReader(event) && sink.send('changed', changeFor(reader, event)),
    ),
    events.on('chatTyping', (event) => {
      // The stream gets the typing person's fields beside the conversation id; the live channel
      // gets the signal as it is, with `typing` nested.
      const { conversationId, typing } = event.signal;
      if (isForReader(event)) sink.send('typing', { conversationId, ...typing });
    }),
  ]);
}

/** Whoever is in an office follows no stream, and hears the same by the live channel. */
export function passEventsToOffices(host: AreaHost): void {
  // Members are asked for their permission again at each event, so losing it takes effect while a
  // session is open. Guests skip that question: they have no member record and would fail it.
  const hearers = ({
    organizationId,
    personIds,
  }: {
    organizationId: string;
    personIds: string[];
  }) =>
    liveChannelOf(host)
      .sessions(organizationId)
      .filter(({ participant }) => personIds.includes(participant.actorId))
      .filter(
        ({ participant: { actorId, actorType } }) =>
          actorType === 'guest' || mayChat({ ...host, organizationId }, actorId),
      );
  host.events.on('chatChanged', (event) => {
    const { organizationId, change } = event;
    for (const session of hearers(event)) {
      const { actorId: id, actorType, name } = session.participant;
      const reader = { ...host, organizationId, account: { id, name } };
      // Visitors have no list.
      session.send(
        'communication.changed',
        actorType === 'guest' ? change : changeFor(reader, event),
      );
    }
  });
  host.events.on('chatTyping', (event) => {
    for (const session of hearers(event)) session.send('communication.typing', event.signal);
  });
}

/** The list itself is long in a large company: nobody should load it again for one message. */
function changeFor(
  reader: Chatter,
  { change, changedIds }: ServiceEventMap['chatChanged'],
): ChatChange {
  // `tellChanged` leaves `changedIds` out when people came or went, and then the bare change is
  // sent. An empty list still counts as given and yields an entry.
  const place = changedIds && findPlace(reader, change.conversationId);
  if (!place) return change;
  // By their own state their pages know whether to be quiet, wherever that was chosen.
  const shownIds = [...new Set([...changedIds, reader.account.id])];
  // The entry's participants are only those in `shownIds`, not the whole conversation. If B
  // changed and A reads, it holds A and B.
  return { ...change, listed: conversationFor(reader, place, new Roster(reader), shownIds) };
}
