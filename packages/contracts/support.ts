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
