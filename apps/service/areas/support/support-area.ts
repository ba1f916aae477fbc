import { SUPPORT_STREAM_SCHEMA } from '#contracts/support/support.ts';
import { SUPPORT_CALLS } from '#contracts/support/support-calls.ts';
import type { Area } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { type EventSink, memberStream } from '#service/frame/streams/event-stream.ts';
import { companyCollection } from '#service/store/collection.ts';

interface AgentPresence {
  /** The agent's account id. */
  id: string;
  chosenStatus: string;
  lastSeenAt: string;
}

const presenceOf = companyCollection<AgentPresence>('support-presence');

export const supportArea: Area = {
  name: 'support',
  mount({ company }) {
    const serve = serving(company, SUPPORT_CALLS);
    const isAgent = requires('support.update');

    company.get('/support/stream', requires('support.read'), (c) =>
      memberStream(c.var, (sink) => passChangesOn(c.var, sink)),
    );

    serve('POST support/agents/me', isAgent, (c, { input }) => markSeen(c.var, input.status));

    serve('POST support/agents/me/heartbeat', isAgent, (c) => {
      const known = presenceOf(c.var).find(c.var.account.id);
      return markSeen(c.var, known?.chosenStatus ?? 'offline');
    });
  },
};

function passChangesOn({ events, organizationId }: MemberContext, sink: EventSink) {
  const type = 'support.changed';
  return [
    events.on('supportChanged', (event) => {
      if (event.organizationId !== organizationId) return;
      sink.send(type, { v: SUPPORT_STREAM_SCHEMA, type, ticketId: null, ...event.change });
    }),
  ];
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
