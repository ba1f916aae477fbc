/*
 * Lists the calls around meetings in one table, keyed by HTTP method and path. Where a call takes
 * input, a zod schema stands in the table and exists at run time; the answer is only a type
 * argument to gives, which is erased, so its shape is known to the compiler alone.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { daysInAddress, version } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import type { Captures, TranscriptSegment } from './meeting-captures.ts';
import { MeetingPolicyInput } from './meeting-forms.ts';
import { MAX_MEETING_TITLE } from './meeting-limits.ts';
import type { CommunicationsStatus, SupportSession } from './meetings.ts';

/**
 * A world alone or neither id passes, but a room without its world is refused, as in MeetingInput.
 * Unlike the strict objects there, this one drops unknown keys silently.
 */
const NewSupportSession = z
  .object({
    title: visibleName({ max: MAX_MEETING_TITLE }),
    worldId: z.string().min(1).max(200).optional(),
    roomId: z.string().min(1).max(160).optional(),
  })
  .refine(({ worldId, roomId }) => worldId || !roomId, 'Rooms belong to a world');

/** What lies around the meetings themselves: the policy, captures and support sessions. */
export const COMMUNICATIONS_CALLS = {
  'GET communications/status': gives<CommunicationsStatus>(),
  /** @ours How many recordings a shorter keeping time would delete. */
  'GET communications/policy/older': takes(z.object({ days: daysInAddress })).gives<{
    count: number;
  }>(),
  'POST communications/policy': seeing({ version }, takes(MeetingPolicyInput).gives<Unread>()),

  'GET communications/meetings/:id/captures': gives<Captures>(),
  'POST communications/meetings/:id/recordings': gives<Unread>(),
  'POST communications/meetings/:id/recordings/:recordingId/stop': gives<Unread>(),
  'POST communications/meetings/:id/recordings/:recordingId/transcribe': gives<Unread>(),
  'POST communications/meetings/:id/recordings/:recordingId/delete': gives<Unread>(),
  'GET communications/meetings/:id/transcripts/:transcriptId': gives<{
    /**
     * The captures call lists transcripts by status alone; the spoken text comes from here, one
     * transcript at a time.
     */
    segments: TranscriptSegment[];
  }>(),
  'POST communications/meetings/:id/transcripts/:transcriptId/delete': gives<Unread>(),

  'GET communications/support': gives<SupportSession[]>(),
  'POST communications/support': takes(NewSupportSession).gives<SupportSession>(),
  'POST communications/support/:id/accept': gives<Unread>(),
  'POST communications/support/:id/end': gives<Unread>(),
};

/**
 * Derived from the table, so a new entry there needs no second edit here.
 */
export type CommunicationsCalls = typeof COMMUNICATIONS_CALLS;
