/*
 * Describes the calls that administer Ailune and the AI employees: settings, check-in rules,
 * hiring, the course of an employment, memories and the agents of a world. HireBody is the centre
 * of it. Hiring checks it whole, and the PATCH takes the same body with a `version` added, so a
 * change sends the required fields again and not just the altered ones. Limits come from AI_LIMITS
 * and most allowed words from shared const lists.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { daysInAddress, timeOfDay, wholeIn } from '#contracts/fields.ts';
import { LANGUAGES } from '#contracts/language.ts';
import { visibleName } from '#contracts/names.ts';
import {
  AI_CHANNELS,
  AI_POSTURES,
  AI_TONES,
  type AiEmployee,
  type AiMemory,
  AUTONOMY_LEVELS,
  type HiringOptions,
  type OfficeAgent,
} from './ai-employees.ts';
import { ASSISTANT_KNOWLEDGE_SOURCES, type AssistantSettings } from './assistant.ts';
import { AI_LIMITS } from './assistant-limits.ts';
import type { CheckinSettings } from './checkins.ts';

/**
 * An id is not interpreted: 1 to 200 characters pass. An empty string fails, so "none" has to be
 * written as null where a field is nullable.
 */
const Id = z.string().min(1).max(200);
/**
 * An empty list passes, and duplicates are neither refused nor removed.
 */
const Ids = z.array(Id).max(5000);
/**
 * AiEmployee, AssistantSettings and CheckinRules carry the same field, so a caller has the number
 * from its last read.
 */
const Version = z.number().int();

/**
 * The schedule is told apart by `mode`: 'hours' must bring a businessHoursId, 'always' need not.
 * At least one language and one channel are required, whereas the lists of queues, tools and
 * knowledge may be empty. `purpose` is the only top-level field declared optional; a department,
 * team, manager or world that does not apply is sent as null.
 */
export const HireBody = z.object({
  role: z.literal('support'),
  name: visibleName({ max: AI_LIMITS.name }),
  title: visibleName({ max: AI_LIMITS.title }),
  languages: z.array(z.enum(LANGUAGES)).min(1),
  departmentId: Id.nullable(),
  teamId: Id.nullable(),
  managerEmployeeId: Id.nullable(),
  purpose: z.string().max(AI_LIMITS.purpose).optional(),
  queueIds: Ids,
  capacity: z.object({
    text: wholeIn(AI_LIMITS.capacityText),
    voice: wholeIn(AI_LIMITS.capacityVoice),
  }),
  schedule: z.discriminatedUnion('mode', [
    z.object({ mode: z.literal('always') }),
    z.object({ mode: z.literal('hours'), businessHoursId: Id }),
  ]),
  knowledge: z.object({
    spaceIds: Ids,
    folderIds: Ids,
    fileIds: Ids,
    supportHistory: z.boolean(),
    cannedReplies: z.boolean(),
    crmContext: z.boolean(),
  }),
  autonomy: z.enum(AUTONOMY_LEVELS),
  delegationConsent: z.boolean(),
  channels: z.array(z.enum(AI_CHANNELS)).min(1),
  tools: Ids,
  escalation: z.object({
    queueId: Id.nullable(),
    userId: Id.nullable(),
    keywords: z.array(z.string().min(AI_LIMITS.keyword.min).max(AI_LIMITS.keyword.max)),
    vipCustomerIds: Ids,
    vipEscalate: z.boolean(),
    maxAiReplies: wholeIn(AI_LIMITS.replies),
  }),
  voice: z.object({ enabled: z.boolean(), voice: Id }),
  world: z.object({ worldId: Id, deskEntityId: Id, posture: z.enum(AI_POSTURES) }).nullable(),
  greeting: z.string().max(AI_LIMITS.greeting),
  tone: z.enum(AI_TONES),
  instructions: z.string().max(AI_LIMITS.instructions),
  memory: z.object({ enabled: z.boolean(), retentionDays: wholeIn(AI_LIMITS.memoryDays) }),
});

/**
 * Shares its name with the schema, which works because TypeScript keeps values and types apart: in
 * a type position HireBody means the parsed shape.
 */
export type HireBody = z.infer<typeof HireBody>;

/**
 * `partialRecord` lets sources be left out, where a plain record over an enum would demand every
 * key. A source left out counts as on in AssistantSettings, so { crm: false } reads as crm off and
 * the other six on.
 */
const SettingsBody = z.object({
  version: Version,
  ailuneEnabled: z.boolean(),
  voiceEnabled: z.boolean(),
  proactiveEnabled: z.boolean(),
  knowledgeSources: z.partialRecord(z.enum(ASSISTANT_KNOWLEDGE_SOURCES), z.boolean()),
  retentionDays: wholeIn(AI_LIMITS.retentionDays),
});

/**
 * Has the same fields as CheckinRules, so the two must change together. The option lists that
 * CheckinSettings adds are dropped in parsing when a caller sends the whole answer back. Both
 * `people` and `departments` are required even for the scope 'everyone', though they may be empty.
 */
const CheckinSettingsBody = z.object({
  version: Version,
  enabled: z.boolean(),
  timing: z.enum(['workday_start', 'fixed']),
  fixedTime: timeOfDay,
  lastCall: timeOfDay,
  scope: z.enum(['everyone', 'selected']),
  people: Ids,
  departments: Ids,
  notifyManager: z.boolean(),
  walkInOffice: z.boolean(),
});

export const AI_ADMIN_CALLS = {
  'GET ailune/settings': gives<AssistantSettings>(),
  'PUT ailune/settings': takes(SettingsBody).gives<Unread>(),
  /** @ours How many conversations a shorter keeping time would delete. */
  'GET ailune/settings/older': takes(z.object({ days: daysInAddress })).gives<{ count: number }>(),
  'GET ailune/checkins/settings': gives<CheckinSettings>(),
  'PUT ailune/checkins/settings': takes(CheckinSettingsBody).gives<CheckinSettings>(),

  'GET ailune/employees': gives<AiEmployee[]>(),
  'GET ailune/employees/options': gives<HiringOptions>(),
  'POST ailune/employees': takes(HireBody).gives<AiEmployee>(),
  /** Who only chats with the employee learns its name, and nothing of its job. */
  'GET ailune/employees/:id': gives<AiEmployee | Pick<AiEmployee, 'id' | 'name'>>(),
  'PATCH ailune/employees/:id': takes(HireBody.extend({ version: Version })).gives<Unread>(),
  'POST ailune/employees/:id/pause': gives<Unread>(),
  'POST ailune/employees/:id/resume': gives<Unread>(),
  'POST ailune/employees/:id/terminate': gives<Unread>(),
  'GET ailune/employees/:id/memories': gives<AiMemory[]>(),
  /** The memory "all" stands for every one. */
  'DELETE ailune/employees/:id/memories/:memoryId': gives<Unread>(),

  'GET ailune/world/:worldId/agents': gives<OfficeAgent[]>(),
};

export type AiAdminCalls = typeof AI_ADMIN_CALLS;
