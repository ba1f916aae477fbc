import { DEFAULT_DEVICE } from './capture.ts';

/** A media element or an audio context; only some browsers let them choose an output. */
type Player = (HTMLMediaElement | AudioContext) & { setSinkId?(id: string): Promise<void> };

export async function routeToSpeaker(player: Player, speakerId = DEFAULT_DEVICE): Promise<void> {
  // The empty id is the one name of the default output that needs no permission.
  await player.setSinkId?.(speakerId === DEFAULT_DEVICE ? '' : speakerId);
}
