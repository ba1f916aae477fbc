/*
 * Declares the calls for agents and their presence, the inbox with its search, the website's
 * visitors, and the lists of setup records. Inputs that come from an address arrive as text, so
 * the query schemas convert numbers and booleans and fill in defaults. Changes to the setup
 * records are declared in setup-calls.ts and rule-calls.ts.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import {
  INBOX_BUCKETS,
  INBOX_SORTS,
  INBOX_VIEWS,
  type InboxAnswer,
  type SupportConversation,
} from './conversations.ts';
import type {
  BusinessHours,
  CannedReply,
  SlaPolicy,
  SupportChannel,
  SupportInbox,
  SupportQueue,
} from './desk-setup.ts';
import {
  AGENT_STATUSES,
  type AgentAvailability,
  SUPPORT_CHANNELS,
  type SupportAgent,
} from './support.ts';
import { SLA_STATES, TICKET_PRIORITIES } from './tickets.ts';
import type { VisitorList } from './website-visitors.ts';

/**
 * `capacity` may be left out but not null, although an agent's own may be null for no limit.
 */
const PresenceBody = z.object({
  status: z.enum(AGENT_STATUSES),
  capacity: z.int().min(1).max(500).optional(),
});

/**
 * Base64 turns 3 bytes into 4 characters, so a 3 MB picture needs about 4 MB here.
 */
export const PictureBody = z.object({ mimeType: z.string(), contentBase64: z.string() });

/**
 * `stringbool` reads "false" as false, where plain coercion would make any non-empty text true.
 * `bucket` has no default, so leaving it out stays distinguishable.
 */
const InboxQuery = z.object({
  view: z.enum(INBOX_VIEWS).default('all'),
  bucket: z.enum(INBOX_BUCKETS).optional(),
  sort: z.enum(INBOX_SORTS).default('recent'),
  channel: z.enum(SUPPORT_CHANNELS).optional(),
  inboxId: z.string().optional(),
  queueId: z.string().optional(),
  priority: z.enum(TICKET_PRIORITIES).optional(),
  sla: z.enum(SLA_STATES).optional(),
  tag: z.string().optional(),
  unread: z.stringbool().optional(),
  q: z.string().optional(),
  limit: z.coerce.number().optional(),
  cursor: z.string().optional(),
});

/**
 * The parsed side, where `view` and `sort` are always set.
 */
export type InboxFilter = z.output<typeof InboxQuery>;

/**
 * Absent gives 200, also the maximum; "50" becomes 50, while "0" and "201" are refused.
 */
const VisitorQuery = z.object({ limit: z.coerce.number().int().min(1).max(200).default(200) });

/** The agents, and the lists that every page of the desk reads. */
export const SUPPORT_CALLS = {
  'GET support/agents': gives<SupportAgent[]>(),
  'POST support/agents/me': takes(PresenceBody).gives<Unread>(),
  'POST support/agents/me/heartbeat': gives<AgentAvailability>(),
  'PUT support/agents/:userId/photo': takes(PictureBody).gives<{ photoUrl: string | null }>(),
  'DELETE support/agents/:userId/photo': gives<Unread>(),

  'GET support/inbox': takes(InboxQuery).gives<InboxAnswer>(),
  'GET support/search': takes(z.object({ q: z.string().default('') })).gives<
    SupportConversation[]
  >(),
  'GET support/visitors': takes(VisitorQuery).gives<VisitorList>(),

  'GET support/inboxes': gives<SupportInbox[]>(),
  'GET support/queues': gives<SupportQueue[]>(),
  'GET support/slas': gives<SlaPolicy[]>(),
  'GET support/business-hours': gives<BusinessHours[]>(),
  'GET support/channels': gives<SupportChannel[]>(),
  'GET support/canned-replies': gives<CannedReply[]>(),
};

export type SupportCalls = typeof SUPPORT_CALLS;
