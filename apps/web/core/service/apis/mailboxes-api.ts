import type { HandOffCalls } from '#contracts/mailbox/hand-off-calls.ts';
import type { ReadingCalls } from '#contracts/mailbox/reading-calls.ts';
import { cleanQuery, encoded } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';
import { type Caller, callsIn } from '#core/service/typed-calls.ts';

type MailboxScope = (mailbox: string) => ApiScope;

export function mailboxesApi(company: ApiScope) {
  const api = company.under('mailboxes');
  const box: MailboxScope = (mailbox) => api.under(encoded`/${mailbox}`);
  return {
    settings: (mailbox: string, body?: object) => box(mailbox).patch('/settings', body),
    recipients: (q: string) => api.get(`/recipients${cleanQuery({ q })}`),
    ...connectionOperations(api, box),
    ...readingOperations(callsIn<ReadingCalls>(company)),
    ...messageOperations(box, callsIn<HandOffCalls>(company)),
    ...draftOperations(box),
    company: companyMailboxOperations(api.under('/company')),
  };
}

function connectionOperations(api: ApiScope, box: MailboxScope) {
  return {
    startPersonalOAuth: (provider: string) => api.post(encoded`/personal/oauth/${provider}/start`),
    completeOAuth: (flowId: string) => api.post('/oauth/complete', { flowId }),
    discoverImap: (address: string) => api.post('/imap/discover', { address }),
    connectPersonalImap: (body?: object) => api.post('/personal/imap', body),
    startConnectOAuth: (mailbox: string) =>
      box(mailbox).post<{ authorizeUrl: string }>('/connect/oauth/start'),
    connectImap: (mailbox: string, body?: object) => box(mailbox).post('/connect/imap', body),
    disconnect: (mailbox: string) => box(mailbox).post('/disconnect'),
  };
}

function readingOperations(call: Caller<ReadingCalls>) {
  return {
    list: call('GET mailboxes'),
    get: call('GET mailboxes/:mailboxId'),
    globalSearch: (q: string, limit?: number) => call('GET mailboxes/search')({ q, limit }),
    sync: call('POST mailboxes/:mailboxId/sync'),
    folders: call('GET mailboxes/:mailboxId/folders'),
    setSpecialUse: call('PUT mailboxes/:mailboxId/folders/:folderId/special-use'),
    threads: call('GET mailboxes/:mailboxId/threads'),
    thread: call('GET mailboxes/:mailboxId/threads/:threadId'),
    search: (mailbox: string, q: string) =>
      call('GET mailboxes/:mailboxId/search')(mailbox, { q, mode: 'provider' }),
    act: call('POST mailboxes/:mailboxId/actions'),
    body: (mailbox: string, message: string, images = false) =>
      call('GET mailboxes/:mailboxId/messages/:messageId/body')(mailbox, message, {
        images: images ? '1' : '0',
      }),
    trustSender: (mailbox: string, address: string) =>
      call('POST mailboxes/:mailboxId/trusted-senders')(mailbox, { address }),
    untrustSender: call('DELETE mailboxes/:mailboxId/trusted-senders/:address'),
  };
}

function messageOperations(box: MailboxScope, call: Caller<HandOffCalls>) {
  return {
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

function draftOperations(box: MailboxScope) {
  const one = (mailbox: string, draftId: string) => box(mailbox).under(encoded`/drafts/${draftId}`);
  return {
    drafts: (mailbox: string) => box(mailbox).get('/drafts'),
    createDraft: (mailbox: string, body?: object) => box(mailbox).post('/drafts', body),
    draft: (mailbox: string, draftId: string) => one(mailbox, draftId).get(''),
    saveDraft: (mailbox: string, draftId: string, body?: object) =>
      one(mailbox, draftId).put('', body),
    uploadAttachment: (mailbox: string, draftId: string, body?: object) =>
      one(mailbox, draftId).post('/attachments', body),
    discardDraft: (mailbox: string, draftId: string) => one(mailbox, draftId).post('/discard'),
    /** The caller repeats `key` while the draft is unchanged, so that no mail leaves twice. */
    sendDraft: (mailbox: string, draftId: string, key: string) =>
      one(mailbox, draftId).postOnce('/send', {}, key),
    outbound: (mailbox: string, outboundId: string) =>
      box(mailbox).get(encoded`/outbound/${outboundId}`),
  };
}

function companyMailboxOperations(api: ApiScope) {
  const one = (mailboxId: string) => api.under(encoded`/${mailboxId}`);
  return {
    list: () => api.get(''),
    create: (body?: object) => api.post('', body),
    update: (mailboxId: string, body?: object) => one(mailboxId).patch('', body),
    setMembers: (mailboxId: string, members: readonly unknown[]) =>
      one(mailboxId).put('/members', { members }),
    requestConnection: (mailboxId: string, userId: string) =>
      one(mailboxId).post('/request-connection', { userId }),
    startOAuth: (mailboxId: string) => one(mailboxId).post('/oauth/start'),
    connectImap: (mailboxId: string, body?: object) => one(mailboxId).post('/imap', body),
    disconnect: (mailboxId: string) => one(mailboxId).post('/disconnect'),
    archive: (mailboxId: string) => one(mailboxId).post('/archive'),
  };
}
