/*
 * Derives plain data from a room's present state: a row for each participant, and a text to
 * compare for changes of tracks.
 */
import { isSending, type MediaRoom } from '#communications/media/media-room.ts';
import type { MeetingPeer } from '#world/state/communications-panel-store.ts';

/** Oneself first. */
export function meetingPeers({ self, others }: MediaRoom): MeetingPeer[] {
  // `local` compares objects, so `self` must be read once, as the destructuring does: a hosted
  // room builds a new one at each read.
  return [self, ...others].map((participant) => ({
    identity: participant.identity,
    name: participant.name || 'Participant',
    local: participant === self,
    microphone: isSending(participant, 'microphone'),
    camera: isSending(participant, 'camera'),
    screen: isSending(participant, 'screen'),
    speaking: participant.speaking,
    quality: participant.quality,
  }));
}

/** Differs whenever a view would have to attach its video again. */
export function trackSignature({ self, others }: MediaRoom): string {
  // A track without media gives "ann:t1:", and "ann:t1:m1" once it has some.
  return [self, ...others]
    .flatMap(({ tracks }) => tracks)
    .map(({ identity, id, media }) => `${identity}:${id}:${media?.id ?? ''}`)
    .join('|');
}
