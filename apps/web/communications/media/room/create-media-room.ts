import type { MediaRoom, RoomOptions } from '#communications/media/media-room.ts';
import type { MediaGrant } from '#contracts/communications/media.ts';
import { SIGNALLING_PATH } from '#contracts/communications/media-signalling.ts';
import { PeerMediaRoom } from './peer-media-room.ts';

/** A room of the form that the grant's address asks for; it is not connected yet. */
export async function createMediaRoom(grant: MediaGrant, options: RoomOptions): Promise<MediaRoom> {
  if (grant.url.endsWith(SIGNALLING_PATH)) return new PeerMediaRoom(options);
  const { HostedMediaRoom } = await import('./hosted-media-room.ts');
  return new HostedMediaRoom(options);
}
