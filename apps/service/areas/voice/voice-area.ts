/*
 * Connects the live offices to voice. Members fetch a grant for an office's media room by request,
 * while voice updates, movements, departures and newly published walls all lead to one delayed
 * pairing per room. That pairing tells people whom they now hear and, if there was news, has the
 * media room follow.
 */
import { z } from 'zod';
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import type { Area, AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import { type LiveRoom, RELAY_EVERY_MS } from '#service/live/live-room.ts';
import { hearingOf } from './hearing.ts';
import { issueVoiceGrant, mediaRoomOf, settleVoices, voiceRooms } from './voice-rooms.ts';

const TokenBody = z.object({ worldId: z.string() });

export const voiceArea: Area = {
  name: 'voice',
  mount(host) {
    mediaRoomsOf(host).define(voiceRooms);
    followOffices(host);

    host.company.post('/communications/voice/token', requires('world.join'), async (c) => {
      const { worldId } = TokenBody.parse(await c.req.json());
      const { account, session } = c.var;
      const grant = issueVoiceGrant(c.var, worldsOf(c.var).get(worldId).id, {
        actorId: account.id,
        actorType: 'human',
        name: account.name,
        credentialId: session.id,
      });
      return c.json(grant);
    });
  },
};

function followOffices(host: AreaHost): void {
  const channel = liveChannelOf(host);
  const hearing = hearingOf(host);
  // Holds a room only while its pairing is pending, along with the function that cancels it.
  const due = new Map<LiveRoom, () => void>();

  /** Once a tick, however many have moved. */
  function settleSoon(room: LiveRoom): void {
    if (due.has(room)) return;
    const cancel = host.clock.after(RELAY_EVERY_MS, () => {
      // Cleared first, so that a change from here on books a new pairing.
      due.delete(room);
      settleVoices(host, room);
    });
    due.set(room, cancel);
  }

  channel.handle('voice.update', (session, update) => {
    hearing.announce(session, update);
    settleSoon(session.room);
  });

  channel.watch(({ kind, session }) => {
    // Has to be asked before the voice is forgotten below, or a departure would not lead to a new
    // pairing.
    if (hearing.has(session)) settleSoon(session.room);
    if (kind === 'changed') return;
    hearing.forget(session);
    mediaRoomOf(host, session.room)?.review();
  });

  // Walls may have come or gone between people who stand still.
  host.events.on('worldPublished', ({ organizationId }) => {
    for (const { room } of channel.sessions(organizationId)) settleSoon(room);
  });

  host.onDispose(() => {
    // Otherwise a pending pairing could still run after the host is gone.
    for (const cancel of due.values()) cancel();
  });
}
