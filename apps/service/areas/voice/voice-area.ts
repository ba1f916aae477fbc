import { z } from 'zod';
import { mediaRoomsOf } from '#service/areas/media/media-rooms.ts';
import { worldsOf } from '#service/areas/worlds/worlds.ts';
import type { Area, AreaHost } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';
import { liveChannelOf } from '#service/live/live-channel.ts';
import type { LiveSession } from '#service/live/live-session.ts';
import { hearingOf } from './hearing.ts';
import { issueVoiceGrant, voiceRooms } from './voice-rooms.ts';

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

  function reviewRoomOf({ room }: LiveSession): void {
    const { companyId: organizationId, worldId: subjectId } = room.layout.document;
    mediaRoomsOf(host).find({ organizationId, kind: voiceRooms.name, subjectId })?.review();
  }

  channel.handle('voice.update', (session, update) => {
    hearing.announce(session, update);
    reviewRoomOf(session);
  });

  channel.watch(({ kind, session }) => {
    if (kind !== 'changed') hearing.forget(session);
    if (kind !== 'changed' || hearing.follow(session)) reviewRoomOf(session);
  });

  // Walls may have come or gone between people who stand still.
  host.events.on('worldPublished', ({ organizationId }) => {
    for (const session of channel.sessions(organizationId)) {
      if (hearing.follow(session)) reviewRoomOf(session);
    }
  });
}
