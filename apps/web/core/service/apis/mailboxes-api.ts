/*
 * Gathers the mailbox operations of a company from several contracts into one object. Each group
 * of operations receives a caller already bound to its contract, and `messageOperations` also
 * receives a function that yields the scope of one mailbox, for building addresses. Personal and
 * general operations lie flat on the result, while those for company mailboxes are nested under
 * `company`.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import { type Caller, callsIn } from '#contracts/calling/caller.ts';
import type { AccountCalls } from '#contracts/mailbox/account-calls.ts';
import type { HandOffCalls } from '#contracts/mailbox/hand-off-calls.ts';
import type { ReadingCalls } from '#contracts/mailbox/reading-calls.ts';
import type { WritingCalls } from '#contracts/mailbox/writing-calls.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

/**
 * Gives the scope of a single mailbox, so that a group can build addresses below it without
 * knowing the prefix.
 */
type MailboxScope = (mailbox: string) => ApiScope;

/**
 * The company group must stay nested: its `list`, `connectImap` and `disconnect` would otherwise
 * replace the members of the same name spread before it.
 */
export function mailboxesApi(company: ApiScope) {
  const api = company.under('mailboxes');
  // The slash is needed because `api` ends without one: `m1` gives `mailboxes/m1`, and the paths
  // used on that scope start with a slash in turn.
  const box: MailboxScope = (mailbox) => api.under(encoded`/${mailbox}`);
  return {
    ...connectionOperations(callsIn<AccountCalls>(company)),
    ...readingOperations(callsIn<ReadingCalls>(company)),
    ...messageOperations(box, callsIn<HandOffCalls>(company)),
    ...draftOperations(callsIn<WritingCalls>(company)),
    company: companyMailboxOperations(callsIn<AccountCalls>(company)),
  };
}

/**
 * Callers bound to `AccountCalls` serve this group and the company group alike; the routes here
 * leave out the `company/` segment.
 */
function connectionOperations(call: Caller<AccountCalls>) {
  return {
    startPersonalOAuth: call('POST mailboxes/personal/oauth/:provider/start'),
    // Takes neither provider nor mailbox, so the flow id alone has to tell which connection is
    // being completed.
    completeOAuth: (flowId: string) => call('POST mailboxes/oauth/complete')({ flowId }),
    discoverImap: (address: string) => call('POST mailboxes/imap/discover')({ address }),
    connectPersonalImap: call('POST mailboxes/personal/imap'),
    startConnectOAuth: call('POST mailboxes/:mailboxId/connect/oauth/start'),
    connectImap: call('POST mailboxes/:mailboxId/connect/imap'),
    disconnect: call('POST mailboxes/:mailboxId/disconnect'),
    settings: call('PATCH mailboxes/:mailboxId/settings'),
  };
}

function readingOperations(call: Caller<ReadingCalls>) {
  return {
    list: call('GET mailboxes'),
    get: call('GET mailboxes/:mailboxId'),
    // The route names no mailbox, unlike `search` below. Leaving out `limit` passes it on as
    // undefined.
    globalSearch: (q: string, limit?: number) => call('GET mailboxes/search')({ q, limit }),
    sync: call('POST mailboxes/:mailboxId/sync', { repeatable: true }),
    folders: call('GET mailboxes/:mailboxId/folders'),
    setSpecialUse: call('PUT mailboxes/:mailboxId/folders/:folderId/special-use'),
    threads: call('GET mailboxes/:mailboxId/threads'),
    thread: call('GET mailboxes/:mailboxId/threads/:threadId'),
    // Fixes `mode` to `provider`, so callers can't choose another, and makes them state a limit.
    search: (mailbox: string, q: string, limit: number) =>
      call('GET mailboxes/:mailboxId/search')(mailbox, { q, mode: 'provider', limit }),
    act: call('POST mailboxes/:mailboxId/actions', { repeatable: true }),
    // The flag travels as text in the query: true becomes `1` and false becomes `0`. With the
    // default, images are asked for only when the caller says so.
    body: (mailbox: string, message: string, images = false) =>
      call('GET mailboxes/:mailboxId/messages/:messageId/body')(mailbox, message, {
        images: images ? '1' : '0',
      }),
    // Puts the address in the body, whereas `untrustSender` carries it in the path.
    trustSender: (mailbox: string, address: string) =>
      call('POST mailboxes/:mailboxId/trusted-senders')(mailbox, { address }),
    untrustSender: call('DELETE mailboxes/:mailboxId/trusted-senders/:address'),
  };
}

/**
 * Needs both arguments because `box` yields an address to open, while `call` sends requests.
 */
function messageOperations(box: MailboxScope, call: Caller<HandOffCalls>) {
  return {
    // Returns an address without sending a request. Mailbox `m1`, message `x` and attachment `y`
    // lead to `mailboxes/m1/messages/x/attachments/y`.
    attachmentUrl: (mailbox: string, message: string, attachmentId: string) =>
      box(mailbox).url(encoded`/messages/${message}/attachments/${attachmentId}`),
    saveAttachment: call(
      'POST mailboxes/:mailboxId/messages/:messageId/attachments/:attachmentId/save',
    ),
    crm: call('GET mailboxes/:mailboxId/messages/:messageId/crm'),
    crmCustomer: call('POST mailboxes/:mailboxId/messages/:messageId/crm/customer'),
    crmLog: call('POST mailboxes/:mailboxId/messages/:messageId/crm/log'),
    createTask: call('POST mailboxes/:mailboxId/messages/:messageId/task'),
    createTicket: call('POST mailboxes/:mailboxId/messages/:messageId/ticket'),
    ai: call('POST mailboxes/:mailboxId/ai'),
  };
}

/**
 * In `sendDraft` the empty object stands in the place of the body, so that `key` lands in the
 * options after it. Without that object the key would be taken for the body.
 */
function draftOperations(call: Caller<WritingCalls>) {
  return {
    // Looks up recipients by text alone; the drafts below each belong to a mailbox.
    recipients: (q: string) => call('GET mailboxes/recipients')({ q }),
    drafts: call('GET mailboxes/:mailboxId/drafts'),
    createDraft: call('POST mailboxes/:mailboxId/drafts'),
    draft: call('GET mailboxes/:mailboxId/drafts/:draftId'),
    saveDraft: call('PUT mailboxes/:mailboxId/drafts/:draftId'),
    uploadAttachment: call('POST mailboxes/:mailboxId/drafts/:draftId/attachments'),
    discardDraft: call('POST mailboxes/:mailboxId/drafts/:draftId/discard'),
    /** The caller repeats `key` while the draft is unchanged, so that no mail leaves twice. */
    sendDraft: (mailbox: string, draftId: string, key: string) =>
      call('POST mailboxes/:mailboxId/drafts/:draftId/send')(mailbox, draftId, {}, { key }),
    outbound: call('GET mailboxes/:mailboxId/outbound/:outboundId'),
  };
}

/**
 * Works on routes under `mailboxes/company`, where the mailbox id comes after that segment.
 */
function companyMailboxOperations(call: Caller<AccountCalls>) {
  return {
    list: call('GET mailboxes/company'),
    create: call('POST mailboxes/company'),
    update: call('PATCH mailboxes/company/:mailboxId'),
    setMembers: call('PUT mailboxes/company/:mailboxId/members'),
    // Both arguments are strings and their order matters: the mailbox fills the path and the user
    // goes in the body.
    requestConnection: (mailboxId: string, userId: string) =>
      call('POST mailboxes/company/:mailboxId/request-connection')(mailboxId, { userId }),
    startOAuth: call('POST mailboxes/company/:mailboxId/oauth/start'),
    connectImap: call('POST mailboxes/company/:mailboxId/imap'),
    disconnect: call('POST mailboxes/company/:mailboxId/disconnect'),
    archive: call('POST mailboxes/company/:mailboxId/archive'),
  };
}
