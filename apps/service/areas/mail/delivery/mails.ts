import type { MailPurpose } from '#service/areas/mail/audience/consent/skipped-recipients.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

/** Whose figures a mail counts in. */
export type MailSource = `${'campaign' | 'automation' | 'form' | 'message' | 'test'} ${string}`;

export type MailEventType =
  'sent' | 'delivered' | 'opened' | 'clicked' | 'bounced' | 'complaint' | 'unsubscribed' | 'failed';

export interface MailEvent {
  type: MailEventType;
  at: string;
  /** The link that was clicked, or why a mail came back: `soft` or `hard`. */
  detail?: string;
}

export interface StoredMail extends MailPurpose {
  id: string;
  source: MailSource;
  variant: string | null;
  contactId: string | null;
  email: string;
  name: string;
  subject: string;
  /** `unknown`: handed over, and nothing was heard of it. */
  status: 'queued' | 'sent' | 'failed' | 'suppressed' | 'skipped' | 'unknown';
  errorCode: string | null;
  queuedAt: string;
  /** When a queue that goes by the clock may send it. Empty: it is held back. */
  dueAt: string;
  /** Why at that time, where each reader has one of their own. */
  timing?: string | undefined;
  /** When it left the queue, whatever became of it. */
  endedAt: string | null;
  /** In their order. */
  events: MailEvent[];
  tracking: { opens: boolean; clicks: boolean };
  /** Where its text leads, in their order; empty unless clicks are followed. */
  links: string[];
  /** The same with the tags of the design, which may lead each reader elsewhere. */
  designedLinks?: string[];
}

export const mailsOf = companyCollection<StoredMail>('mail/mails', {
  indexes: [
    ['queuedAt'],
    ['source', 'queuedAt'],
    ['source', 'status', 'queuedAt'],
    ['source', 'status', 'dueAt'],
    ['contactId', 'queuedAt'],
  ],
});

/** When it happened for the first time. */
export function firstEvent({ events }: StoredMail, type: MailEventType): string | null {
  return events.find((event) => event.type === type)?.at ?? null;
}

/** The ids of the contacts who opened a campaign, or clicked in it. */
export function readersOf(
  company: CompanyContext,
  source: MailSource,
  type: 'opened' | 'clicked',
): Set<string> {
  const mails = mailsOf(company).where({ source });
  return new Set(mails.flatMap((mail) => (firstEvent(mail, type) && mail.contactId) || []));
}
