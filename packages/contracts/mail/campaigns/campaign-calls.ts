/*
 * Declares the calls for marketing campaigns and the rules that their input must pass. A campaign
 * is created from a name alone, filled in by partial updates, then previewed, checked and tested
 * before it is sent or scheduled. Calls that change an existing campaign's content or state take
 * `Versioned` input; sending and scheduling also name the design versions that were seen.
 * Progress, analytics and recipients are read by calls of their own.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { Versioned } from '#contracts/fields.ts';
import { LANGUAGES } from '#contracts/language.ts';
import { AB_TEST_BOUNDS, CAMPAIGN_LENGTHS } from '#contracts/mail/mail-limits.ts';
import type { MailList } from '#contracts/mail/mail-list.ts';
import { visibleName } from '#contracts/names.ts';
import { isValidTimeZone } from '#contracts/time-zones.ts';
import type { CampaignAnalytics } from './campaign-analytics.ts';
import {
  type CampaignRecipientPage,
  RECIPIENT_ACTIVITIES,
  RECIPIENT_STATUSES,
  type SentContent,
} from './campaign-recipients.ts';
import {
  type AudiencePreview,
  CAMPAIGN_STATUSES,
  type Campaign,
  type CampaignDraft,
  type CampaignProgress,
  type CampaignStatus,
  type PreSendResult,
  type SubjectIdea,
  type TestDelivery,
} from './campaigns.ts';

/**
 * An empty string is no id. Where a campaign may go without a sender or template, the draft says
 * so with null.
 */
const id = z.string().min(1).max(100);
/**
 * Applies to each of the four audience lists by itself, so an audience may name up to 2,000 ids.
 * An empty list passes.
 */
const ids = z.array(id).max(500);
const subject = z.string().max(CAMPAIGN_LENGTHS.subject);

/**
 * Both ends are allowed. The bounds come from the shared limits, so a change there changes the
 * check here as well.
 */
const within = (number: z.ZodNumber, { min, max }: { min: number; max: number }) =>
  number.min(min).max(max);

/**
 * One variant alone, or none, passes as well. What a variant holds is not compared with `variable`
 * here.
 */
const AbTest = z.object({
  variable: z.enum(['subject', 'sender', 'content']),
  variants: z
    .array(
      z.object({
        key: z.enum(['a', 'b']),
        subject: subject.optional(),
        senderId: id.optional(),
        templateId: id.optional(),
      }),
    )
    .max(2),
  samplePercent: within(z.number(), AB_TEST_BOUNDS.samplePercent),
  testDurationHours: within(z.number(), AB_TEST_BOUNDS.testDurationHours),
  winnerMetric: z.enum(['click', 'conversion', 'open']),
  minSample: within(z.int(), AB_TEST_BOUNDS.minSample),
});

/**
 * The hours differ in range so that a window can reach the end of the day: 22 to 24 passes, while
 * 24 as a start does not. The two are not compared with each other here.
 */
const SmartWindow = z.object({
  startHour: z.int().min(0).max(23),
  endHour: z.int().min(1).max(24),
  weekdays: z.array(z.int().min(1).max(7)).min(1).max(7),
  horizonHours: z.number().min(1).max(72),
  minConfidence: z.number().min(0).max(1),
});

/**
 * `satisfies` makes the build fail when a field of `CampaignDraft` is missing or has another type,
 * yet keeps the object schema, whose `pick` and `partial` the calls below need. Lengths have no
 * lower bound for the subject, so an unfinished draft can be saved. `replyTo` is trimmed before it
 * is checked as an address; an empty string fails, and null stands for none.
 */
const Draft = z.object({
  name: visibleName({ max: CAMPAIGN_LENGTHS.name }),
  kind: z.enum(['regular', 'ab_test']),
  subject,
  preheader: z.string().max(CAMPAIGN_LENGTHS.preheader),
  senderId: id.nullable(),
  replyTo: z.string().trim().max(CAMPAIGN_LENGTHS.replyTo).pipe(z.email()).nullable(),
  templateId: id.nullable(),
  audience: z.object({
    includeLists: ids,
    includeSegments: ids,
    excludeLists: ids,
    excludeSegments: ids,
  }),
  timezone: z.string().refine(isValidTimeZone, 'Not a time zone'),
  abTest: AbTest.nullable(),
  sendTiming: z.enum(['now', 'scheduled', 'smart']),
  smartWindow: SmartWindow,
  tracking: z.object({ opens: z.boolean(), clicks: z.boolean() }).nullable(),
}) satisfies z.ZodType<CampaignDraft>;

const Schedule = Versioned.extend({
  /** Null takes a schedule back, except for smart timing, whose window then opens at once. */
  scheduledAt: z.iso.datetime().nullable(),
  sendTiming: z.enum(['scheduled', 'smart']).optional(),
  smartWindow: SmartWindow.optional(),
});

/** The previews show them, and colleagues write on in them. Two where a test compares them. */
const Designs = { designVersion: z.int(), otherDesignVersion: z.int() };

const Test = z.object({ to: z.array(z.email()).min(1).max(5) });

const SubjectBrief = z.object({
  brief: z.string().min(3).max(1000),
  language: z.enum(LANGUAGES),
  count: z.int().min(1).max(8),
});

/**
 * A query carries text, so `archived=false` has to be read as a word. Plain coercion to a boolean
 * would turn the text "false" into true.
 */
const CampaignFilters = z.object({
  q: z.string().trim().default(''),
  status: z.enum(CAMPAIGN_STATUSES).optional(),
  /** Shows the archived ones instead. */
  archived: z.stringbool().default(false),
  limit: z.string().optional(),
  cursor: z.string().optional(),
});

const RecipientFilters = z.object({
  q: z.string().trim().default(''),
  status: z.enum(RECIPIENT_STATUSES).optional(),
  activity: z.enum(RECIPIENT_ACTIVITIES).optional(),
  limit: z.string().optional(),
  cursor: z.string().optional(),
});

/**
 * In the update, `Versioned` is added after `partial()`: the draft's fields become optional, but
 * those of `Versioned` stay as they are declared. Turning the order round would let an update
 * through without its version.
 */
export const CAMPAIGN_CALLS = {
  'GET mail/campaigns': takes(CampaignFilters).gives<MailList<Campaign>>(),
  'POST mail/campaigns': takes(Draft.pick({ name: true })).gives<Campaign>(),
  'GET mail/campaigns/:id': gives<Campaign>(),
  /** What is left out stays as it is. */
  'PUT mail/campaigns/:id': takes(Draft.partial().extend(Versioned.shape)).gives<Campaign>(),
  'POST mail/campaigns/:id/duplicate': gives<Campaign>(),
  'POST mail/campaigns/:id/archive': takes(Versioned).gives<Unread>(),

  'POST mail/campaigns/:id/audience/preview': gives<AudiencePreview>(),
  'POST mail/campaigns/:id/checks': gives<PreSendResult>(),
  'POST mail/campaigns/:id/test-send': takes(Test).gives<{ deliveries: TestDelivery[] }>(),

  'POST mail/ai/subjects': takes(SubjectBrief).gives<{ subjects: SubjectIdea[] }>(),

  'POST mail/campaigns/:id/send': seeing(Designs, takes(Versioned).gives<Campaign>()),
  'POST mail/campaigns/:id/schedule': seeing(Designs, takes(Schedule).gives<Campaign>()),
  'POST mail/campaigns/:id/pause': takes(Versioned).gives<Campaign>(),
  'POST mail/campaigns/:id/resume': takes(Versioned).gives<Campaign>(),
  'POST mail/campaigns/:id/cancel': takes(Versioned).gives<Campaign>(),

  'GET mail/campaigns/:id/progress': gives<{
    status: CampaignStatus;
    progress: CampaignProgress | null;
  }>(),
  'GET mail/campaigns/:id/analytics': gives<CampaignAnalytics>(),
  'GET mail/campaigns/:id/sent-content': gives<{ items: SentContent[] }>(),
  'GET mail/campaigns/:id/recipients': takes(RecipientFilters).gives<CampaignRecipientPage>(),
};
export type CampaignCalls = typeof CAMPAIGN_CALLS;
