import { z } from 'zod';
import type { Area } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { MemberContext } from '#service/frame/context.ts';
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

/** An agent who has just been heard from is what they chose to be. */
function markSeen(agent: MemberContext, chosenStatus: string) {
  presenceOf(agent).save({
    id: agent.account.id,
    chosenStatus,
    lastSeenAt: timestamp(agent.clock),
  });
  return { status: chosenStatus, chosenStatus };
}
