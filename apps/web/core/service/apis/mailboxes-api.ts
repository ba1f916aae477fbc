import type { MailSearchHit } from '#contracts/mailboxes.ts';
import { cleanQuery, encoded, type Query } from '#core/service/api-paths.ts';
import type { ApiScope } from '#core/service/api-scope.ts';

type MailboxScope = (mailbox: string) => ApiScope;

export function mailboxesApi(company: ApiScope) {
  const api = company.under('mailboxes');
  const box: MailboxScope = (mailbox) => api.under(encoded`/${mailbox}`);
  return {
    list: () => api.get(''),
    get: (mailbox: string) => box(mailbox).get(''),
    settings: (mailbox: string, body?: object) => box(mailbox).patch('/settings', body),
    recipients: (q: string) => api.get(`/recipients${cleanQuery({ q })}`),
    globalSearch: (q: string, limit?: number) =>
      api.get<{ items: MailSearchHit[] }>(`/search${cleanQuery({ q, limit })}`),
    ...connectionOperations(api, box),
    ...folderOperations(box),
    ...messageOperations(box),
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
    startConnectOAuth: (mailbox: string) => box(mailbox).post('/connect/oauth/start'),
    connectImap: (mailbox: string, body?: object) => box(mailbox).post('/connect/imap', body),
    disconnect: (mailbox: string) => box(mailbox).post('/disconnect'),
    sync: (mailbox: string) => box(mailbox).post('/sync'),
  };
}

function folderOperations(box: MailboxScope) {
  return {
    folders: (mailbox: string) => box(mailbox).get('/folders'),
    setSpecialUse: (mailbox: string, folderId: string, specialUse: string | null) =>
      box(mailbox).put(encoded`/folders/${folderId}/special-use`, { specialUse }),
    threads: (mailbox: string, query: Query = {}) =>
      box(mailbox).get(`/threads${cleanQuery(query)}`),
    thread: (mailbox: string, threadId: string) => box(mailbox).get(encoded`/threads/${threadId}`),
    search: (mailbox: string, q: string, mode = 'provider', limit?: number) =>
      box(mailbox).get(`/search${cleanQuery({ q, mode, limit })}`),
    act: (mailbox: string, body?: object) => box(mailbox).post('/actions', body),
    trustSender: (mailbox: string, address: string) =>
      box(mailbox).post('/trusted-senders', { address }),
    untrustSender: (mailbox: string, address: string) =>
      box(mailbox).delete(encoded`/trusted-senders/${address}`),
  };
}

function messageOperations(box: MailboxScope) {
  const one = (mailbox: string, message: string) =>
    box(mailbox).under(encoded`/messages/${message}/`);
  return {
    body: (mailbox: string, message: string, images = false) =>
      one(mailbox, message).get(`body?images=${images ? 1 : 0}`),
    attachmentUrl: (mailbox: string, message: string, attachmentId: string) =>
      one(mailbox, message).url(encoded`attachments/${attachmentId}`),
    saveAttachment: (mailbox: string, message: string, attachmentId: string, folderId?: string) =>
      one(mailbox, message).post(
        encoded`attachments/${attachmentId}/save`,
        folderId ? { folderId } : {},
      ),
    crm: (mailbox: string, message: string) => one(mailbox, message).get('crm'),
    crmCustomer: (mailbox: string, message: string, body?: object) =>
      one(mailbox, message).post('crm/customer', body),
    crmLog: (mailbox: string, message: string, customerId: string) =>
      one(mailbox, message).post('crm/log', { customerId }),
    createTask: (mailbox: string, message: string, body?: object) =>
      one(mailbox, message).post('task', body),
    createTicket: (mailbox: string, message: string, body?: object) =>
      one(mailbox, message).post('ticket', body),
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
    ai: (mailbox: string, body?: object) => box(mailbox).post('/ai', body),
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
