import { randomUUID } from 'node:crypto';
import { timestamp } from '#service/frame/clock.ts';
import type { ServiceContext } from '#service/frame/context.ts';
import { keptInMemory } from '#service/store/memory.ts';

const MAX_MESSAGES = 500;

export interface OutgoingMessage {
  channel: 'mail' | 'sms' | 'webhook';
  to: string;
  /** Named where it is not the service itself. */
  from?: string;
  replyTo?: string;
  headers?: Record<string, string>;
  subject: string;
  text: string;
  /** What mail programs show in place of the text. */
  html?: string;
  attachments?: { name: string; url: string }[];
  /** What the recipient is asked to open. */
  link?: string;
}

export interface OutboxMessage extends OutgoingMessage {
  id: string;
  sentAt: string;
}

/** Newest first. The links in them open accounts, so they stay out of the data file. */
export const outboxIn = keptInMemory<OutboxMessage[]>(() => []);

/** Nothing leaves the machine: the message appears in the outbox once the request is saved. */
export function sendOut(context: ServiceContext, message: OutgoingMessage): void {
  context.store.afterCommit(() => {
    const messages = outboxIn(context);
    messages.unshift({ ...message, id: randomUUID(), sentAt: timestamp(context.clock) });
    messages.splice(MAX_MESSAGES);
  });
}
