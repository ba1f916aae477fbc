export const SUPPORT_STREAM_SCHEMA = 'velkari-support/1';

/** What the support desk's event stream tells when a conversation or a ticket has changed. */
export interface SupportChange {
  conversationId: string | null;
  ticketId?: string | null;
  /** Such as "conversation", "assignment" or "status". */
  reason: string;
  /** Present when the change may call for an agent. */
  alert?: { ai: boolean; inbound: boolean; actorId: string | null; assigneeId: string | null };
}

export type ChosenStatus = 'online' | 'away' | 'offline';

export interface AgentStatus {
  status: string;
  chosenStatus: string | null;
}

export interface SupportSearchHit {
  /** The conversation's. */
  id: string;
  subject: string | null;
  customer: { name: string | null };
  ticket: { number: number } | null;
}
