// The desk's vocabulary and its stream. Every company page loads this file: no schemas here.
// All times are ISO texts with milliseconds, since the desk orders records by comparing them.

export const SUPPORT_STREAM_SCHEMA = 'velkari-support/1';

export const SUPPORT_TAG_PATTERN = /^[\p{L}\p{N}][\p{L}\p{N}_-]{0,39}$/u;

export const SUPPORT_PICTURE_TYPES: readonly string[] = ['image/png', 'image/jpeg', 'image/webp'];

export const SUPPORT_CHANNELS = ['web', 'whatsapp', 'instagram', 'messenger', 'email'] as const;

export const AGENT_STATUSES = ['online', 'away', 'busy', 'offline'] as const;

export const PRESENCE_STATES = ['viewing', 'typing', 'left'] as const;

export const VISITOR_EVENTS = ['arrived', 'page', 'left'] as const;

export const TYPING_ACTORS = ['visitor', 'agent'] as const;

export type ChannelType = (typeof SUPPORT_CHANNELS)[number];

export type AgentStatus = (typeof AGENT_STATUSES)[number];

export type PresenceState = (typeof PRESENCE_STATES)[number];

/** What the support desk's event stream tells when a conversation or a ticket has changed. */
export interface SupportChange {
  conversationId: string | null;
  ticketId?: string | null;
  /** "conversation", "ticket", "assignment" or "status". */
  reason: string;
  /** Present when the change may call for an agent. */
  alert?: { ai: boolean; inbound: boolean; actorId: string | null; assigneeId: string | null };
}

export interface PresenceSignal {
  type: 'support.presence';
  conversationId: string;
  userId: string;
  name: string | null;
  state: PresenceState;
}

export interface VisitorSignal {
  type: 'support.visitor';
  visitId: string;
  event: (typeof VISITOR_EVENTS)[number];
}

export interface TypingSignal {
  type: 'support.typing';
  conversationId: string;
  actor: (typeof TYPING_ACTORS)[number];
  active: boolean;
  /** Whether there is a draft to fetch. */
  preview: boolean;
  name: string | null;
}

/** What passes without changing a conversation or a ticket. */
export type SupportSignal = PresenceSignal | VisitorSignal | TypingSignal;

export type ChangeEvent = SupportChange & { type: 'support.changed' };

export type SupportEvent = (ChangeEvent | SupportSignal) & { v: string };

/** Who has a conversation or a ticket: an AI Employee by `id`, a person by `userId`. */
export interface SupportHandler {
  kind: 'human' | 'ai_agent';
  id: string | null;
  userId: string | null;
  name: string;
}

export interface SupportActor {
  kind: 'customer' | 'agent' | 'ai_agent' | 'system';
  name: string | null;
  userId: string | null;
  agentId?: string;
}

export interface AgentAvailability {
  /** What customers see. */
  status: AgentStatus;
  chosenStatus: AgentStatus | null;
}

export interface SupportAgent extends SupportHandler, AgentAvailability {
  photoUrl: string | null;
  activeCount: number;
  /** Null for no limit. */
  capacity: number | null;
  queues: string[];
  /** Why an AI Employee is unavailable. */
  aiReason: string | null;
  lastSeenAt: string | null;
  lastActivityAt: string | null;
}
