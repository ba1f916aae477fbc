/*
 * Sends drafts in the background and records each try as an outbound message. `sendDraft` checks
 * the draft, stores a `queued` try, closes the draft and schedules the job. The job runs twice:
 * first it turns `queued` into `sending`, then it ends the try as `sent`, `failed` or `unknown`.
 * The last two open the draft again, and it keeps the id of its latest try, by which a repeated
 * request is recognised.
 */
import { randomUUID } from 'node:crypto';
import type { OutboundMessage } from '#contracts/mailbox/mail.ts';
import { MAILBOX_LIMITS } from '#contracts/mailbox/mailbox-limits.ts';
import { mailboxesOf } from '#service/areas/mailbox/mailboxes.ts';
import { canSync } from '#service/areas/mailbox/syncing-on-request.ts';
import { MINUTE_MS, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, invalid, Refusal } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import { companyCollection } from '#service/store/collection.ts';
import { deliver } from './delivery.ts';
import { draftsOf, dropDraftContent, type StoredDraft } from './drafts.ts';

interface StoredOutbound extends OutboundMessage {
  mailboxId: string;
  draftId: string;
  /**
   * The key of the request that began this try; it tells a repeated request from a new one.
   */
  key: string;
  queuedAt: string;
}

/**
 * The wait before each of the two runs, 750 ms, so a mail is out after about 1.5 seconds at the
 * earliest.
 */
const STEP = { inMs: 0.75 * SECOND_MS };

export const outboundOf = companyCollection<StoredOutbound>('mail-outbound', {
  indexes: [['mailboxId', 'queuedAt']],
});

export function outboundFor({ id, state, lastErrorCode }: StoredOutbound): OutboundMessage {
  return { id, state, lastErrorCode };
}

/** A draft leaves once. After a failure any key tries again; after a doubt, only a new one. */
export function sendDraft(company: CompanyContext, draft: StoredDraft, key: string) {
  const { id: draftId, mailboxId, outboundId } = draft;
  const earlier = outboundId ? outboundOf(company).get(outboundId) : undefined;
  const isInDoubt = earlier?.state === 'unknown' && earlier.key === key;
  // Example: a try under key A ends as `unknown`. A again returns that same try, while B goes on
  // to a new one. A draft that has left returns its try under any key.
  if (earlier && (draft.hasLeft || isInDoubt)) return outboundFor(earlier);

  demandSendable(company, draft);
  const outbound = outboundOf(company).save({
    id: randomUUID(),
    mailboxId,
    draftId,
    key,
    state: 'queued',
    lastErrorCode: null,
    queuedAt: timestamp(company.clock),
  });
  // From here on `openUnsentDraft` refuses the draft, so it cannot change between the checks and
  // the delivery.
  draftsOf(company).update(draftId, { hasLeft: true, outboundId: outbound.id });
  sending.schedule(company, { id: outbound.id }, STEP);
  return outboundFor(outbound);
}

function demandSendable(company: CompanyContext, draft: StoredDraft): void {
  const { mailboxId, to, cc, bcc } = draft;
  if (to.length + cc.length + bcc.length === 0) throw invalid('Add at least one recipient.');
  if (!canSync(mailboxesOf(company).get(mailboxId)))
    throw conflict('AUTH_REQUIRED', 'Reconnect this mailbox.');
  const lastHour = { above: timestamp(company.clock, -60 * MINUTE_MS) };
  // Counts tries by the time they were queued, whatever became of them, so failed ones use up the
  // limit too.
  if (outboundOf(company).count({ mailboxId, queuedAt: lastHour }) >= MAILBOX_LIMITS.sendsPerHour) {
    throw new Refusal(429, 'SEND_LIMIT_REACHED', 'This mailbox has sent too much in one hour.');
  }
  // Refused before a try is stored, so the draft stays open. `bounce` and `lost` show only later,
  // in the job.
  if (goesTo(draft, 'timeout')) throw conflict('SEND_UNKNOWN', 'The provider did not answer.');
}

export const sending = defineJob({
  name: 'mailbox/send',
  run(company, { id }: { id: string }): void {
    const { state, draftId, mailboxId } = outboundOf(company).get(id);
    const draft = draftsOf(company).get(draftId);
    if (state === 'queued') {
      outboundOf(company).update(id, { state: 'sending' });
      sending.schedule(company, { id }, STEP);
    } else if (!canSync(mailboxesOf(company).get(mailboxId))) {
      // The mailbox was connected when the try was queued, but may have been cut off since.
      giveBack(company, id, 'failed', 'MAILBOX_NOT_CONNECTED');
    } else if (goesTo(draft, 'bounce')) {
      giveBack(company, id, 'failed', 'RECIPIENT_REJECTED');
    } else if (goesTo(draft, 'lost')) {
      giveBack(company, id, 'unknown', null);
    } else {
      // Delivery copies the uploads' bytes, so it must come before they are dropped. The emptied
      // draft stays, still marked as left, to answer repeated requests.
      deliver(company, draft);
      dropDraftContent(company, draft);
      draftsOf(company).update(draftId, { uploads: [], attachments: [], bodyHtml: '' });
      outboundOf(company).update(id, { state: 'sent' });
    }
  },
  giveUp: (company, { id }) => giveBack(company, id, 'failed', 'SEND_FAILED'),
});

function giveBack(
  company: CompanyContext,
  id: string,
  state: string,
  lastErrorCode: string | null,
): void {
  // `outboundId` is left in place, because `sendDraft` needs the earlier try to compare keys.
  const { draftId } = outboundOf(company).update(id, { state, lastErrorCode });
  draftsOf(company).update(draftId, { hasLeft: false });
}

function goesTo({ to, cc, bcc }: StoredDraft, localPart: string): boolean {
  // The whole local part must match: `bounce@` does, `bounced@` does not.
  return [...to, ...cc, ...bcc].some(({ address }) => address.startsWith(`${localPart}@`));
}
