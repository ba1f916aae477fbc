/*
 * Turns a socket's text into a checked `PeerMessage`. Small schemas are combined into one union
 * that is told apart by `type`, so a message of the wrong shape ends here and never reaches a
 * room.
 */
import { z } from 'zod';
import { TRACK_SOURCES } from '#contracts/communications/media.ts';
import type { PeerMessage } from '#contracts/communications/media-signalling.ts';

const MAX_DATA_BYTES = 4096;

const Id = z.string().min(1).max(200);

const Choice = z.union([
  z.literal('everybody'),
  z.array(z.object({ identity: Id, microphoneOnly: z.boolean() })),
]);

const Track = z.object({ id: Id, source: z.enum(TRACK_SOURCES), muted: z.boolean() });

/**
 * Ids and sources must each be unique: two tracks of one source fail the whole message, even under
 * different ids.
 */
const Wishes = z.object({
  tracks: z.array(Track).refine((tracks) => isUnique(tracks, 'id') && isUnique(tracks, 'source')),
  listeners: Choice,
  listensTo: Choice,
  speaking: z.boolean(),
});

const Signal = z.union([
  z.object({ kind: z.enum(['offer', 'answer']), sdp: z.string() }),
  z.object({ kind: z.literal('candidate'), candidate: z.string(), sdpMid: z.string().nullable() }),
]);

const Message: z.ZodType<PeerMessage> = z.discriminatedUnion('type', [
  z.object({ type: z.literal('join'), token: Id, wishes: Wishes }),
  z.object({ type: z.literal('wishes'), wishes: Wishes }),
  z.object({ type: z.literal('signal'), feedId: Id, signal: Signal }),
  z.object({ type: z.literal('renew'), feedId: Id }),
  z.object({
    type: z.literal('data'),
    topic: Id,
    bytes: z.array(z.int().min(0).max(255)).max(MAX_DATA_BYTES),
  }),
  z.object({ type: z.literal('ping') }),
]);

/** Nothing for a text that is no such message. */
export function readPeerMessage(text: string): PeerMessage | undefined {
  // `JSON.parse` throws a SyntaxError for text that is not JSON, while `safeParse` leaves `data`
  // undefined on a mismatch. Other failures go on to the caller.
  try {
    return Message.safeParse(JSON.parse(text)).data;
  } catch (failure) {
    if (failure instanceof SyntaxError) return undefined;
    throw failure;
  }
}

/**
 * For ids a, b, a the set holds 2 of 3 items, so the answer is false; an empty list passes.
 */
function isUnique<Item>(items: Item[], field: keyof Item): boolean {
  return new Set(items.map((item) => item[field])).size === items.length;
}
