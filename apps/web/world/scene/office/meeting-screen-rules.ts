type Id = string | null | undefined;

/** `world` and `room` are the display's. */
export interface MeetingScreenFacts {
  /** Both the meeting's media and the live channel. */
  connected: boolean;
  admitted: boolean;
  world: string;
  room: Id;
  viewerWorld: Id;
  viewerRoom: Id;
  meetingWorld: Id;
  meetingRoom: Id;
}

/** A shared screen shows only to an admitted person who stands in the meeting's own room. */
export function showsMeetingScreen(facts: MeetingScreenFacts): boolean {
  const { world, room } = facts;
  const isSameWorld = world === facts.viewerWorld && world === facts.meetingWorld;
  const isSameRoom = Boolean(room) && room === facts.viewerRoom && room === facts.meetingRoom;
  return facts.connected && facts.admitted && isSameWorld && isSameRoom;
}
