import type {
  PlayerState,
  ServerFrameType,
  ServerPayloads,
  WorldPermission,
} from '#contracts/office/live.ts';
import type { AccessRules } from '#rules/office/world-document.ts';
import { randomSecret } from '#service/frame/secrets.ts';
import type { Participant } from './connection-tickets.ts';
import type { LiveRefusal } from './live-refusal.ts';
import type { LiveRoom } from './live-room.ts';
import type { Place } from './rules/office-layout.ts';
import { TravelAllowance } from './rules/travel-allowance.ts';

/** The socket of a session, as far as the rules need it. */
export interface LiveLink {
  readonly acceptsBatches: boolean;
  send<Type extends ServerFrameType>(type: Type, payload: ServerPayloads[Type]): void;
  /** With a reason, the client is told why. */
  close(reason?: LiveRefusal): void;
}

/** One person's stay in an office. It outlasts a cut connection for a while. */
export class LiveSession {
  readonly room: LiveRoom;
  readonly resumeToken = randomSecret();
  readonly travel = new TravelAllowance();
  /** Private rooms that somebody has let them into; good until they leave that room. */
  readonly admittedTo = new Set<string>();
  /** The ids of the sessions that are hidden from them. The room keeps it. */
  readonly unseen = new Set<string>();
  /** The names that they are shown in place of people's own, by session. The room keeps it. */
  readonly aliases = new Map<string, string>();
  /** Of whom they are not told whether they are busy or away, by session. The room keeps it. */
  readonly statusless = new Set<string>();
  participant: Participant;
  /** Changed through the room's `update`, which tells the others. */
  state: Readonly<PlayerState>;
  /** Null while the connection is cut. */
  link: LiveLink | null = null;
  seat: { entityId: string; standAt: Place } | null = null;

  constructor(room: LiveRoom, participant: Participant, state: PlayerState) {
    this.room = room;
    this.participant = participant;
    this.state = state;
  }

  get id(): string {
    return this.state.sessionId;
  }

  /** Nothing is kept for a session whose connection is cut: it resumes with a fresh snapshot. */
  send<Type extends ServerFrameType>(type: Type, payload: ServerPayloads[Type]): void {
    this.link?.send(type, payload);
  }

  may(permission: WorldPermission): boolean {
    return this.participant.permissions.includes(permission);
  }

  reaches(list: 'floorIds' | 'roomIds' | 'seatIds', id: string): boolean {
    return this.participant.reach?.[list]?.includes(id) ?? true;
  }

  satisfies(rules: AccessRules): boolean {
    return rules.public || rules.roles.some((role) => this.participant.roles.includes(role));
  }
}
