import { SUPPORT_CHANNELS, type SupportActor, type SupportHandler } from './support.ts';

export const TICKET_STATUSES = ['open', 'in_progress', 'waiting', 'resolved', 'closed'] as const;
export const TICKET_PRIORITIES = ['low', 'normal', 'high', 'urgent'] as const;
export const SLA_STATES = ['none', 'healthy', 'at_risk', 'breached', 'paused', 'met'] as const;
export const TICKET_CHANNELS = [...SUPPORT_CHANNELS, 'manual', 'live'] as const;
export const SLA_FILTERS = ['healthy', 'at_risk', 'breached'] as const;
export const TICKET_SORTS = ['updated', 'created', 'priority', 'due'] as const;

export type TicketStatus = (typeof TICKET_STATUSES)[number];
export type Priority = (typeof TICKET_PRIORITIES)[number];
export type SlaState = (typeof SLA_STATES)[number];

/** Of a ticket for which nobody chose one. */
export const USUAL_TICKET_PRIORITY: Priority = 'normal';

interface TicketSla {
  state: SlaState;
  firstResponseDueAt: string | null;
  firstResponseAt: string | null;
  resolutionDueAt: string | null;
}

export interface SupportTicket {
  id: string;
  number: number;
  subject: string;
  status: TicketStatus;
  priority: Priority;
  queueId: string | null;
  assignee: SupportHandler | null;
  slaId: string | null;
  tags: string[];
  channelType: (typeof TICKET_CHANNELS)[number];
  conversationId: string | null;
  customerName: string | null;
  /** Set when a customer record is linked. */
  customerId: string | null;
  mergedIntoId: string | null;
  sla: TicketSla;
  csat: { score: number; comment: string; at: string } | null;
  reopenedCount: number;
  createdAt: string;
  updatedAt: string;
  resolvedAt: string | null;
  closedAt: string | null;
  version: number;
}

export type TicketEventType =
  | 'created'
  | 'status_changed'
  | 'assigned'
  | 'unassigned'
  | 'transferred'
  | 'note_added'
  | 'routed'
  | 'reopened'
  | 'sla_at_risk'
  | 'sla_breached'
  | 'merged_into'
  | 'merged_from'
  | 'task_created'
  | 'live_session_started'
  | 'csat_requested'
  | 'csat_received'
  | 'customer_linked'
  | 'description'
  | 'macro_applied'
  | 'offline_message'
  | 'updated';

/** Which fields there are depends on the event's type. */
export interface TicketEventPayload {
  number?: number;
  /** Statuses, or the keys of handlers. */
  from?: string | null;
  to?: string | null;
  fromKind?: SupportHandler['kind'];
  toKind?: SupportHandler['kind'];
  /** Of an assignment "take", "auto" or "return"; of a merge the merged ticket's id. */
  source?: string;
  takeover?: boolean;
  reason?: string;
  priority?: Priority;
  queueId?: string | null;
  toQueue?: string | null;
  tags?: string[];
  fields?: string[];
  bulk?: boolean;
  name?: string;
  score?: number;
  resolution?: boolean;
  invited?: boolean;
  channel?: string;
  body?: string;
  target?: string;
}

/** One line in the history of a ticket and its conversation. */
export interface TicketEvent {
  id: string;
  type: TicketEventType;
  at: string;
  actor: SupportActor;
  payload: TicketEventPayload;
}

export interface TicketAnswer {
  ticket: SupportTicket;
  /** Oldest first. */
  events: TicketEvent[];
}
