/*
 * Binds the HTTP calls on a support conversation to the functions that carry them out, in three
 * groups: watching it, writing into it and handing it around. A route's permission is the first
 * gate; what this member may do with this conversation is settled further in, by
 * `openConversation` or by the function the handler calls. The handling routes change the record
 * first and then answer with a fresh view of it. Watching also sends signals to the desk's stream,
 * so that other open pages follow.
 */
import type { Hono } from 'hono';
import { CONVERSATION_CALLS } from '#contracts/support/conversation-calls.ts';
import { MAX_ATTACHMENT_BYTES } from '#contracts/uploads.ts';
import { conversationFor } from '#service/areas/support/conversations.ts';
import { findVisitorDraft } from '#service/areas/support/customer/customer-messages.ts';
import { conversationsOf } from '#service/areas/support/desk-records.ts';
import { readConversation } from '#service/areas/support/inbox-readers.ts';
import { announceChange, sendSignal } from '#service/areas/support/notices/desk-stream.ts';
import { download } from '#service/bytes/download.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forbidden } from '#service/frame/refusals.ts';
import { takesBase64 } from '#service/frame/request-body.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { openConversation } from './abilities.ts';
import {
  assignConversation,
  returnToAi,
  snoozeConversation,
  takeConversation,
  transferConversation,
} from './assign-and-snooze.ts';
import { keepAttachment, readAttachment, saveToFiles } from './attachments.ts';
import { detailFor, shownMessage } from './conversation-detail.ts';
import { addNote, retryMessage, sendReply, sendTemplate, startLiveSupport } from './replies.ts';
import { refuseUnseenMessages } from './unseen-messages.ts';

const ONE = 'support/conversations/:id';
const DONE = { ok: true } as const;

// What a reader may do beyond reading depends on the conversation: `openConversation` decides.
const reads = requires('support.read');

export function serveConversations(company: Hono<ServiceEnv>): void {
  serveWatching(company);
  serveWriting(company);
  serveHandling(company);
}

function serveWatching(company: Hono<ServiceEnv>): void {
  const serve = serving(company, CONVERSATION_CALLS);

  serve(`GET ${ONE}`, reads, (c, { id, input }) => detailFor(c.var, id, input));

  // Being read is kept as a number, not a time: the reader's entry becomes the count of inbound
  // messages so far. With 5 inbound messages 5 is stored, and a sixth makes the conversation
  // unread again, as the inbox list tests `inboundCount` against this entry.
  serve(`POST ${ONE}/read`, reads, (c, { id }) => {
    const { readCounts, inboundCount } = readConversation(c.var, id);
    // The spread keeps the colleagues' counts; without it, one reader would make the conversation
    // unread for everybody else.
    conversationsOf(c.var).update(id, {
      readCounts: { ...readCounts, [c.var.account.id]: inboundCount },
    });
    // For the reader's other tabs.
    announceChange(c.var, { conversationId: id, reason: 'conversation' });
    return DONE;
  });

  serve(`GET ${ONE}/draft`, reads, (c, { id }) => {
    const { conversation, abilities } = openConversation(c.var, id);
    // In a conversation that nobody has, `assignee?.userId` is undefined and equals no account, so
    // its draft is open to managers alone.
    if (!abilities.manage && conversation.assignee?.userId !== c.var.account.id) throw forbidden();
    return { draft: findVisitorDraft(c.var, id) };
  });

  serve(`POST ${ONE}/presence`, reads, (c, { id: conversationId, input: { state } }) => {
    // The result is dropped: the call is here for its refusal, which must come before the signal
    // goes out.
    openConversation(c.var, conversationId);
    const { id: userId, name } = c.var.account;
    sendSignal(c.var, { type: 'support.presence', conversationId, userId, name, state });
    return DONE;
  });

  serve(`POST ${ONE}/typing`, reads, (c, { id: conversationId, input: { active } }) => {
    openConversation(c.var, conversationId);
    const { name } = c.var.account;
    sendSignal(c.var, {
      type: 'support.typing',
      conversationId,
      actor: 'agent',
      active,
      preview: false,
      name,
    });
    return DONE;
  });

  // Registered on the router itself and not through `serve`, since it answers with the file's
  // bytes. Just `inline=1` asks for showing in place; another value, such as `true`, gives a plain
  // download.
  company.get('/support/attachments/:id', reads, (c) => {
    const { fileName: name, mimeType: type, content } = readAttachment(c.var, c.req.param('id'));
    return download(c, { name, type, content, inline: c.req.query('inline') === '1' });
  });

  // Saving puts a copy among the company's files, hence the second permission.
  serve(
    'POST support/attachments/:id/save-to-files',
    [reads, requires('files.create')],
    (c, { id }) => saveToFiles(c.var, id),
  );
}

function serveWriting(company: Hono<ServiceEnv>): void {
  const serve = serving(company, CONVERSATION_CALLS);

  // `seen` says what the agent's page had shown; `sendReply` uses it to count what arrived in the
  // meantime.
  serve(`POST ${ONE}/reply`, reads, (c, { id, input, seen }) =>
    shownMessage(sendReply(c.var, id, input, seen)),
  );
  serve(`POST ${ONE}/notes`, reads, (c, { id, input }) => shownMessage(addNote(c.var, id, input)));
  serve(`POST ${ONE}/template`, reads, (c, { id, input }) =>
    shownMessage(sendTemplate(c.var, id, input)),
  );

  // The conversation is opened, with the `note` ability, while the arguments are evaluated, so a
  // refusal comes before the file is kept.
  serve(`POST ${ONE}/attachments`, [reads, takesBase64(MAX_ATTACHMENT_BYTES)], (c, { id, input }) =>
    keepAttachment(c.var, openConversation(c.var, id, 'note').conversation.id, input),
  );

  serve(
    `POST ${ONE}/live`,
    [reads, requires('communications.support.manage')],
    (c, { id, input }) => ({
      invite: startLiveSupport(c.var, id, input.invite),
    }),
  );

  // The path names a message, not a conversation: `retryMessage` looks up the conversation it
  // belongs to and opens that.
  serve('POST support/messages/:id/retry', reads, (c, { id }) => {
    retryMessage(c.var, id);
    return DONE;
  });
}

function serveHandling(company: Hono<ServiceEnv>): void {
  const serve = serving(company, CONVERSATION_CALLS);
  // Reads the record again after the change, so that the answer carries the new assignee, queue or
  // snooze.
  const shown = (reader: MemberContext, id: string) =>
    conversationFor(reader, conversationsOf(reader).get(id));

  serve(`POST ${ONE}/take`, reads, (c, { id }) => {
    takeConversation(c.var, id);
    return shown(c.var, id);
  });

  serve(`POST ${ONE}/assign`, reads, (c, { id, input }) => {
    assignConversation(c.var, id, input);
    return shown(c.var, id);
  });

  serve(`POST ${ONE}/transfer`, reads, (c, { id, input }) => {
    transferConversation(c.var, id, input);
    return shown(c.var, id);
  });

  serve(`POST ${ONE}/snooze`, reads, (c, { id, input, seen }) => {
    // The check for unseen messages runs when the page says which inbound message it saw last; it
    // must come before the snooze, which would hide them.
    if (seen.newestInbound !== undefined)
      refuseUnseenMessages(c.var, [readConversation(c.var, id)], seen);
    snoozeConversation(c.var, id, input.until);
    return shown(c.var, id);
  });

  serve(
    'POST ailune/employees/:employeeId/conversations/:id/return',
    requires('support.approve'),
    (c, { id, employeeId }) => {
      // The path has the employee first, the function takes the conversation first.
      returnToAi(c.var, id, employeeId);
      return shown(c.var, id);
    },
  );
}
