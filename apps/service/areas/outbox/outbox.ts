import { randomUUID } from 'node:crypto';
import { type Language, linkIn } from '#contracts/language.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { keptInMemory } from '#service/store/memory.ts';

const MAX_MESSAGES = 500;

export interface OutgoingMessage {
  channel: 'mail' | 'sms' | 'webhook';
  to: string;
  /** Named where it is not the service itself. */
  from?: string;
  replyTo?: string | undefined;
  headers?: Record<string, string>;
  subject: string;
  text: string;
  /** What mail programs show in place of the text. */
  html?: string;
  attachments?: { name: string; url: string }[];
  /** What the recipient is asked to open. */
  link?: string;
}

interface Letter extends OutgoingMessage {
  /** Of a mail to somebody outside, whose device may know none of ours yet. */
  language?: Language;
}

export interface OutboxMessage extends OutgoingMessage {
  id: string;
  sentAt: string;
}

/** Newest first. The links in them open accounts, so they stay out of the data file. */
export const outboxIn = keptInMemory<OutboxMessage[]>(() => []);

/** Nothing leaves the machine: the message appears in the outbox once the request is saved. */
export function sendOut(context: ServiceContext, { language, ...letter }: Letter): void {
  const { link } = letter;
  const message = link && language ? { ...letter, link: linkIn(language, link) } : letter;
  context.store.afterCommit(() => {
    const messages = outboxIn(context);
    messages.unshift({ ...message, id: randomUUID(), sentAt: timestamp(context.clock) });
    messages.splice(MAX_MESSAGES);
  });
}
