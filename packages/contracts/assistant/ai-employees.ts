/*
 * Gives the words and shapes of AI employees as they are read. The exported const lists feed the
 * union types here and the zod enums of HireBody, so a new word reaches both at once.
 * HiringOptions offers the choices whose ids go into HireBody, AiEmployee is the full record that
 * comes back, and OfficeAgent is the slimmer view of a figure in an office.
 */
import type { LivePosition } from '#contracts/office/live.ts';
import type { ActionRisk, AssistantAgent } from './assistant.ts';

export const AI_CHANNELS = ['web', 'email', 'whatsapp', 'instagram', 'messenger'] as const;
export const AI_TONES = ['professional', 'friendly', 'concise'] as const;
export const AUTONOMY_LEVELS = ['draft_only', 'supervised', 'autonomous_low_risk'] as const;
export const AI_POSTURES = ['seated', 'standing'] as const;
export const DEFAULT_AI_AVATAR = 'ailune-v1';

export type AiChannel = (typeof AI_CHANNELS)[number];
export type AiTone = (typeof AI_TONES)[number];
export type Autonomy = (typeof AUTONOMY_LEVELS)[number];
export type AiPosture = (typeof AI_POSTURES)[number];
/**
 * The words match the ends of the POST paths below `ailune/employees/:id`, so a new one needs a
 * call there too.
 */
export type LifecycleAction = 'pause' | 'resume' | 'terminate';

/**
 * Tells of the employment and not of presence: AgentPresence has a shorter list of its own, and an
 * employee carries both.
 */
type EmploymentStatus =
  'draft' | 'active' | 'paused' | 'provider_unavailable' | 'disabled' | 'terminated';

export interface Named {
  id: string;
  name: string;
}

export interface AgentPresence {
  status: 'online' | 'paused' | 'offline';
  reason: string | null;
  providerHealth: string;
}

export interface AiDesk {
  worldId: string;
  deskEntityId: string;
  posture: AiPosture;
}

export interface Delegation {
  scope: string;
  grantedBy: string | null;
  grantedAt: string;
}

/**
 * Has the same field names as `escalation` in HireBody, so an edit needs no renaming for this
 * part.
 */
interface AiEscalation {
  queueId: string | null;
  userId: string | null;
  keywords: string[];
  vipCustomerIds: string[];
  vipEscalate: boolean;
  maxAiReplies: number;
}

/**
 * Sending an employee back as a HireBody takes a conversion: `department` becomes `departmentId`,
 * `queues` become `queueIds`, `concurrency` becomes `capacity`, and the flat `knowledge` list
 * splits into lists of ids and flags.
 */
export interface AiEmployee extends Named {
  title: string;
  avatar: string | null;
  employmentStatus: EmploymentStatus;
  pauseReason: string | null;
  presence: AgentPresence;
  autonomy: Autonomy;
  department: Named | null;
  team: Named | null;
  manager: Named | null;
  /**
   * Plain strings, as are `tone` and `channels`, so a value needs a check before it is used as a
   * Language, AiTone or AiChannel.
   */
  languages: string[];
  greeting: string;
  tone: string;
  instructions: string;
  queues: Named[];
  channels: string[];
  concurrency: { text: number; voice: number };
  /**
   * Looser than in HireBody: the type does not tie `businessHoursId` to a mode, and the whole
   * schedule can be null.
   */
  schedule: { mode: string; businessHoursId?: string } | null;
  /** What is switched on as a whole has no id, and what the reader may not open an empty name. */
  knowledge: { type: string; id?: string; name: string }[];
  delegations: Delegation[];
  tools: string[];
  escalation: AiEscalation;
  voice: { enabled: boolean; voice: string };
  world: AiDesk | null;
  memory: { enabled: boolean; retentionDays: number };
  permissions: string[];
  usage: {
    activeConversations: number;
    outcomesThisMonth: number;
    repliesThisMonth: number;
    escalationsThisMonth: number;
  };
  hiredAt: string | null;
  createdAt: string;
  /**
   * The PATCH of an employee has to carry a version.
   */
  version: number;
}

export interface HiringOptions {
  /** Hiring is open on the platform. */
  workforceReady: boolean;
  departments: Named[];
  teams: Named[];
  queues: Named[];
  knowledgeSpaces: Named[];
  folders: Named[];
  files: Named[];
  tools: { key: string; risk: ActionRisk }[];
  voices: string[];
  worlds: (Named & { desks: Named[] })[];
  /**
   * HireBody asks for both kinds of id, `managerEmployeeId` and the `userId` of the escalation. A
   * member whose `employeeId` is null has none to give for the first.
   */
  members: { userId: string; name: string; employeeId: string | null }[];
}

export interface AiMemory {
  id: string;
  fact: string;
  sourceType: string;
  lastConfirmedAt: string;
  expiresAt: string;
}

/** Ailune or an AI employee, as a figure in an office. */
export interface OfficeAgent extends AssistantAgent {
  id: string;
  title: string;
  status: AgentPresence['status'];
  /** It takes voice calls. */
  voice: boolean;
  worldId: string;
  avatar: string;
  position: LivePosition;
  /** In degrees. */
  rotation: number;
  floorId: string;
  posture: AiPosture;
  deskEntityId: string | null;
}
