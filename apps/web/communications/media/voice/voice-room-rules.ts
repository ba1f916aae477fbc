export interface VoiceSituation {
  enabled: boolean;
  isPrivate: boolean;
  hasGrant: boolean;
  hearsSomebody: boolean;
  /** An unmuted microphone, a camera or a screen. */
  isSending: boolean;
  /** The service's word on holding a connection, once it has given one. */
  serverMedia: boolean | undefined;
  /** A room is open or being opened. */
  hasRoom: boolean;
  /** Until the next attempt is due after a failure; zero or less when it is. */
  retryInMs: number;
}

/** "rest": no room is wanted and there is none. */
export type RoomDecision = 'open' | 'wait' | 'keep' | 'close' | 'rest';

/** The one place that decides whether the media room opens or closes. */
export function decideRoom(situation: VoiceSituation): RoomDecision {
  if (!isRoomWanted(situation)) return situation.hasRoom ? 'close' : 'rest';
  if (situation.hasRoom) return 'keep';
  return situation.retryInMs > 0 ? 'wait' : 'open';
}

function isRoomWanted(situation: VoiceSituation): boolean {
  const { enabled, isPrivate, hasGrant, hearsSomebody, isSending, serverMedia } = situation;
  if (!enabled || isPrivate || !hasGrant) return false;
  return (hearsSomebody && isSending) || (serverMedia ?? hearsSomebody);
}
