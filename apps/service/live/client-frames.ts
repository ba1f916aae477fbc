/*
 * Turns the text of one socket message into a typed frame, or throws a `LiveRefusal`. The envelope
 * is checked first, for type and version; the type then picks the payload's schema from one table.
 * That table is mapped over `ClientFrameType`, so a type added to the contract does not compile
 * until it has a schema here. Payload objects are strict and turn down unknown keys, while the
 * envelope merely drops them.
 */
import { z } from 'zod';
import {
  type ClientFrameType,
  type ClientPayloads,
  INTERACTION_ACTIONS,
  LIVE_VERSION,
  MOVEMENT_ANIMATIONS,
  PRESENCE_STATUSES,
  REACTION_EMOJI,
  type Reaction,
} from '#contracts/office/live.ts';
import { avatarAppearanceSchema, BASE_LOOK_IDS } from '#rules/avatar/appearance.ts';
import { LiveRefusal } from './live-refusal.ts';

/**
 * Fifty full turns either way, about ±314.16, so an angle that was summed up over many turns still
 * passes without being wrapped.
 */
const MAX_ROTATION = 100 * Math.PI;

/**
 * The payload must still be there: `{}` passes, a missing payload or one with any key does not.
 */
const Nothing = z.strictObject({});
const PartId = z.string().min(1).max(160);
const AboutRoom = z.strictObject({ roomId: PartId });
const AboutAgent = z.strictObject({ agentId: z.uuid() });

const PAYLOADS: { [Type in ClientFrameType]: z.ZodType<ClientPayloads[Type]> } = {
  'session.join': z.strictObject({
    organizationId: z.uuid(),
    worldId: z.uuid(),
    worldVersion: z.int().positive(),
    appearance: z.strictObject({
      characterId: z.literal('velkari-v1'),
      appearanceVersion: z.literal(1),
      presetId: z.enum(BASE_LOOK_IDS).default('business'),
      appearance: z.optional(avatarAppearanceSchema),
    }),
    resume: z.strictObject({ sessionId: z.uuid(), token: z.string().min(32).max(128) }).optional(),
  }),
  'session.leave': Nothing,
  'world.resync': Nothing,
  'player.movement': z.strictObject({
    position: z.strictObject({ x: z.number(), y: z.number(), z: z.number() }),
    rotation: z.number().min(-MAX_ROTATION).max(MAX_ROTATION),
    floorId: PartId,
    animation: z.enum(MOVEMENT_ANIMATIONS),
    sequence: z.int32().nonnegative(),
  }),
  'player.reaction': z.strictObject({
    reaction: z.enum(Object.keys(REACTION_EMOJI) as Reaction[]),
  }),
  'presence.update': z.strictObject({ status: z.enum(PRESENCE_STATUSES) }),
  'room.join': AboutRoom,
  'room.knock': AboutRoom,
  'room.decide': z.strictObject({ knockId: z.uuid(), accept: z.boolean() }),
  'interaction.request': z.strictObject({
    action: z.enum(INTERACTION_ACTIONS),
    entityId: PartId.optional(),
  }),
  ping: z.strictObject({ sentAt: z.number() }),
  'voice.update': z.strictObject({
    enabled: z.boolean(),
    private: z.boolean(),
    sending: z.boolean().optional(),
  }),
  'ai.summon': AboutAgent,
  'ai.checkin.close': AboutAgent,
  'office.decide': z.strictObject({ interactionId: z.uuid(), accept: z.boolean() }),
  'office.end': z.strictObject({ interactionId: z.uuid() }),
};

// Who is speaking is known from the socket, so the `sessionId` in a frame is never read.
const Envelope = z.object({
  type: z.enum(Object.keys(PAYLOADS) as ClientFrameType[]),
  payload: z.unknown(),
  version: z.literal(LIVE_VERSION),
});

export type ClientFrame<Among extends ClientFrameType = ClientFrameType> = {
  [Type in Among]: { type: Type; payload: ClientPayloads[Type] };
}[Among];

/**
 * Broken JSON, a wrong version, an unknown type and a bad payload all end in the same
 * `INVALID_MESSAGE`; the parser's own error stays on as `cause`.
 */
export function readClientFrame(text: string): ClientFrame {
  try {
    const { type, payload } = Envelope.parse(JSON.parse(text));
    return checked(type, payload);
  } catch (cause) {
    throw new LiveRefusal('INVALID_MESSAGE', { cause });
  }
}

/**
 * Generic so that type and payload stay paired for the compiler. The lookup has no fallback, so
 * `type` must have passed the envelope first.
 */
function checked<Type extends ClientFrameType>(type: Type, payload: unknown): ClientFrame<Type> {
  return { type, payload: PAYLOADS[type].parse(payload) };
}
