import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { memberStream } from '#service/frame/streams/event-stream.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { mayChat } from './chat-people.ts';
import { type Chatter, seatsOf } from './chat-records.ts';

/** To its participants, or only to the people named: what concerns one person is their affair. */
export function tellChanged(
  company: CompanyContext,
  conversationId: string,
  { messageId, only }: { messageId?: string | null; only?: string[] } = {},
): void {
  company.events.emit('chatChanged', {
    organizationId: company.organizationId,
    personIds: only ?? peopleIn(company, conversationId),
    change: { conversationId, ...(messageId && { messageId }) },
  });
}

export function tellTyping(chatter: Chatter, conversationId: string): void {
  const { id: userId, name } = chatter.account;
  chatter.events.emit('chatTyping', {
    organizationId: chatter.organizationId,
    personIds: peopleIn(chatter, conversationId).filter((id) => id !== userId),
    signal: { conversationId, typing: { userId, name } },
  });
}

export function chatStream(reader: MemberContext): Response {
  const { events, organizationId, account } = reader;
  const isForReader = (event: { organizationId: string; personIds: string[] }) =>
    event.organizationId === organizationId && event.personIds.includes(account.id);
  return memberStream(reader, (sink) => [
    events.on('chatChanged', (event) => isForReader(event) && sink.send('changed', event.change)),
    events.on('chatTyping', (event) => {
      const { conversationId, typing } = event.signal;
      if (isForReader(event)) sink.send('typing', { conversationId, ...typing });
    }),
  ]);
}

/** Whoever is in an office follows no stream, and hears the same by the live channel. */
export function passEventsToOffices(host: AreaHost): void {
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
    for (const session of hearers(event)) session.send('communication.changed', event.change);
  });
  host.events.on('chatTyping', (event) => {
    for (const session of hearers(event)) session.send('communication.typing', event.signal);
  });
}

function peopleIn(company: CompanyContext, conversationId: string): string[] {
  return seatsOf(company)
    .where({ conversationId })
    .map(({ personId }) => personId);
}
