/*
 * Connects signalling sockets and media rooms to the host: an upgrade on the signalling path
 * becomes a listening `PeerSocket`, and member or session events make the rooms check or remove
 * their people.
 */
import { WebSocketServer } from 'ws';
import { SIGNALLING_PATH } from '#contracts/communications/media-signalling.ts';
import type { Area } from '#service/frame/area.ts';
import { mediaRoomsOf } from './media-rooms.ts';
import { PeerSocket } from './peer-socket.ts';

const MAX_MESSAGE_BYTES = 64 * 1024;

/** In place of a media-room service: it introduces the people of a small room to each other. */
export const mediaArea: Area = {
  name: 'media',
  mount(host) {
    const rooms = mediaRoomsOf(host);
    const server = new WebSocketServer({ noServer: true, maxPayload: MAX_MESSAGE_BYTES });
    host.onUpgrade(SIGNALLING_PATH, (request, stream, head) =>
      server.handleUpgrade(request, stream, head, (socket) =>
        new PeerSocket(host, socket).listen(),
      ),
    );
    host.events.on('memberChanged', () => rooms.reviewAll());
    host.events.on('sessionEnded', ({ sessionId }) => rooms.revoke(sessionId));
    // Terminating does not wait for a closing handshake, which a silent page could hold up.
    host.onDispose(() => {
      for (const socket of server.clients) socket.terminate();
    });
  },
};
