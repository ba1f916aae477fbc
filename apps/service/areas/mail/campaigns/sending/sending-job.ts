/*
 * Moves a running campaign forward in short turns of one job, each of which saves the campaign and
 * books the next until nothing is left to wait for. A turn queues a further part of the audience,
 * gives new times to mails that a pause held up, sends a few that are due, and lets the A/B test
 * decide and release its part. What must outlast a turn is kept in the campaign, its launch and
 * its mails. Two smaller jobs clear up: one skips what is still queued after a failure or
 * cancellation, the other closes mails without a known outcome.
 */
import { campaignsOf, type StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { hasLeftAudience, isAmong } from '#service/areas/mail/campaigns/preparing/audience.ts';
import { sendQueued, skipQueued } from '#service/areas/mail/delivery/deliver.ts';
import { mailsOf } from '#service/areas/mail/delivery/mails.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import { DAY_MS, hasPassed, MINUTE_MS, SECOND_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { defineJob } from '#service/jobs/job.ts';
import { decide, nextMailOf, releasePart } from './ab-test-decision.ts';
import { type Launch, launchesOf } from './launches.ts';
import { PART_SIZE, queueNextPart } from './queue-parts.ts';
import { planAnew } from './timetable.ts';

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
    // A turn that was booked before a pause, a cancellation or a failure ends here and books no
    // other.
    if (campaign.status !== 'sending') return;
    // During a suspension nothing is queued, sent or decided; the campaign shows why it waits and
    // looks again after five minutes.
    if (sendingStandingOf(company).suspension) {
      const deferredUntil = timestamp(company.clock, SUSPENSION_CHECK_MS);
      const waiting = { deferredReason: 'PROVIDER_SENDING_PAUSED', deferredUntil };
      return goOn(company, campaign, waiting, deferredUntil);
    }
    const launch = launchesOf(company).get(id);
    const isQueued = queueNextPart(company, id);
    // Sending waits until isReplanned finds less than a full part: any missed mail that is left
    // would count as due and go out at once, not at its reader's hour.
    if (isReplanned(company, campaign, launch)) sendDueMails(company, campaign, launch);
    // The test is decided only once everybody is queued; until then the launch is used as it was
    // read.
    const current = isQueued ? decide(company, campaign, launch) : launch;
    const isReleased = releasePart(company, campaign, current);
    if (!isQueued || !isReleased) return goOn(company, campaign, waitingOf(company, campaign));
    const next = nextMoment(company, current);
    if (!next) return finish(company, campaign);
    // When more mails are due than one turn may send, next has passed already and goOn takes one
    // second from now. So 50 due mails leave in three turns: 20, 20 and 10.
    goOn(company, campaign, waitingOf(company, campaign), next);
  },
  giveUp(company, { id }) {
    const campaign = campaignsOf(company).get(id);
    emptyingQueue.schedule(company, { id, errorCode: 'SENDING_FAILED' }, { key: id });
    campaignsOf(company).save({ ...campaign, status: 'failed', lastError: 'SENDING_FAILED' });
  },
});

/** After a campaign's end: whoever was not reached yet will not be. */
export const emptyingQueue = defineJob({
  name: 'mail/campaign-emptying',
  run(company, input: { id: string; errorCode: string }) {
    const { id, errorCode } = input;
    // Queueing goes on even here until it is through, so that nobody is queued after the last skip
    // and left waiting.
    const isQueued = queueNextPart(company, id);
    const queued = { source: `campaign ${id}`, status: 'queued' } as const;
    const waiting = mailsOf(company).where(queued, { orderBy: 'dueAt', limit: PART_SIZE });
    for (const mail of waiting) skipQueued(company, mail, errorCode);
    // A full part may hide more behind it, so exactly PART_SIZE mails lead to one further turn
    // that finds none.
    const isEmpty = isQueued && waiting.length < PART_SIZE;
    if (!isEmpty) emptyingQueue.schedule(company, input, { key: id });
  },
});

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

/** Some of the hours that passed in a pause; gives whether none is left. */
function isReplanned(
  company: CompanyContext,
  campaign: StoredCampaign,
  { resumedAt }: Launch,
): boolean {
  if (campaign.sendTiming !== 'smart' || !resumedAt) return true;
  const missed = { source: `campaign ${campaign.id}`, status: 'queued' } as const;
  // Only times before the resumption count as missed. New times are never earlier than now, so a
  // replanned mail drops out of this search and the turns come to an end.
  const before = { ...missed, dueAt: { above: '', below: resumedAt } };
  const mails = mailsOf(company).where(before, { limit: PART_SIZE });
  planAnew(company, campaign, mails);
  return mails.length < PART_SIZE;
}

function sendDueMails(
  company: CompanyContext,
  { id, audience }: StoredCampaign,
  { contents }: Launch,
): void {
  // The lower bound passes over mails whose dueAt is still empty. Skipped mails use up the pace as
  // sent ones do.
  const due = mailsOf(company).where(
    {
      source: `campaign ${id}`,
      status: 'queued',
      dueAt: { above: '', upTo: timestamp(company.clock) },
    },
    { orderBy: 'dueAt', limit: PACE },
  );
  const { excludeLists, excludeSegments } = audience;
  for (const mail of due) {
    const contactId = mail.contactId ?? '';
    // The audience is asked again at the moment of sending, because people may have left a list or
    // joined an excluded one since they were queued.
    if (hasLeftAudience(company, audience, contactId)) skipQueued(company, mail, 'LEFT_LIST');
    else if (isAmong(company, excludeLists, excludeSegments, contactId))
      skipQueued(company, mail, 'EXCLUDED');
    else sendQueued(company, mail.id, (mail.variant === 'b' && contents.b) || contents.a);
  }
}

/** Of the next mail, or of the test's end. Null when everything has left the queue. */
function nextMoment(company: CompanyContext, launch: Launch): string | null {
  const { decideAt, decision } = launch;
  // Once there is a decision, the end of the test is no longer a moment to wait for.
  const moments = [nextMailOf(company, launch)?.dueAt, decision ? null : decideAt].filter(
    (moment) => !!moment,
  );
  return moments.sort()[0] ?? null;
}

/** At the given time, or with the next turn. */
function goOn(
  company: CompanyContext,
  campaign: StoredCampaign,
  waiting: ReturnType<typeof waitingOf>,
  at = '',
): void {
  const { id } = campaign;
  campaignsOf(company).save({ ...campaign, ...waiting });
  // Timestamps compare as text in order of time, and the empty default sorts before them all, so
  // without a time the next turn comes in a second.
  const soonest = timestamp(company.clock, SECOND_MS);
  sendingMails.schedule(company, { id }, { key: id, at: at > soonest ? at : soonest });
}

function finish(company: CompanyContext, campaign: StoredCampaign): void {
  const { id } = campaign;
  const count = (status: 'sent' | 'failed' | 'unknown') =>
    mailsOf(company).count({ source: `campaign ${id}`, status });
  // Three failed and none sent makes the campaign failed; three failed and one sent or unknown
  // still makes it sent. If everybody was skipped, nothing counts as failed and it ends as sent
  // too.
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
