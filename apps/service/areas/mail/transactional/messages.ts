import type {
  TransactionalEvent,
  TransactionalMessage,
  TransactionalMessageDetail,
  TransactionalStatus,
} from '#contracts/mail/sending/transactional.ts';
import { type MailEvent, mailsOf, type StoredMail } from '#service/areas/mail/delivery/mails.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

/** What the log shows of a mail that has the same id. */
export interface StoredMessage extends TransactionalMessage {
  tags: string[];
  /** Of the key under which it was sent, and of what was sent under it. */
  repeat: string | null;
  request: string;
}

export const messagesOf = companyCollection<StoredMessage>('mail/messages', {
  indexes: [['createdAt'], ['status', 'createdAt'], ['repeat']],
});

/** Opening and clicking say nothing new of whether it arrived. */
const STATUS_AFTER: Partial<Record<MailEvent['type'], TransactionalStatus>> = {
  sent: 'sent',
  delivered: 'delivered',
  bounced: 'bounced',
  complaint: 'complained',
  failed: 'failed',
};

export function noteEvent(company: CompanyContext, { id }: StoredMail, event: MailEvent): void {
  if (!messagesOf(company).find(id)) return;
  const { type, at, detail } = event;
  const status = STATUS_AFTER[type];
  const errorCode = type === 'bounced' ? `${(detail ?? 'hard').toUpperCase()}_BOUNCE` : null;
  messagesOf(company).update(id, {
    lastEventAt: at,
    ...(status && { status }),
    ...(errorCode && { errorCode }),
  });
}

export function messageView({
  tags: _tags,
  repeat: _repeat,
  request: _request,
  ...shown
}: StoredMessage): TransactionalMessage {
  return shown;
}

export function messageDetail(company: CompanyContext, id: string): TransactionalMessageDetail {
  const message = messagesOf(company).get(id);
  const accepted: TransactionalEvent = { type: 'accepted', at: message.createdAt };
  const heard = mailsOf(company).find(id)?.events ?? [];
  return { ...messageView(message), events: [accepted, ...heard] };
}
