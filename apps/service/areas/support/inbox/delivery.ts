import { isAiAgent } from '#rules/support/agent-rules.ts';
import { sendOut } from '#service/areas/outbox/outbox.ts';
import {
  conversationsOf,
  identitiesOf,
  messagesOf,
  type StoredMessage,
} from '#service/areas/support/desk-records.ts';
import { languageOf } from '#service/areas/support/knowledge/keywords.ts';
import { announceChange } from '#service/areas/support/notices/desk-stream.ts';
import { channelsOf } from '#service/areas/support/setup-records.ts';
import { MINUTE_MS } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { mailMarkup, nameFor, writtenOut } from './reply-extras.ts';
import { countAsAnswer, reopenUnanswered, tellOfGoneVisitor } from './undelivered.ts';

const STEP_MS = 600;
/** Their page fetches nothing while they look at another one, as people do in a shop. */
const VISITOR_GONE_MS = 5 * MINUTE_MS;

type Delivery = StoredMessage['delivery'];

/**
 * Plays the channel: queued, sent, delivered. Mail to `bounce@…` fails for good, and a website's
 * visitor has an answer once their page has fetched it.
 */
export const delivering = defineJob({
  name: 'support/deliver',
  run(company, { id }: { id: string }) {
    const message = messagesOf(company).find(id);
    const status = message?.delivery.status;
    if (message && status === 'queued') setDelivery(company, message, handOver(company, message));
    if (!message || status !== 'sent') return;
    if (isFetched(company, message)) tellOfGoneVisitor(company, message);
    else setDelivery(company, message, { status: 'delivered' });
  },
});

export function scheduleDelivery(company: CompanyContext, message: StoredMessage): void {
  const { id, delivery } = message;
  if (delivery.status !== 'queued' && delivery.status !== 'sent') return;
  const isWithVisitor = delivery.status === 'sent' && isFetched(company, message);
  delivering.schedule(company, { id }, { inMs: isWithVisitor ? VISITOR_GONE_MS : STEP_MS });
}

/** Nothing can be sent to a website's visitor: their page asks for it. */
function isFetched(company: CompanyContext, { conversationId }: StoredMessage): boolean {
  return conversationsOf(company).get(conversationId).channelType === 'web';
}

export function setDelivery(company: CompanyContext, before: StoredMessage, delivery: Delivery) {
  const message = messagesOf(company).save({ ...before, delivery });
  scheduleDelivery(company, message);
  if (delivery.status === 'failed') reopenUnanswered(company, message);
  else if (before.delivery.status === 'failed') countAsAnswer(company, message);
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
    // Nothing else in a mail tells whether a person wrote it.
    const signature = isAiAgent(message.author)
      ? `\n\n— ${nameFor(message, languageOf(body))}`
      : '';
    const files = `${company.origin}/local/customer/${company.organizationId}/${channelId}/files`;
    sendOut(company, {
      channel: 'mail',
      to,
      replyTo: channel.displayIdentifier,
      subject: `Re: ${subject}`,
      text: writtenOut(message) + signature,
      ...(content?.kind === 'links' && { html: mailMarkup(body + signature, content.items) }),
      attachments: attachments.map(({ id, fileName: name }) => ({
        name,
        url: `${files}/${id}?handle=${encodeURIComponent(to)}`,
      })),
    });
  }
  return { status: 'sent' };
}
