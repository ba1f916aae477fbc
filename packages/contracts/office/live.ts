import type { ChatChange, ChatTyping } from '#contracts/communications/chat.ts';
import type { OfficePayloads } from '#contracts/visitors/office-frames.ts';
import type { AvatarAppearance, BaseLookId } from './appearance.ts';

export const LIVE_VERSION = 'velkari-live/1';

/** Offered as WebSocket sub-protocols, with the ticket between them. */
export const LIVE_PROTOCOL = 'velkari-live-v1';
export const BATCH_PROTOCOL = 'velkari-batch';

export const WORLD_PERMISSIONS = [
  'world.join',
  'world.invite',
  'world.manage_access',
  'world.manage',
  'world.room.enter',
  'world.room.manage',
  'world.interact',
  'world.directory.read',
  'world.presence.read',
] as const;

export const REACTION_EMOJI = {
  wave: '👋',
  heart: '❤\uFE0F',
  clap: '👏',
  party: '🎉',
  thumbs_up: '👍',
  coffee: '☕',
} as const;

export const PRESENCE_STATUSES = ['online', 'away', 'busy', 'do_not_disturb'] as const;
export const MOVEMENT_ANIMATIONS = ['idle', 'walk', 'run'] as const;

export const INTERACTION_ACTIONS = [
  'player.sit',
  'player.stand',
  'door.open',
  'door.close',
  'screen.activate',
  'portal.use',
] as const;

/** The frames of visitors' desks and office events, which the live client only passes on. */
export const OFFICE_FRAME_TYPES = [
  'office.desk',
  'office.call_request',
  'office.call_started',
  'office.call_ended',
  'office.arrival',
  'event.available',
  'event.left',
  'event.full',
  'event.hand',
] as const;

export type WorldPermission = (typeof WORLD_PERMISSIONS)[number];
export type Reaction = keyof typeof REACTION_EMOJI;
export type PresenceStatus = (typeof PRESENCE_STATUSES)[number];
export type InteractionAction = (typeof INTERACTION_ACTIONS)[number];
export type OfficeFrameType = (typeof OFFICE_FRAME_TYPES)[number];

export interface LiveTicket {
  /** Good for one socket. Made only of characters that a sub-protocol name may have. */
  ticket: string;
  socketPath: string;
  worldVersion: number;
}

export interface LivePosition {
  x: number;
  y: number;
  z: number;
}

export interface JoinAppearance {
  characterId: 'velkari-v1';
  appearanceVersion: 1;
  presetId: BaseLookId;
  appearance?: AvatarAppearance;
}

export interface MovementState {
  position: LivePosition;
  /** Radians. */
  rotation: number;
  floorId: string;
  animation: (typeof MOVEMENT_ANIMATIONS)[number];
}

export interface PlayerState extends Omit<MovementState, 'animation'> {
  sessionId: string;
  /** A member's user id, or a guest's id. */
  actorId: string;
  actorType: 'human' | 'guest';
  name: string;
  appearance: JoinAppearance;
  status: PresenceStatus;
  worldId: string;
  roomId: string | null;
  animation: MovementState['animation'] | 'sit';
  /** Metres; it counts only while `animation` is "sit". */
  seatHeight?: number;
  /** The number of the last movement that the service has seen from this session. */
  sequence: number;
  /** The service's clock in ms. It rises with every change, so that samples can be ordered. */
  timestamp: number;
}

export type PlayerChange = Pick<PlayerState, 'sessionId'> & Partial<PlayerState>;

export interface SharedObject {
  entityId: string;
  state: 'open' | 'closed';
}

export interface LiveSnapshot {
  self: PlayerState;
  /** Everybody else. */
  players: PlayerState[];
  objects: SharedObject[];
}

export interface Knock {
  knockId: string;
  name: string;
  roomId: string;
}

export interface GuestRequest {
  visitId: string;
  name: string;
}

export interface AiPresence {
  agentId: string;
  floorId: string;
  from: LivePosition;
  to: LivePosition;
  seatId?: string;
  /** Degrees: the final heading when the walk does not end on a seat. */
  rotation: number;
  walkMs: number;
  /** How far the walk had come when the frame was sent. */
  elapsedMs: number;
}

export interface AiCheckin {
  agentId: string;
  walkMs: number;
}

export interface HearingPerson {
  /** The person's identity in the media room; those of guests begin with "g:". */
  identity: string;
  actorId: string;
  sessionId: string;
  /** Heard at full volume, whatever the distance. */
  call?: boolean;
}

export interface Resume {
  sessionId: string;
  token: string;
}

type Empty = Record<string, never>;

export interface ClientPayloads {
  'session.join': {
    organizationId: string;
    worldId: string;
    worldVersion: number;
    appearance: JoinAppearance;
    resume?: Resume;
  };
  'session.leave': Empty;
  'world.resync': Empty;
  'player.movement': MovementState & { sequence: number };
  'player.reaction': { reaction: Reaction };
  'presence.update': { status: PresenceStatus };
  'room.join': { roomId: string };
  'room.knock': { roomId: string };
  'room.decide': { knockId: string; accept: boolean };
  'interaction.request': { action: InteractionAction; entityId?: string };
  ping: { sentAt: number };
  'voice.update': { enabled: boolean; private: boolean; sending?: boolean };
  'ai.summon': { agentId: string };
  'ai.checkin.close': { agentId: string };
  'office.decide': { interactionId: string; accept: boolean };
  'office.end': { interactionId: string };
}

export interface ServerPayloads extends OfficePayloads {
  'session.joined': { snapshot: LiveSnapshot; resumeToken: string };
  'world.snapshot': LiveSnapshot;
  'world.published': { worldId: string; version: number };
  'player.spawned': PlayerState;
  'presence.joined': PlayerState;
  'player.movement': PlayerChange;
  'player.movements': { players: PlayerChange[] };
  'player.despawned': { sessionId: string };
  'presence.left': { sessionId: string };
  /** One's own state, to be taken over by the player on screen. */
  'player.corrected': PlayerState;
  /** One's own state, for information: the player on screen stays where it is. */
  'presence.updated': PlayerState;
  'interaction.accepted': { player: PlayerState; action: InteractionAction; entityId?: string };
  'player.action': SharedObject;
  'player.reacted': { sessionId: string; reaction: Reaction };
  'room.knock': Knock;
  'room.decision': { accepted: boolean };
  'guest.visit_requested': GuestRequest;
  'guest.visit_decided': { visitId: string };
  'communication.changed': ChatChange;
  'communication.typing': ChatTyping;
  'voice.hearing': { people: HearingPerson[]; media?: boolean };
  'ai.presence': AiPresence;
  'ai.checkin': AiCheckin;
  pong: { sentAt: number };
  'server.error': { code: string; message: string };
  'server.warning': { code: string; message: string };
}

export type ClientFrameType = keyof ClientPayloads;
export type ServerFrameType = keyof ServerPayloads;

export interface LiveFrame<Type extends string = string, Payload = object> {
  type: Type;
  payload: Payload;
  version: typeof LIVE_VERSION;
  requestId: string;
  /** Wall-clock time in ms. */
  timestamp: number;
  /** Absent before the join. */
  sessionId?: string;
}

export type ServerFrame = {
  [Type in ServerFrameType]: LiveFrame<Type, ServerPayloads[Type]>;
}[ServerFrameType];
