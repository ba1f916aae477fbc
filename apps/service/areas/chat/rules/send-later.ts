/*
 * Holds messages until their time and then posts them in their sender's name. `scheduleMessage`
 * checks the request, prolongs the life of its files and stores the message beside a job of the
 * same id. The job reads that record when it runs, and removes it once the message is posted. If
 * the job is given up, the sender gets the text back in a notification.
 */
import { randomUUID } from 'node:crypto';
import { excerptOf } from '#rules/notifications/excerpt.ts';
import {
  type Chatter,
  type NewMessage,
  type ScheduledMessage,
  scheduledOf,
} from '#service/areas/chat/chat-records.ts';
import { type Place, placeIn } from '#service/areas/chat/conversations.ts';
import { postMessage } from '#service/areas/chat/messages.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { permissionsOf, requireMember } from '#service/directory/members.ts';
import { DAY_MS, hasPassed } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { forbidden, invalid } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import { keepUnsent, unsentFile } from './chat-files.ts';

/** The sender's seat and rights are asked for again when the time has come. */
export const sendingLater = defineJob({
  name: 'chat/send-later',
  run(company, { id }: { id: string }) {
    const { senderId, conversationId, message } = scheduledOf(company).get(id);
    // A sender who is no longer a member, or has lost the right to write, is refused here.
    const held = permissionsOf(company, requireMember(company, senderId));
    if (!held.includes('communications.create')) throw forbidden();
    const sender = actingAs(company, senderId);
    postMessage(sender, placeIn(sender, conversationId), message);
    // Comes last, because a failed run must leave the record for another attempt or for `giveUp`.
    scheduledOf(company).remove(id);
  },
  giveUp(company, { id }) {
    // Read before it is removed, since the notification is made from it.
    const { senderId, message } = scheduledOf(company).get(id);
    scheduledOf(company).remove(id);
    const title = excerptOf(message.body);
    // Nowhere else is the text left to copy from.
    const whole = title === message.body ? {} : { body: message.body };
    const news = { kind: 'chat_unsent', title, ...whole, link: 'messages', awaitsReturn: true };
    notify(company, [senderId], news);
  },
});

export function scheduleMessage(
  sender: Chatter,
  { conversation }: Place,
  sendAt: string,
  message: NewMessage,
): ScheduledMessage {
  const details = { senderId: sender.account.id, conversationId: conversation.id };
  const waiting = scheduledOf(sender).where(details);
  // A repeated request gets the message already waiting. This comes before the check of the time,
  // so a repeat is not refused for arriving late.
  const first = waiting.find((one) => one.message.clientId === message.clientId);
  if (first) return first;
  demandFuture(sender, sendAt);
  for (const { fileId } of message.attachments) {
    // Checks the file without marking it sent. If the message is due in three days, the file's
    // removal moves to ten days from now.
    unsentFile(sender, conversation.id, fileId);
    keepUnsent(sender, fileId, Date.parse(sendAt) - sender.clock.now());
  }
  const id = randomUUID();
  // The job has one day after the due time.
  const until = new Date(Date.parse(sendAt) + DAY_MS).toISOString();
  sendingLater.schedule(sender, { id }, { at: sendAt, until, key: id });
  return scheduledOf(sender).save({ id, ...details, sendAt, message });
}

function demandFuture({ clock }: CompanyContext, time: string): void {
  if (hasPassed(clock, time)) throw invalid('Choose a time in the future.');
}

/**
 * Gives company-wide work the account that chat functions expect. It checks no rights, so callers
 * must do so where they matter.
 */
export function actingAs(company: CompanyContext, accountId: string): Chatter {
  return { ...company, account: accountsIn(company).get(accountId) };
}
