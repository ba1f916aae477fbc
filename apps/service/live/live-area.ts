/*
 * Mounts the live offices: it registers handlers for frame types on the channel, then opens the
 * socket route whose messages are dispatched to them. Simple answers are given here, while
 * movement, seats, doors and agents go to the rules. A type not registered here is dropped by
 * `dispatch`, unless another area handles it.
 */
import type { Area } from '#service/frame/area.ts';
import { type LiveChannel, liveChannelOf } from './live-channel.ts';
import { LiveRefusal } from './live-refusal.ts';
import { acceptSockets } from './live-socket.ts';
import { admitMembers } from './member-access.ts';
import { interact } from './rules/interactions.ts';
import { move } from './rules/movement.ts';
import { askToEnter } from './rules/room-access.ts';

export const liveArea: Area = {
  name: 'live',
  mount(host) {
    const channel = liveChannelOf(host);
    handlePresence(channel);
    handleOfficeRules(channel);
    admitMembers(host);
    acceptSockets(host);
    // Only a room that is already open is told; one opened later starts from the version published
    // by then.
    host.events.on('worldPublished', ({ organizationId, worldId }) =>
      channel.announcePublication(organizationId, worldId),
    );
    host.onDispose(() => channel.dispose());
  },
};

function handlePresence(channel: LiveChannel): void {
  channel.handle('ping', (session, { sentAt }) => session.send('pong', { sentAt }));
  channel.handle('session.leave', (session) => session.room.leave(session));
  channel.handle('world.resync', (session) =>
    session.send('world.snapshot', session.room.snapshotFor(session)),
  );
  // `update` tells the others but not the person, and it replaces `session.state`. The answer
  // therefore has to come after it, or it would carry the old status.
  channel.handle('presence.update', (session, { status }) => {
    session.room.update(session, { status });
    session.send('presence.updated', session.state);
  });
  // `tellOf` does not leave out the sender, who gets their own reaction back as well.
  channel.handle('player.reaction', (session, { reaction }) =>
    session.room.tellOf(session, 'player.reacted', { sessionId: session.id, reaction }),
  );
}

function handleOfficeRules(channel: LiveChannel): void {
  channel.handle('player.movement', move);
  channel.handle('interaction.request', interact);
  channel.handle('room.join', askToEnter);
  channel.handle('room.knock', askToEnter);
  channel.handle('room.decide', (session, decision) =>
    session.room.knocks.decide(session, decision),
  );
  channel.handle('ai.summon', ({ room, state }, { agentId }) => {
    if (state.actorType === 'guest') throw new LiveRefusal('AGENT_UNAVAILABLE');
    room.walkPlans.summon(agentId, state);
  });
}
