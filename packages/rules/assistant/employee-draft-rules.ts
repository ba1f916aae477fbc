/*
 * Holds the rules for the form that hires or edits an AI employee. A flat draft comes either from
 * newEmployeeDraft or from an existing employee through draftFromEmployee, with empty strings
 * standing for missing ids. validateEmployeeDraft runs the CHECKS table over it and reports at
 * most one issue per area. hirePayload then turns the draft into the nested request body, and
 * updatePayload builds on that body. The payload functions do not validate, so a caller has to do
 * that first.
 */
import type { HireBody } from '#contracts/assistant/ai-admin-calls.ts';
import {
  AI_CHANNELS,
  AI_TONES,
  type AiChannel,
  type AiEmployee,
  type AiPosture,
  type AiTone,
  type Autonomy,
  type HiringOptions,
} from '#contracts/assistant/ai-employees.ts';
import { AI_LIMITS } from '#contracts/assistant/assistant-limits.ts';
import { LANGUAGES, type Language } from '#contracts/language.ts';
import { isWholeIn } from '#contracts/whole-range.ts';

/**
 * Used for a new draft and again in hirePayload when the title was cleared, so both give the same
 * title.
 */
const DEFAULT_TITLE = 'AI Support Specialist';
const DEFAULT_REPLIES = 12;

/** What every form of an employee edits. An id is empty where nothing is chosen. */
export type AiEmployeeDraft = ReturnType<typeof newEmployeeDraft>;

/**
 * The return type of this function is the draft type, so a field added here must also be supplied
 * by draftFromEmployee. The casts widen single literals and empty arrays to what the form may
 * later hold. Without options there are no tools, the voice is 'marin' and no world is chosen;
 * with them, every offered tool starts switched on and the first voice and world are preselected.
 */
export function newEmployeeDraft(options?: HiringOptions | null) {
  return {
    role: 'support' as const,
    name: '',
    title: DEFAULT_TITLE,
    languages: ['ar', 'en'] as Language[],
    departmentId: '',
    teamId: '',
    managerEmployeeId: '',
    purpose: '24/7 customer support on Velkari Support.',
    greeting: '',
    tone: 'professional' as AiTone,
    instructions: '',
    queueIds: [] as string[],
    channels: [...AI_CHANNELS] as AiChannel[],
    capacityText: 20,
    capacityVoice: 1,
    scheduleMode: 'always' as 'always' | 'hours',
    businessHoursId: '',
    spaceIds: [] as string[],
    folderIds: [] as string[],
    fileIds: [] as string[],
    supportHistory: true,
    cannedReplies: true,
    crmContext: true,
    autonomy: 'supervised' as Autonomy,
    delegationConsent: false,
    tools: options?.tools.map(({ key }) => key) ?? [],
    escalationQueueId: '',
    escalationUserId: '',
    keywords: '',
    vipEscalate: true,
    maxAiReplies: DEFAULT_REPLIES,
    voiceEnabled: false,
    voice: options?.voices[0] ?? 'marin',
    worldEnabled: false,
    worldId: options?.worlds[0]?.id ?? '',
    deskEntityId: '',
    posture: 'seated' as AiPosture,
    memoryEnabled: false,
    retentionDays: 30,
  };
}

/**
 * Flattens the employee and turns absent ids into empty strings. The purpose starts blank, so an
 * update leaves it out unless one is typed. Consent counts as given only if the employee acts
 * alone and has at least one delegation.
 */
export function draftFromEmployee(employee: AiEmployee): AiEmployeeDraft {
  const { knowledge, escalation, schedule, world, autonomy } = employee;
  // An entry of another type, or one without an id, yields an empty array, which flatMap drops.
  // Entries folder 'f1' and folder null therefore give ['f1'].
  const idsOf = (type: string) => knowledge.flatMap((one) => (one.type === type && one.id) || []);
  // For the sources that are plain switches, the presence of an entry is enough and its id is not
  // looked at.
  const knows = (type: string) => knowledge.some((one) => one.type === type);
  return {
    role: 'support',
    name: employee.name,
    title: employee.title,
    languages: among(LANGUAGES, employee.languages),
    departmentId: employee.department?.id ?? '',
    teamId: employee.team?.id ?? '',
    managerEmployeeId: employee.manager?.id ?? '',
    purpose: '',
    greeting: employee.greeting,
    tone: among(AI_TONES, [employee.tone])[0] ?? 'professional',
    instructions: employee.instructions,
    queueIds: employee.queues.map(({ id }) => id),
    channels: among(AI_CHANNELS, employee.channels),
    capacityText: employee.concurrency.text,
    capacityVoice: employee.concurrency.voice,
    scheduleMode: schedule?.mode === 'hours' ? 'hours' : 'always',
    businessHoursId: schedule?.businessHoursId ?? '',
    spaceIds: idsOf('knowledge_space'),
    folderIds: idsOf('folder'),
    fileIds: idsOf('file'),
    supportHistory: knows('support_history'),
    cannedReplies: knows('canned_replies'),
    crmContext: knows('crm_context'),
    autonomy,
    delegationConsent: autonomy === 'autonomous_low_risk' && employee.delegations.length > 0,
    tools: [...employee.tools],
    escalationQueueId: escalation.queueId ?? '',
    escalationUserId: escalation.userId ?? '',
    keywords: escalation.keywords.join(', '),
    vipEscalate: escalation.vipEscalate ?? true,
    maxAiReplies: escalation.maxAiReplies ?? DEFAULT_REPLIES,
    voiceEnabled: employee.voice.enabled,
    voice: employee.voice.voice,
    worldEnabled: Boolean(world),
    worldId: world?.worldId ?? '',
    deskEntityId: world?.deskEntityId ?? '',
    posture: world?.posture === 'standing' ? 'standing' : 'seated',
    memoryEnabled: employee.memory.enabled,
    retentionDays: employee.memory.retentionDays,
  };
}

/**
 * Narrows loose strings to a known union without a cast. Unknown values vanish, while the order
 * and any repeats of `values` stay: ['en', 'xx', 'ar'] against the languages gives ['en', 'ar'].
 */
function among<Known extends string>(known: readonly Known[], values: string[]): Known[] {
  return values.flatMap((value) => known.filter((one) => one === value));
}

/**
 * Splits at Latin and Arabic commas and at line breaks. Empty pieces are dropped, so the gap
 * inside "\r\n" or between two commas adds no keyword. Repeated keywords are kept. Validation and
 * payload share this, so the lengths checked are those of the keywords sent.
 */
function splitKeywords(text: string): string[] {
  return text
    .split(/[,\n\r،]/)
    .map((keyword) => keyword.trim())
    .filter(Boolean);
}

/** Of two problems in one area the earlier counts. */
const CHECKS = [
  ['identity', 'errNameRequired', (draft) => !draft.name.trim()],
  ['identity', 'errLanguageRequired', (draft) => draft.languages.length === 0],
  ['support', 'errChannelRequired', (draft) => draft.channels.length === 0],
  [
    'support',
    'errHoursRequired',
    (draft) => draft.scheduleMode === 'hours' && !draft.businessHoursId,
  ],
  ['autonomy', 'errConsentRequired', (draft) => actsAlone(draft) && !draft.delegationConsent],
  [
    'escalation',
    'errKeywords',
    (draft) =>
      splitKeywords(draft.keywords).some(({ length }) => !isWholeIn(length, AI_LIMITS.keyword)),
  ],
  ['world', 'errWorldRequired', (draft) => draft.worldEnabled && !draft.worldId],
  ['world', 'errPosition', (draft) => draft.worldEnabled && !draft.deskEntityId],
  ['memory', 'errRetention', (draft) => !isWholeIn(draft.retentionDays, AI_LIMITS.memoryDays)],
] as const satisfies readonly [string, string, (draft: AiEmployeeDraft) => boolean][];

/**
 * Both unions are read from the table, which keeps its literal types through `as const`. A new row
 * in CHECKS extends them by itself.
 */
export type IssueArea = (typeof CHECKS)[number][0];
type IssueKey = (typeof CHECKS)[number][1];
export type DraftIssues = Partial<Record<IssueArea, IssueKey>>;

export function validateEmployeeDraft(draft: AiEmployeeDraft): DraftIssues {
  const issues: DraftIssues = {};
  // `??=` keeps the first issue of an area, so the row order in CHECKS is the priority. With no
  // channels and hours mode without an id, support gets errChannelRequired and errHoursRequired is
  // passed over.
  for (const [area, key, isWrong] of CHECKS) if (isWrong(draft)) issues[area] ??= key;
  return issues;
}

/**
 * Follows the order of `areas`, not that of CHECKS: for ['memory', 'identity'] with issues in
 * both, the memory issue is returned. With no areas, or none with an issue, the result is
 * undefined.
 */
export function firstIssue(issues: DraftIssues, areas: readonly IssueArea[] = []) {
  return areas.map((area) => issues[area]).find(Boolean);
}

/**
 * Decides both when consent is demanded and when it is sent, so the check and the payload cannot
 * drift apart.
 */
export function actsAlone({ autonomy }: AiEmployeeDraft): boolean {
  return autonomy === 'autonomous_low_risk';
}

/**
 * Empty ids become null, and settings that are switched off are neutralised whatever the draft
 * still holds. Hours mode without an id falls back to 'always', and a preselected worldId is
 * ignored while the world is off. A desk id is not checked here; validation is what demands one.
 */
export function hirePayload(draft: AiEmployeeDraft): HireBody {
  const { businessHoursId, worldId, deskEntityId, posture } = draft;
  const { spaceIds, folderIds, fileIds, supportHistory, cannedReplies, crmContext } = draft;
  // Once trimmed, a blank purpose is an empty string, and spreading that adds no property, so the
  // key is absent and not sent as ''.
  const purpose = draft.purpose.trim();
  return {
    role: draft.role,
    name: draft.name.trim(),
    title: draft.title.trim() || DEFAULT_TITLE,
    languages: draft.languages,
    departmentId: draft.departmentId || null,
    teamId: draft.teamId || null,
    managerEmployeeId: draft.managerEmployeeId || null,
    ...(purpose && { purpose }),
    queueIds: draft.queueIds,
    capacity: { text: draft.capacityText, voice: draft.capacityVoice },
    schedule:
      draft.scheduleMode === 'hours' && businessHoursId
        ? { mode: 'hours', businessHoursId }
        : { mode: 'always' },
    knowledge: { spaceIds, folderIds, fileIds, supportHistory, cannedReplies, crmContext },
    autonomy: draft.autonomy,
    delegationConsent: actsAlone(draft) && draft.delegationConsent,
    channels: draft.channels,
    tools: draft.tools,
    escalation: {
      queueId: draft.escalationQueueId || null,
      userId: draft.escalationUserId || null,
      keywords: splitKeywords(draft.keywords),
      vipCustomerIds: [],
      vipEscalate: draft.vipEscalate,
      maxAiReplies: draft.maxAiReplies,
    },
    voice: { enabled: draft.voiceEnabled, voice: draft.voice },
    world: draft.worldEnabled && worldId ? { worldId, deskEntityId, posture } : null,
    greeting: draft.greeting,
    tone: draft.tone,
    instructions: draft.instructions,
    memory: { enabled: draft.memoryEnabled, retentionDays: draft.retentionDays },
  };
}

/** No form edits the VIP customers, so they go back as they came. */
export function updatePayload(
  draft: AiEmployeeDraft,
  { escalation, version }: Pick<AiEmployee, 'escalation' | 'version'>,
) {
  const body = hirePayload(draft);
  const vipCustomerIds = escalation.vipCustomerIds ?? [];
  // The later spread matters: the body carries an empty VIP list, which must be overridden after
  // its own escalation fields are copied. The other escalation fields come from the draft.
  return { ...body, escalation: { ...body.escalation, vipCustomerIds }, version };
}
