import type { DesignInput } from '#contracts/mail/design/design-preview.ts';
import type { Sender } from '#contracts/mail/sending/sending.ts';
import { hindranceTo } from '#service/areas/mail/audience/consent/consent.ts';
import type { MailPurpose } from '#service/areas/mail/audience/consent/skipped-recipients.ts';
import { isVerifiedAddress } from '#service/areas/mail/senders.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { recordMailEvent } from './mail-events.ts';
import { mailsOf, type StoredMail } from './mails.ts';
import { outcomeOf } from './reader-stand-in.ts';
import { beginReading } from './reading-job.ts';
import { writeMail } from './writing.ts';

export interface MailToQueue extends MailPurpose, Pick<StoredMail, 'source' | 'email'> {
  /** Chosen by the sender, as of campaign and contact: nothing leaves twice under one id. */
  id: string;
  name?: string;
  contactId?: string | null;
  variant?: string | null;
  /** Else whoever queues it also sends it. */
  dueAt?: string;
  timing?: string;
}

export interface MailContent {
  from: Pick<Sender, 'name' | 'email'>;
  replyTo?: string | null | undefined;
  /** With its subject. */
  design: DesignInput;
  /** For programs that show no HTML; else made from the design. */
  text?: string | undefined;
  /** For the tags of the design, beside what is known of the contact. */
  values?: Readonly<Record<string, string>> | undefined;
  /** For a look at the design: what is known of the reader is left out, and other tags stand. */
  keepsTags?: boolean | undefined;
  /** Else as the company's settings say. */
  tracking?: StoredMail['tracking'] | null | undefined;
}

/** Queues and sends in one step. */
export function deliver(
  company: CompanyContext,
  mail: MailToQueue,
  content: MailContent,
): StoredMail {
  return sendQueued(company, queueMail(company, mail).id, content);
}

/** Leaves a mail alone that already has this id, whatever became of it. */
export function queueMail(company: CompanyContext, mail: MailToQueue): StoredMail {
  return mailsOf(company).find(mail.id) ?? mailsOf(company).save(queuedMail(company, mail));
}

export function queuedMail({ clock }: CompanyContext, mail: MailToQueue): StoredMail {
  return {
    name: '',
    contactId: null,
    variant: null,
    dueAt: '',
    ...mail,
    subject: '',
    status: 'queued',
    errorCode: null,
    queuedAt: timestamp(clock),
    endedAt: null,
    events: [],
    tracking: { opens: false, clicks: false },
    links: [],
  };
}

/** Takes a mail out of the queue that is no longer wanted. */
export function skipQueued(company: CompanyContext, mail: StoredMail, errorCode: string): void {
  const endedAt = timestamp(company.clock);
  mailsOf(company).save({ ...mail, status: 'skipped', errorCode, endedAt });
}

/** The one way out. Asks the gate now, and does nothing for a mail that has left the queue. */
export function sendQueued(company: CompanyContext, id: string, content: MailContent): StoredMail {
  const mail = mailsOf(company).get(id);
  if (mail.status !== 'queued') return mail;
  const endedAt = timestamp(company.clock);
  const hindrance = hindranceTo(company, mail, mail.email);
  if (hindrance) return mailsOf(company).save({ ...mail, ...hindrance, endedAt });
  const isRefused =
    sendingStandingOf(company).provider === 'sandbox' && !isVerifiedAddress(company, mail.email);
  const status = isRefused ? 'failed' : outcomeOf(mail.email);
  const errorCode = status === 'failed' ? 'PROVIDER_REJECTED' : null;
  const { letter, ...written } = writeMail(company, mail, content);
  mailsOf(company).save({ ...mail, ...written, status, errorCode, endedAt });
  if (status !== 'failed') sendOut(company, letter);
  if (status !== 'unknown') recordMailEvent(company, id, { type: status });
  if (status === 'sent') beginReading(company, id);
  return mailsOf(company).get(id);
}
