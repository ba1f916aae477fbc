import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { visibleName } from '#contracts/names.ts';
import { MAX_FILE_NAME_LENGTH } from '#contracts/uploads.ts';
import type { MeetingGrant } from './media.ts';
import { MeetingInput } from './meeting-forms.ts';
import type { Meeting, MeetingDetail, MeetingFile } from './meetings.ts';

export type JoinAnswer =
  MeetingGrant<Meeting & Pick<MeetingDetail, 'participants'>> | { waiting: true };

const Action = z.union([
  z.object({
    action: z.enum(['leave', 'decline_call', 'end', 'lock', 'unlock', 'withdraw_links']),
  }),
  z.object({
    action: z.enum(['admit', 'deny', 'remove', 'mute', 'allow_microphone', 'promote', 'demote']),
    participantId: z.string().min(1).max(200),
  }),
]);
export type MeetingAction = z.output<typeof Action>;

const Upload = z.object({
  name: visibleName({ max: MAX_FILE_NAME_LENGTH }),
  mimeType: z.string().max(200),
  base64: z.string(),
});

/** For pages that show little of the list, or ask for it again and again. They filter it too. */
const MeetingFilter = z.object({
  callStatus: z.literal('ringing').optional().meta({ ours: true }),
  /** Without those that are over. */
  current: z.stringbool().optional().meta({ ours: true }),
});
export type MeetingFilter = z.output<typeof MeetingFilter>;

export const MEETING_CALLS = {
  'GET communications/meetings': takes(MeetingFilter).gives<Meeting[]>(),
  'POST communications/meetings': takes(MeetingInput).gives<Meeting>(),
  'GET communications/meetings/:id': gives<MeetingDetail>(),
  /** For the person called, joining is answering. */
  'POST communications/meetings/:id/join': gives<JoinAnswer>(),
  'POST communications/meetings/:id/action': takes(Action).gives<Unread>(),
  /** The token is one person's way in, and is shown only this once. */
  'POST communications/meetings/:id/guests': gives<{ token: string }>(),
  'GET communications/meetings/:id/files': gives<MeetingFile[]>(),
  'POST communications/meetings/:id/files': takes(Upload).gives<MeetingFile>(),
};

export type MeetingCalls = typeof MEETING_CALLS;

/** The guest's token names the meeting. */
export const MEETING_GUEST_CALLS = {
  'GET communications/guest/meeting': gives<MeetingDetail>(),
  'POST communications/guest/meeting/join': takes(
    z.object({ name: visibleName({ max: 80 }).optional() }),
  ).gives<JoinAnswer>(),
  'POST communications/guest/meeting/action': takes(
    z.object({ action: z.literal('leave') }),
  ).gives<Meeting>(),
  'GET communications/guest/meeting/files': gives<MeetingFile[]>(),
  'POST communications/guest/meeting/files': takes(Upload).gives<MeetingFile>(),
};
