import type { Open } from '#contracts/open-set.ts';

export interface AssistantStatus {
  available: boolean;
  /** The platform has an AI provider. */
  configured: boolean;
  /** The company has not turned the assistant off. */
  enabled: boolean;
  voice: boolean;
  /** AI employees can be hired. */
  workforceReady: boolean;
  canApprove: boolean;
  pendingApprovals: number;
}

export interface AssistantAgent {
  id: string;
  kind: Open<'assistant' | 'employee'>;
  name: string;
}

export interface AssistantThread {
  id: string;
  title: string;
  /** A thread with a slot is pinned. */
  slot: 'daily_briefing' | null;
  agent: AssistantAgent;
  lastMessageAt: string;
}

export interface Citation {
  type: string;
  id: string;
  label: string;
  /** In a message a path below the company's home; in an approval a whole path. */
  href?: string;
}

export type ActionRisk = 'read' | 'low' | 'medium' | 'high' | 'critical';
export type Decision = 'approved' | 'rejected';
export type Feedback = 1 | -1 | null;

export interface AssistantAction {
  /** Without it the action cannot be decided. */
  id?: string;
  summary: string;
  /** "pending", "done", "rejected", "failed", or another word of the service. */
  status: string;
  risk?: ActionRisk;
}

export interface AssistantMessage {
  id: string;
  role: 'user' | 'assistant';
  body: string;
  createdAt: string;
  /** "complete", "stopped", or another word for an answer that did not complete. */
  status: string;
  citations: Citation[];
  actions: AssistantAction[];
  feedback: Feedback;
  errorCode: string | null;
}

/** What a question is about. */
export interface AskPage {
  entityType?: string;
  entityId?: string;
  route?: string;
}

export interface AskRequest {
  threadId?: string;
  agentId?: string;
  text: string;
  /** New for every question; it is also the idempotency key. */
  requestId: string;
  page?: AskPage;
}

export type AskEvent =
  | { type: 'thread'; threadId: string; created: boolean }
  | { type: 'delta'; text: string }
  | { type: 'tool'; key: string }
  | { type: 'done'; message: AssistantMessage }
  | { type: 'error'; message: string };

export type ApprovalStatus =
  'pending' | 'requested' | 'approved' | 'executed' | 'rejected' | 'failed';

export interface AssistantApproval {
  id: string;
  summary: string;
  agent: AssistantAgent;
  tool: string;
  risk: ActionRisk;
  status: ApprovalStatus;
  createdAt: string;
  reason: string | null;
  expectedEffect: string | null;
  requestedBy: string | null;
  decidedAt: string | null;
  errorCode: string | null;
  sources: Citation[];
  canDecide: boolean;
  /** Approved, but interrupted while it was carried out. */
  canRetry: boolean;
}

export interface DailyBriefing {
  /** By the company. */
  allowed: boolean;
  configured: boolean;
  /** By the member. */
  enabled: boolean;
  hour: number;
  timezone: string;
  last: { status: string; threadId: string | null; day: string; reason: string | null } | null;
}

export const ASSISTANT_KNOWLEDGE_SOURCES = [
  'knowledge',
  'files',
  'tasks',
  'projects',
  'crm',
  'support',
  'meetings',
] as const;

export type KnowledgeSource = (typeof ASSISTANT_KNOWLEDGE_SOURCES)[number];

export interface AssistantSettings {
  version: number;
  ailuneEnabled: boolean;
  voiceEnabled: boolean;
  proactiveEnabled: boolean;
  /** A missing source counts as on. */
  knowledgeSources: Partial<Record<KnowledgeSource, boolean>>;
  retentionDays: number;
}
