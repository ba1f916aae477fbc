/** What the service lets a participant do in a media room. */
export interface MediaPermissions {
  audio: boolean;
  video: boolean;
  screen: boolean;
  data: boolean;
  subscribe: boolean;
}

/** What lets somebody into one media room. */
export interface MediaGrant {
  url: string;
  token: string;
}

export interface VoiceGrant extends MediaGrant {
  /** One's own identity in the room. */
  identity: string;
  /** Without it, neither may be sent. */
  media?: { camera: boolean; screen: boolean };
}

export interface MeetingGrant<Meeting> extends MediaGrant {
  meeting: Meeting;
  grants: MediaPermissions;
}

export const TRACK_SOURCES = ['microphone', 'camera', 'screen', 'screen_audio'] as const;
export type TrackSource = (typeof TRACK_SOURCES)[number];

/** Whom one lets listen, or listens to. */
export type PeopleChoice = 'everybody' | { identity: string; microphoneOnly: boolean }[];

export const GUEST_PREFIX = 'g:';
export const REACTION_TOPIC = 'velkari.reaction';
/** Sent by the service alone: what the page has loaded about the meeting is out of date. */
export const INVALIDATE_TOPIC = 'velkari.invalidate';

const PERMISSION_OF = {
  microphone: 'audio',
  camera: 'video',
  screen: 'screen',
  screen_audio: 'screen',
} as const;

export function isGuestIdentity(identity: string): boolean {
  return identity.startsWith(GUEST_PREFIX);
}

export function mayPublish(permissions: MediaPermissions, source: TrackSource): boolean {
  return permissions[PERMISSION_OF[source]];
}

export function isChosen(choice: PeopleChoice, identity: string, source: TrackSource): boolean {
  if (choice === 'everybody') return true;
  const person = choice.find((chosen) => chosen.identity === identity);
  return person !== undefined && (source === 'microphone' || !person.microphoneOnly);
}
