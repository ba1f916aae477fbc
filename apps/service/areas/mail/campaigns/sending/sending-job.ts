import { campaignsOf, type StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { hasLeftAudience } from '#service/areas/mail/campaigns/preparing/audience.ts';
import { sendQueued, skipQueued } from '#service/areas/mail/delivery/deliver.ts';
import { mailsOf } from '#service/areas/mail/delivery/mails.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import { DAY_MS, hasPassed, MINUTE_MS, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { decide } from './deciding.ts';
import { type Launch, launchesOf } from './launches.ts';

/** So many mails leave each second. */
const PACE = 20;
const SUSPENSION_CHECK_MS = 5 * MINUTE_MS;

/**
 * One turn of a campaign, which schedules the next. A turn is a transaction: after a restart its
 * mails have either left the queue, or nobody has got them yet.
 */
export const sendingMails = defineJob({
  name: 'mail/campaign-sending',
  run(company, { id }: { id: string }) {
    const campaign = campaignsOf(company).get(id);
    if (campaign.status !== 'sending') return;
    if (sendingStandingOf(company).suspension) {
      const until = timestamp(company.clock, SUSPENSION_CHECK_MS);
      return goOn(company, campaign, until, 'PROVIDER_SENDING_PAUSED');
    }
    const launch = launchesOf(company).get(id);
    sendDueMails(company, campaign, launch);
    const current = decide(company, campaign, launch);
    const next = nextMoment(company, current);
    if (!next) return finish(company, campaign);
    goOn(company, campaign, next, waitingOf(company, campaign).deferredReason);
  },
  giveUp(company, { id }) {
    const campaign = campaignsOf(company).get(id);
    emptyQueue(company, id, 'SENDING_FAILED');
    campaignsOf(company).save({ ...campaign, status: 'failed', lastError: 'SENDING_FAILED' });
  },
});

/** Whoever was not reached yet will not be. */
export function emptyQueue(company: CompanyContext, campaignId: string, errorCode: string): void {
  const waiting = { source: `campaign ${campaignId}`, status: 'queued' } as const;
  for (const mail of mailsOf(company).where(waiting)) skipQueued(company, mail, errorCode);
}

/** What a campaign says of itself until its readers' hours come. */
export function waitingOf(
  company: CompanyContext,
  { id, sendTiming }: StoredCampaign,
): Pick<StoredCampaign, 'deferredReason' | 'deferredUntil'> {
  const next = nextMoment(company, launchesOf(company).get(id));
  if (sendTiming !== 'smart' || !next || hasPassed(company.clock, next)) {
    return { deferredReason: null, deferredUntil: null };
  }
  return { deferredReason: 'SMART_SEND_WAITING', deferredUntil: next };
}

/** Whoever was not heard of for a day counts as not reached, and is never written to again. */
export const settlingMails = defineJob({
  name: 'mail/campaign-settling',
  run(company, { id }: { id: string }) {
    for (const mail of mailsOf(company).where({ source: `campaign ${id}`, status: 'unknown' })) {
      mailsOf(company).save({ ...mail, status: 'failed', errorCode: 'NO_OUTCOME' });
    }
  },
});

function sendDueMails(
  company: CompanyContext,
  { id, audience }: StoredCampaign,
  { contents }: Launch,
): void {
  const due = mailsOf(company).where(
    {
      source: `campaign ${id}`,
      status: 'queued',
      dueAt: { above: '', upTo: timestamp(company.clock) },
    },
    { orderBy: 'dueAt', limit: PACE },
  );
  for (const mail of due) {
    if (hasLeftAudience(company, audience, mail.contactId ?? '')) {
      skipQueued(company, mail, 'LEFT_LIST');
    } else sendQueued(company, mail.id, (mail.variant === 'b' && contents.b) || contents.a);
  }
}

/** Of the next mail, or of the test's end. Null when everything has left the queue. */
function nextMoment(company: CompanyContext, { id, decideAt, decision }: Launch): string | null {
  const queued = { source: `campaign ${id}`, status: 'queued' } as const;
  const first = { orderBy: 'dueAt', limit: 1 } as const;
  const [mail] = mailsOf(company).where({ ...queued, dueAt: { above: '' } }, first);
  const moments = [mail?.dueAt, decision ? null : decideAt].filter((moment) => !!moment);
  return moments.sort()[0] ?? null;
}

function goOn(
  company: CompanyContext,
  campaign: StoredCampaign,
  next: string,
  deferredReason: string | null,
): void {
  const { id } = campaign;
  const deferredUntil = deferredReason && next;
  campaignsOf(company).save({ ...campaign, deferredReason, deferredUntil });
  const soonest = timestamp(company.clock, SECOND_MS);
  sendingMails.schedule(company, { id }, { key: id, at: next > soonest ? next : soonest });
}

function finish(company: CompanyContext, campaign: StoredCampaign): void {
  const { id } = campaign;
  const count = (status: 'sent' | 'failed' | 'unknown') =>
    mailsOf(company).count({ source: `campaign ${id}`, status });
  const isLost = count('failed') > 0 && count('sent') + count('unknown') === 0;
  campaignsOf(company).save({
    ...campaign,
    deferredReason: null,
    deferredUntil: null,
    ...(isLost
      ? { status: 'failed', lastError: 'PROVIDER_REJECTED' }
      : { status: 'sent', sentAt: timestamp(company.clock) }),
  });
  if (count('unknown') > 0) settlingMails.schedule(company, { id }, { key: id, inMs: DAY_MS });
}
