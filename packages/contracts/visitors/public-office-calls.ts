import { z } from 'zod';
import type { VoiceAnswer } from '#contracts/assistant/voice.ts';
import { gives, takes } from '#contracts/calls.ts';
import type { MediaGrant } from '#contracts/communications/media.ts';
import { id } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import type { OfficeEvent } from './office-events.ts';
import type { OfficeInsideView } from './office-inside.ts';
import type { OpeningHours } from './public-office.ts';

export interface OfficeChallenge {
  id: string;
  salt: string;
  /** How many zero bits the digest of the salt, a colon and the nonce must begin with. */
  bits: number;
}

export type OfficeClosedReason = 'hours' | 'paused' | 'full' | 'unavailable';

/** The public office, seen from the street. */
export interface OfficeView {
  organizationName: string;
  worldName: string;
  logoUrl?: string | undefined;
  welcomeTitle: string;
  welcomeMessage: string;
  open: boolean;
  closedReason?: OfficeClosedReason | undefined;
  hours?: OpeningHours | undefined;
  /** Only while it is open. */
  challenge?: OfficeChallenge | undefined;
}

export interface OfficeEntry {
  token: string;
  expiresAt: string;
}

export interface OfficeHandoff {
  handoffId: string;
  label: string;
}

export interface EventGrant extends MediaGrant {
  event: {
    screenEntityId: string | null;
    /** @ours Whether a raised hand can be given the floor. */
    audienceSpeech?: OfficeEvent['audienceSpeech'] | undefined;
  };
}

const locale = z.enum(['en', 'ar']);

export type ChallengeSolution = z.output<typeof ChallengeSolution>;
const ChallengeSolution = z.strictObject({ id: z.string().max(80), nonce: z.string().max(20) });

export type WalkInRequest = z.output<typeof WalkInRequest>;
const WalkInRequest = z.strictObject({
  name: visibleName({ max: 80 }),
  acceptTerms: z.literal(true),
  challenge: ChallengeSolution,
  /** No person sees this field: whatever fills it is a program. */
  website: z.string().optional(),
});

export type HandoffRequest = z.output<typeof HandoffRequest>;
const HandoffRequest = z.strictObject({ kind: z.enum(['ai', 'desk']), targetId: id, locale });

const DeskVoiceOffer = z.strictObject({ agentId: id, sdpOffer: z.string().min(1), locale });

/** The door is for anybody; the rest takes a visit's token as the bearer. */
export const PUBLIC_OFFICE_CALLS = {
  'GET live/office/:slug': gives<OfficeView>(),
  'POST live/office/:slug/enter': takes(WalkInRequest).gives<OfficeEntry>(),

  'GET live/guest/office': gives<OfficeInsideView>(),
  'POST live/guest/office/handoff': takes(HandoffRequest).gives<OfficeHandoff>(),
  'POST live/guest/ai/voice': takes(DeskVoiceOffer).gives<VoiceAnswer>(),
  'POST live/guest/ai/voice/:id/heartbeat': gives<{ ok: true }>(),
  'POST live/guest/ai/voice/:id/end': gives<{ ok: true }>(),

  'POST communications/visit/events/:id/media': gives<EventGrant>(),
  'POST communications/visit/events/:id/hand': takes(z.object({ raised: z.boolean() })).gives<{
    raised: boolean;
  }>(),
};

/** A member's part in an event. */
export const EVENT_STAGE_CALLS = {
  'POST communications/events/:id/media': gives<EventGrant>(),
  'POST communications/events/:id/attendees': takes(
    z.object({ identity: z.string(), action: z.literal('allow_speech') }),
  ).gives<{ ok: true }>(),
};

export type EventStageCalls = typeof EVENT_STAGE_CALLS;
