import { z } from 'zod';
import { SUPPORT_STREAM_SCHEMA } from '#contracts/support.ts';
import type { Area } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { type EventSink, eventStream } from '#service/frame/event-stream.ts';
import { requires } from '#service/frame/route.ts';
import { companyCollection } from '#service/store/collection.ts';

interface AgentPresence {
  /** The agent's account id. */
  id: string;
  chosenStatus: string;
  lastSeenAt: string;
}

const PresenceBody = z.object({ status: z.enum(['online', 'away', 'offline']) });

const presenceOf = companyCollection<AgentPresence>('support-presence');

export const supportArea: Area = {
  name: 'support',
  mount({ company }) {
    const isAgent = requires('support.update');

    company.get('/support/stream', requires('support.read'), (c) =>
      eventStream((sink) => passChangesOn(c.var, sink)),
    );

    company.post('/support/agents/me', isAgent, async (c) => {
      const { status } = PresenceBody.parse(await c.req.json());
      return c.json(markSeen(c.var, status));
    });

    company.post('/support/agents/me/heartbeat', isAgent, (c) => {
      const known = presenceOf(c.var).find(c.var.account.id);
      return c.json(markSeen(c.var, known?.chosenStatus ?? 'offline'));
    });
  },
};

/** Ends with the reader's session or a change of their rights; the page then asks anew. */
function passChangesOn(reader: MemberContext, sink: EventSink): void {
  const { events, organizationId, session, member } = reader;
  const type = 'support.changed';
  const stops = [
    events.on('supportChanged', (event) => {
      if (event.organizationId !== organizationId) return;
      sink.send(type, { v: SUPPORT_STREAM_SCHEMA, type, ticketId: null, ...event.change });
    }),
    events.on('sessionEnded', ({ sessionId }) => sessionId === session.id && sink.close()),
    events.on('memberChanged', ({ memberId }) => memberId === member.id && sink.close()),
  ];
  for (const stop of stops) sink.signal.addEventListener('abort', stop);
}

/** An agent who has just been heard from is what they chose to be. */
function markSeen(agent: MemberContext, chosenStatus: string) {
  presenceOf(agent).save({
    id: agent.account.id,
    chosenStatus,
    lastSeenAt: timestamp(agent.clock),
  });
  return { status: chosenStatus, chosenStatus };
}
