/*
 * Describes the calls that members make to the assistant: chatting in threads, deciding approvals,
 * giving check-ins and speaking by voice. Each area has its own table, and ASSISTANT_CALLS spreads
 * the four into one. Asking a question is not among them, so its body is exported by itself. A
 * check-in takes two bodies: first the answer with tasks and a note, then a confirmation that
 * refers by place to the lines of the proposal in CheckinToday.
 */
import { z } from 'zod';
import { isDay } from '#contracts/calendar-days.ts';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { LANGUAGES } from '#contracts/language.ts';
import { visibleName } from '#contracts/names.ts';
import { PROJECT_HEALTH_VALUES } from '#contracts/work/work.ts';
import { MAX_UPDATE_LENGTH } from '#contracts/work/work-limits.ts';
import type {
  ApprovalStatus,
  AssistantApproval,
  AssistantMessage,
  AssistantStatus,
  AssistantThread,
  DailyBriefing,
} from './assistant.ts';
import {
  MAX_CHECKIN_NOTE_LENGTH,
  MAX_CHECKIN_SUMMARY_LENGTH,
  MAX_QUESTION_LENGTH,
  MAX_THREAD_TITLE_LENGTH,
} from './assistant-limits.ts';
import {
  CHECKIN_TASK_STATES,
  type CheckinToday,
  type MyCheckins,
  type ProjectUpdateDraft,
  type TeamCheckins,
} from './checkins.ts';
import type { VoiceAnswer } from './voice.ts';

/**
 * Allows 100 characters, while the constant of the same name in the AI admin calls allows 200.
 * They are separate, so changing one leaves the other as it is.
 */
const Id = z.string().min(1).max(100);
/**
 * Only what a person can say. The ApprovalStatus that comes back is wider and can also be
 * 'executed' or 'failed'.
 */
const Decision = z.enum(['approved', 'rejected']);
/**
 * `optional` stands outside `refine`, so a missing week passes without reaching isDay. No rule
 * here asks for the first day of a week.
 */
const Week = z.object({ week: z.string().refine(isDay, 'Not a day of the calendar').optional() });

/** The body of "POST ailune/ask", whose answer is a stream. */
export const AskBody = z.object({
  threadId: Id.optional(),
  agentId: Id.optional(),
  text: z.string().trim().min(1).max(MAX_QUESTION_LENGTH),
  requestId: Id,
  page: z
    .object({ entityType: z.string(), entityId: z.string(), route: z.string() })
    .partial()
    .optional(),
});

/**
 * `sdp` is a WebRTC session description, which is bounded in size but not parsed here. `purpose`
 * is either 'checkin' or left out.
 */
export const VoiceOfferBody = z.object({
  agentId: Id.optional(),
  sdp: z.string().min(1).max(50_000),
  locale: z.enum(LANGUAGES),
  purpose: z.literal('checkin').optional(),
});

/**
 * A GET carries these values as text in its address, which is why `limit` is coerced: "20" becomes
 * 20, while "0", "101" and "2.5" fail. A missing limit stays undefined, because `optional` is
 * outermost and the coercion never sees it.
 */
const ThreadFilter = z.object({
  agentId: Id.optional(),
  before: z.string().optional(),
  q: z.string().optional(),
  limit: z.coerce.number().int().min(1).max(100).optional(),
});

/**
 * Both fields must be sent, but either may be empty. The note is trimmed before it is measured, so
 * a note of spaces alone becomes an empty string.
 */
const CheckinAnswer = z.object({
  tasks: z.array(z.object({ taskId: Id, state: z.enum(CHECKIN_TASK_STATES) })).max(100),
  note: z.string().trim().max(MAX_CHECKIN_NOTE_LENGTH),
});

/**
 * Places have a meaning only for the proposal they were read from, so `version` goes along with
 * them. The schema cannot know how many lines there are, and takes any whole number as a place.
 */
const CheckinConfirmation = z.object({
  version: z.number().int(),
  /** The places of the proposal's lines that are left out. */
  skip: z.array(z.number().int()),
  summary: z.string().trim().max(MAX_CHECKIN_SUMMARY_LENGTH),
});

/**
 * The shape after parsing, where `limit` is already a number. Callers that hold the raw address
 * text have not got this type yet.
 */
export type ThreadFilter = z.output<typeof ThreadFilter>;
export type CheckinAnswer = z.infer<typeof CheckinAnswer>;
export type CheckinConfirmation = z.infer<typeof CheckinConfirmation>;

/**
 * Feedback is 1, -1 or null for none, and `value` has to be sent even when it is null. The hour of
 * the briefing runs from 0 to 23, so midnight is 0 and 24 fails.
 */
const CHAT_CALLS = {
  'GET ailune/status': gives<AssistantStatus>(),
  'GET ailune/threads': takes(ThreadFilter).gives<AssistantThread[]>(),
  'GET ailune/threads/:id': gives<{ thread: AssistantThread; messages: AssistantMessage[] }>(),
  'PATCH ailune/threads/:id': takes(
    z.object({ title: visibleName({ max: MAX_THREAD_TITLE_LENGTH }) }),
  ).gives<AssistantThread>(),
  'DELETE ailune/threads/:id': gives<Unread>(),
  'POST ailune/messages/:id/feedback': takes(
    z.object({ value: z.literal([1, -1]).nullable() }),
  ).gives<Unread>(),
  /** Tells of the meeting in a thread of its own. */
  'POST ailune/meetings/:id/follow-up': gives<{ threadId: string }>(),
  'GET ailune/briefing': gives<DailyBriefing>(),
  'PUT ailune/briefing': takes(
    z.object({ enabled: z.boolean(), hour: z.number().int().min(0).max(23) }),
  ).gives<DailyBriefing>(),
};

/**
 * A single decision must send a `reason`, which may be empty, while `decide-all` has no field for
 * one. The latter answers with a status for each result, so one approval can be 'executed' where
 * another is 'failed'.
 */
const APPROVAL_CALLS = {
  'GET ailune/approvals': takes(
    z.object({ status: z.enum(['pending', 'all']), conversationId: Id.optional() }),
  ).gives<AssistantApproval[]>(),
  'POST ailune/approvals/decide-all': takes(
    z.object({ ids: z.array(Id).max(500), decision: Decision }),
  ).gives<{ results: { id: string; status: ApprovalStatus }[] }>(),
  'POST ailune/approvals/:id/decision': takes(
    z.object({ decision: Decision, reason: z.string().max(1000) }),
  ).gives<{ status: ApprovalStatus }>(),
};

/**
 * The calls below `today` answer with the whole CheckinToday, so a caller can replace what it
 * holds and take the `version` for its confirmation from there. The text of a posted draft is
 * trimmed before `min(1)`, so spaces alone fail.
 */
const CHECKIN_CALLS = {
  'GET ailune/checkins/today': gives<CheckinToday>(),
  'POST ailune/checkins/today/answer': takes(CheckinAnswer).gives<CheckinToday>(),
  'POST ailune/checkins/today/confirm': takes(CheckinConfirmation).gives<CheckinToday>(),
  'POST ailune/checkins/today/snooze': gives<CheckinToday>(),
  'POST ailune/checkins/today/skip': gives<CheckinToday>(),
  'GET ailune/checkins/mine': takes(Week).gives<MyCheckins>(),
  'GET ailune/checkins/team': takes(Week).gives<TeamCheckins>(),
  'GET ailune/checkins/drafts': gives<ProjectUpdateDraft[]>(),
  'POST ailune/checkins/drafts/:id/post': takes(
    z.object({
      health: z.enum(PROJECT_HEALTH_VALUES),
      body: z.string().trim().min(1).max(MAX_UPDATE_LENGTH),
    }),
  ).gives<Unread>(),
  'POST ailune/checkins/drafts/:id/dismiss': gives<Unread>(),
};

/**
 * The heartbeat needs an object but no particular key; a loose object also keeps unknown keys,
 * which z.object would drop.
 */
const VOICE_CALLS = {
  'POST ailune/voice/sessions': takes(VoiceOfferBody).gives<VoiceAnswer>(),
  'POST ailune/voice/sessions/:id/heartbeat': takes(z.looseObject({})).gives<Unread>(),
  'POST ailune/voice/sessions/:id/end': gives<Unread>(),
};

/**
 * With spreads a later table wins over an earlier one, so a key that stood in two of them would
 * silently lose its first entry.
 */
export const ASSISTANT_CALLS = {
  ...CHAT_CALLS,
  ...APPROVAL_CALLS,
  ...CHECKIN_CALLS,
  ...VOICE_CALLS,
};

export type AssistantCalls = typeof ASSISTANT_CALLS;
