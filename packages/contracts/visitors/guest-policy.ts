import { z } from 'zod';
import { flag, id, key, listOf, moment, orNull, visitLength, whole } from '#contracts/fields.ts';
import { VISIT_PURPOSES } from './vocabulary.ts';

export const MOST_USES = 10_000;

export type GuestPreset = z.output<typeof GuestPreset>;
export const GuestPreset = z.enum(['meeting_only', 'workspace_visitor', 'collaborator', 'custom']);

/** The lists name the visitor areas that a link allows, and the seats in them. */
export type VisitRules = z.output<typeof VisitRules>;
export const VisitRules = z.strictObject({
  purpose: z.enum(VISIT_PURPOSES).default('general_visit'),
  visitMinutes: orNull(visitLength),
  floorIds: listOf(key, 20),
  roomIds: listOf(key, 50),
  zoneIds: listOf(key, 50),
  seatIds: listOf(key, 500),
});

/** The parts of a policy that an inviter switches. */
export type PolicyParts = z.output<typeof PolicyParts>;
export const PolicyParts = z.strictObject({
  chat: z.strictObject({
    host: flag(false),
    /** Membership ids. */
    members: listOf(id, 50),
    channels: listOf(key, 0),
  }),
  meetings: z.strictObject({
    join: flag(false),
    camera: flag(false),
    microphone: flag(false),
    screenShare: flag(false),
    meetingChat: flag(false),
    temporaryFiles: flag(false),
  }),
  world: z.strictObject({
    spatialPresence: flag(false),
    interact: flag(false),
    moveBetweenAllowedFloors: flag(false),
  }),
});

/** What the holder of a guest link may do. */
export type GuestPolicy = z.output<typeof GuestPolicy>;
export const GuestPolicy = PolicyParts.extend({
  preset: GuestPreset,
  scope: z.strictObject({
    worldId: id,
    floorId: orNull(key),
    roomId: orNull(key),
    hostUserId: orNull(id),
  }),
  validity: z.strictObject({
    expiresAt: moment,
    /** Null is unlimited. */
    maxUses: orNull(whole(1, MOST_USES)),
    approvalRequired: flag(false),
  }),
  /** On the links of office visitors. */
  visitor: VisitRules.optional(),
});
