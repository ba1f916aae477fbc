/*
 * Serves the calls with which an approver sends, schedules, pauses, resumes or cancels a campaign.
 * Each call first passes through reviseCampaign, which is given the statuses the call may start
 * from, and then brings the campaign's jobs in line with the new status. Sending, and smart timing
 * without a date, launch at once through begin; the other paths save the status through change.
 * Designs are fixed while a campaign is scheduled and released when it is sent, rescheduled or
 * cancelled.
 */
import { CAMPAIGN_CALLS } from '#contracts/mail/campaigns/campaign-calls.ts';
import type { CampaignStatus } from '#contracts/mail/campaigns/campaigns.ts';
import { designsOf } from '#rules/mail/campaign-draft-rules.ts';
import { campaignView } from '#service/areas/mail/campaigns/campaign-view.ts';
import {
  campaignsOf,
  EDITABLE,
  reviseCampaign,
  type StoredCampaign,
} from '#service/areas/mail/campaigns/campaigns.ts';
import { fixDesigns, releaseDesigns } from '#service/areas/mail/templates/fixed-designs.ts';
import { templatesOf } from '#service/areas/mail/templates/templates.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { DAY_MS, hasPassed, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { refuseUnseen } from '#service/frame/versions.ts';
import { launchesOf } from './launches.ts';
import { launch, refuseUnlessReady } from './launching.ts';
import { emptyingQueue, sendingMails, waitingOf } from './sending-job.ts';
import { startingCampaign } from './starting-job.ts';

const CAMPAIGN = 'mail/campaigns/:id';

export function serveCampaignSending({ company }: AreaHost): void {
  const serve = serving(company, CAMPAIGN_CALLS);
  const approver = requires('marketing.approve');

  serve(`POST ${CAMPAIGN}/send`, approver, (c, { id, input, seen }) => {
    // Sending now overrides an earlier choice of smart timing and drops a scheduled time.
    const changes = { sendTiming: 'now', scheduledAt: null } as const;
    const revised = reviseCampaign(c.var, id, { ...input, in: EDITABLE }, changes);
    // The approver's go-ahead is for the designs as they were seen, so their present versions are
    // compared with those.
    refuseUnseen(designVersionsOf(c.var, revised), seen);
    releaseDesigns(c.var, `campaign ${id}`);
    return begin(c.var, revised);
  });

  serve(`POST ${CAMPAIGN}/schedule`, approver, (c, { id, input, seen }) => {
    const { version, ...timing } = input;
    const { scheduledAt, sendTiming } = timing;
    const revised = reviseCampaign(c.var, id, { version, in: EDITABLE }, timing);
    refuseUnseen(designVersionsOf(c.var, revised), seen);
    // Lets go of what an earlier schedule fixed; a new schedule fixes the present designs again
    // below.
    releaseDesigns(c.var, `campaign ${id}`);
    // Without a time there are two cases: smart timing starts now and lets each mail wait for its
    // hour, anything else takes the schedule back and leaves a draft.
    if (!scheduledAt) {
      if (sendTiming === 'smart') return begin(c.var, revised);
      startingCampaign.cancel(c.var, id);
      return change(c.var, revised, 'draft');
    }
    if (hasPassed(c.var.clock, scheduledAt)) {
      throw conflict('SCHEDULE_IN_PAST', 'This time has passed already.');
    }
    refuseUnlessReady(c.var, revised);
    fixDesigns(c.var, `campaign ${id}`, designsOf(revised));
    // The start may be up to a day late: one set for Monday at 9:00 can still happen until Tuesday
    // at 9:00, after which the starting job gives up.
    const until = new Date(Date.parse(scheduledAt) + DAY_MS).toISOString();
    startingCampaign.schedule(c.var, { id }, { key: id, at: scheduledAt, until });
    return change(c.var, revised, 'scheduled');
  });

  serve(`POST ${CAMPAIGN}/pause`, approver, (c, { id, input }) => {
    const campaign = reviseCampaign(c.var, id, { ...input, in: ['sending'] });
    // Only the next turn is dropped. Mails that are queued stay so, with their old times, until
    // the campaign is resumed or cancelled.
    sendingMails.cancel(c.var, id);
    return change(c.var, campaign, 'paused');
  });

  serve(`POST ${CAMPAIGN}/resume`, approver, (c, { id, input }) => {
    const campaign = reviseCampaign(c.var, id, { ...input, in: ['paused'] });
    // Marks which smart times were missed: the sending job replans queued mails that were due
    // before this moment.
    launchesOf(c.var).update(id, { resumedAt: timestamp(c.var.clock) });
    sendingMails.schedule(c.var, { id }, { key: id });
    return change(c.var, campaign, 'sending', waitingOf(c.var, campaign));
  });

  serve(`POST ${CAMPAIGN}/cancel`, approver, (c, { id, input }) => {
    const underWay = ['scheduled', 'sending', 'paused'] as const;
    const campaign = reviseCampaign(c.var, id, { ...input, in: underWay });
    startingCampaign.cancel(c.var, id);
    releaseDesigns(c.var, `campaign ${id}`);
    sendingMails.cancel(c.var, id);
    // The mails are skipped by a job in parts, so the campaign is already cancelled while some of
    // them are still queued.
    emptyingQueue.schedule(c.var, { id, errorCode: 'CANCELLED' }, { key: id });
    return change(c.var, campaign, 'cancelled');
  });
}

function designVersionsOf(company: CompanyContext, campaign: StoredCampaign) {
  // A design that is not chosen or no longer found gives undefined as its version.
  const [designVersion, otherDesignVersion] = designsOf(campaign).map(
    (id) => templatesOf(company).find(id ?? '')?.version,
  );
  return { designVersion, otherDesignVersion };
}

function begin(company: CompanyContext, campaign: StoredCampaign) {
  // A start that is still booked for later must not follow the one that happens now.
  startingCampaign.cancel(company, campaign.id);
  return campaignView(company)(launch(company, campaign));
}

/**
 * Unless the caller passes a reason for waiting, the old one is cleared, so a paused or cancelled
 * campaign does not go on showing it.
 */
function change(
  company: CompanyContext,
  campaign: StoredCampaign,
  status: CampaignStatus,
  waiting: ReturnType<typeof waitingOf> = { deferredReason: null, deferredUntil: null },
) {
  const updatedAt = timestamp(company.clock);
  const changed = { ...campaign, status, updatedAt, ...waiting };
  return campaignView(company)(campaignsOf(company).save(changed));
}
