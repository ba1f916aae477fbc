/*
 * Connects the assistant's office behaviour to the live channel and to company events. One route
 * lists the agents in a world. Arrivals settle the agents and, after a pause, start a check-in
 * visit, while departures and close messages end one. Changes to agents or to a published world
 * settle them again in the rooms that are in use.
 */
import { AI_ADMIN_CALLS } from '#contracts/assistant/ai-admin-calls.ts';
import { agentsIn, settleAgents } from '#service/areas/assistant/agent-places.ts';
import { usesAssistant } from '#service/areas/assistant/assistant-settings.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { SECOND_MS } from '#service/frame/clock.ts';
import { serving } from '#service/frame/serving.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { endCheckinVisit, visitForCheckin } from './checkin-visits.ts';

const TIME_TO_ARRIVE_MS = 10 * SECOND_MS;

export function serveOffice(host: AreaHost): void {
  const channel = liveChannelOf(host);
  const serve = serving(host.company, AI_ADMIN_CALLS);

  serve('GET ailune/world/:worldId/agents', usesAssistant, (c, { worldId }) =>
    agentsIn(c.var, channel.room(c.var.organizationId, worldsOf(c.var).get(worldId).id)),
  );

  channel.handle('ai.checkin.close', endCheckinVisit);
  channel.watch(({ kind, session }) => {
    // Someone who leaves during a visit sends no close, so their departure has to end it. For
    // anyone else the call does nothing.
    if (kind === 'left') endCheckinVisit(session);
    if (kind !== 'connected') return;
    const company = { ...host, organizationId: session.room.organizationId };
    const { actorId } = session.participant;
    settleAgents(company, session.room);
    host.clock.after(TIME_TO_ARRIVE_MS, () => visitForCheckin(company, actorId));
  });

  for (const event of ['aiAgentsChanged', 'worldPublished'] as const) {
    host.events.on(event, ({ organizationId }) => {
      // Several sessions can share a room, and the set makes sure it is settled once. Rooms
      // without a session are passed over, as agents are settled when somebody connects.
      const occupied = new Set(channel.sessions(organizationId).map(({ room }) => room));
      for (const room of occupied) settleAgents({ ...host, organizationId }, room);
    });
  }
}
