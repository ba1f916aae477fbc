import { sendOut } from '#service/areas/outbox/outbox.ts';
import {
  conversationsOf,
  identitiesOf,
  messagesOf,
  type StoredMessage,
} from '#service/areas/support/desk-records.ts';
import { announceChange } from '#service/areas/support/notices/desk-stream.ts';
import { channelsOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { mailMarkup, writtenOut } from './reply-extras.ts';

const STEP_MS = 600;

type Delivery = StoredMessage['delivery'];

/** Plays the channel: queued, sent, delivered. Mail to `bounce@…` fails for good. */
export const delivering = defineJob({
  name: 'support/deliver',
  run(company, { id }: { id: string }) {
    const message = messagesOf(company).find(id);
    const status = message?.delivery.status;
    if (!message || (status !== 'queued' && status !== 'sent')) return;
    const next =
      status === 'queued' ? handOver(company, message) : { status: 'delivered' as const };
    setDelivery(company, message, next);
  },
});

export function scheduleDelivery(company: CompanyContext, { id, delivery }: StoredMessage): void {
  if (delivery.status !== 'queued' && delivery.status !== 'sent') return;
  delivering.schedule(company, { id }, { inMs: STEP_MS });
}

export function setDelivery(company: CompanyContext, message: StoredMessage, delivery: Delivery) {
  scheduleDelivery(company, messagesOf(company).save({ ...message, delivery }));
  announceChange(company, { conversationId: message.conversationId, reason: 'conversation' });
}

function handOver(company: CompanyContext, message: StoredMessage): Delivery {
  const { conversationId, body, content, attachments } = message;
  const { channelId, identityId, writerId, subject } = conversationsOf(company).get(conversationId);
  const channel = channelsOf(company).find(channelId);
  if (channel?.status !== 'connected') {
    return { status: 'failed', retryable: true, errorMessage: 'The channel did not answer.' };
  }
  // Who was merged with somebody is still reached where they wrote from. What a website's visitor
  // gives as theirs may be anybody's.
  const writer = identitiesOf(company).get(writerId ?? identityId);
  const to = writer.kind === 'email' ? writer.email : null;
  if (to?.startsWith('bounce@')) {
    return { status: 'failed', retryable: false, errorMessage: 'The address does not exist.' };
  }
  if (to && channel.channelType === 'email') {
    const files = `${company.origin}/local/customer/${company.organizationId}/${channelId}/files`;
    sendOut(company, {
      channel: 'mail',
      to,
      replyTo: channel.displayIdentifier,
      subject: `Re: ${subject}`,
      text: writtenOut(message),
      ...(content?.kind === 'links' && { html: mailMarkup(body, content.items) }),
      attachments: attachments.map(({ id, fileName: name }) => ({
        name,
        url: `${files}/${id}?handle=${encodeURIComponent(to)}`,
      })),
    });
  }
  return { status: 'sent' };
}
