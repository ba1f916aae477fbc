/*
 * Declares the calls around one support conversation: reading it, answering, handing it on, and
 * managing the identity on its other side. Bodies are checked by the schemas here, and `gives`
 * names the type of the answer; many calls give `Unread`. Reply and snooze are additionally
 * wrapped in `seeing` with NewestInbound, unlike notes and templates. These are plain objects, so
 * unknown keys are dropped, not refused.
 */
import { z } from 'zod';
import { gives, seeing, takes, type Unread } from '#contracts/calls.ts';
import { NewCustomer } from '#contracts/customers/customer-calls.ts';
import { MAX_FILE_NAME_LENGTH } from '#contracts/uploads.ts';
import type {
  ConversationDetail,
  LiveInvite,
  SupportAttachment,
  VisitorDraft,
} from './conversations.ts';
import { PRESENCE_STATES } from './support.ts';
import { MAX_ATTACHMENTS, MAX_MESSAGE_LENGTH, MAX_REASON_LENGTH } from './support-limits.ts';
import { NewestInbound } from './ticket-calls.ts';

/**
 * Optional, and a blank one passes as an empty string. Erasing an identity does not use this: it
 * demands a reason of at least five characters after trimming.
 */
const Reason = z.string().trim().max(MAX_REASON_LENGTH).optional();
const ClientId = z.string().min(1).max(80);

/**
 * The base of replies and notes. Trimming comes before the minimum, so a body of blanks is refused
 * even when files are attached. Without attachments the parsed value still holds an empty list.
 */
const Message = z.object({
  body: z.string().trim().min(1).max(MAX_MESSAGE_LENGTH),
  clientId: ClientId,
  attachmentIds: z.array(z.string()).max(MAX_ATTACHMENTS).default([]),
});

/** Only the shapes: the limits are the composer's own rule. */
const Addition = z.discriminatedUnion('kind', [
  z.object({
    kind: z.literal('quick_replies'),
    options: z.array(z.object({ id: z.string(), label: z.string() })),
  }),
  z.object({
    kind: z.literal('articles'),
    items: z.array(z.object({ id: z.string().max(80), title: z.string() })),
  }),
  z.object({
    kind: z.literal('links'),
    items: z.array(z.object({ label: z.string(), url: z.string() })),
  }),
]);

/**
 * `content` holds at most one addition, and its `kind` decides which shape is checked:
 * "quick_replies" needs `options`, the other two need `items`. An addition does not replace the
 * text, since `body` stays required.
 */
export const ReplyBody = Message.extend({
  cannedReplyId: z.string().optional(),
  content: Addition.optional(),
});

/**
 * Adds up to 50 mentions to the message; an absent list becomes an empty one.
 */
export const NoteBody = Message.extend({ mentions: z.array(z.string()).max(50).default([]) });

/**
 * Has no text of its own, only the template's name, language and parameters. A parameter that is
 * blank after trimming is refused, but the list may be empty for a template without placeholders.
 */
export const TemplateBody = z.object({
  clientId: ClientId,
  template: z.object({
    name: z.string(),
    language: z.string(),
    parameters: z.array(z.string().trim().min(1).max(1024)),
  }),
});

export const AttachmentBody = z.object({
  name: z.string().min(1).max(MAX_FILE_NAME_LENGTH),
  mimeType: z.string().max(200),
  contentBase64: z.string(),
});

/**
 * Null is accepted for the assignee, yet the key must be sent. The kind falls back to "human", so
 * giving a conversation to an AI agent requires "ai_agent" to be stated.
 */
export const AssignBody = z.object({
  assigneeId: z.string().nullable(),
  assigneeKind: z.enum(['human', 'ai_agent']).default('human'),
  reason: Reason,
});

/**
 * Every key is optional, so the schema itself does not demand a queue or an inbox.
 */
export const TransferBody = z.object({
  queueId: z.string().optional(),
  inboxId: z.string().optional(),
  note: z.string().trim().max(2000).optional(),
});

/**
 * Read from a query, so the text "50" is coerced to a number before the range of 1 to 200 applies.
 * Without `before` or `limit`, the page size is still 50.
 */
const MessagePage = z.object({
  before: z.string().optional(),
  limit: z.coerce.number().int().min(1).max(200).default(50),
});

/** One conversation, its files, and the person on its other side. */
export const CONVERSATION_CALLS = {
  'GET support/conversations/:id': takes(MessagePage).gives<ConversationDetail>(),
  'GET support/conversations/:id/draft': gives<{ draft: VisitorDraft | null }>(),
  'POST support/conversations/:id/read': gives<Unread>(),
  'POST support/conversations/:id/typing': takes(z.object({ active: z.boolean() })).gives<Unread>(),
  'POST support/conversations/:id/presence': takes(
    z.object({ state: z.enum(PRESENCE_STATES) }),
  ).gives<Unread>(),

  'POST support/conversations/:id/reply': seeing(NewestInbound, takes(ReplyBody).gives<Unread>()),
  'POST support/conversations/:id/notes': takes(NoteBody).gives<Unread>(),
  'POST support/conversations/:id/template': takes(TemplateBody).gives<Unread>(),
  'POST support/conversations/:id/live': takes(z.object({ invite: z.boolean() })).gives<{
    invite: LiveInvite | null;
  }>(),
  'POST support/messages/:id/retry': gives<Unread>(),

  'POST support/conversations/:id/attachments': takes(AttachmentBody).gives<SupportAttachment>(),
  'POST support/attachments/:id/save-to-files': gives<{ name: string }>(),

  'POST support/conversations/:id/take': gives<Unread>(),
  'POST support/conversations/:id/assign': takes(AssignBody).gives<Unread>(),
  'POST support/conversations/:id/transfer': takes(TransferBody).gives<Unread>(),
  'POST support/conversations/:id/snooze': seeing(
    NewestInbound,
    takes(z.object({ until: z.iso.datetime().nullable() })).gives<Unread>(),
  ),
  'POST ailune/employees/:employeeId/conversations/:id/return': gives<Unread>(),

  'POST support/identities/:id/link-customer': takes(
    z.object({ customerId: z.string().nullable() }),
  ).gives<Unread>(),
  'POST support/identities/:id/create-customer': takes(NewCustomer).gives<Unread>(),
  'POST support/identities/:id/merge': takes(
    z.object({ targetIdentityId: z.string(), reason: Reason }),
  ).gives<Unread>(),
  'POST support/identities/:id/block': takes(z.object({ blocked: z.boolean() })).gives<Unread>(),
  'POST support/identities/:id/erase': takes(
    z.object({ reason: z.string().trim().min(5).max(MAX_REASON_LENGTH) }),
  ).gives<Unread>(),
};

/**
 * Derived from the object above, so a changed body or answer shows up as a type error wherever
 * this type is relied on.
 */
export type ConversationCalls = typeof CONVERSATION_CALLS;
