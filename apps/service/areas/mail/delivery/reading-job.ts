import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { recordMailEvent } from './mail-events.ts';
import { mailsOf } from './mails.ts';
import { expectedEvents } from './reader-stand-in.ts';

interface Reading {
  mailId: string;
  /** Which of the expected events comes next. */
  next: number;
}

/** Plays what is heard of a mail after it was sent, one event after the other. */
export const reading = defineJob<Reading>({
  name: 'mail/reading',
  run(company, { mailId, next }) {
    const event = expectedEvents(mailsOf(company).get(mailId))[next];
    if (event) recordMailEvent(company, mailId, event);
    expectEvent(company, { mailId, next: next + 1 });
  },
});

export function beginReading(company: CompanyContext, mailId: string): void {
  expectEvent(company, { mailId, next: 0 });
}

function expectEvent(company: CompanyContext, { mailId, next }: Reading): void {
  const mail = mailsOf(company).get(mailId);
  const event = expectedEvents(mail)[next];
  if (!event || !mail.endedAt) return;
  const at = new Date(Date.parse(mail.endedAt) + event.afterMs).toISOString();
  reading.schedule(company, { mailId, next }, { at });
}
