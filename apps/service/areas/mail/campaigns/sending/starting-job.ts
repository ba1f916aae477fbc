/*
 * Launches a scheduled campaign when its time comes, and settles what becomes of it when that does
 * not work. A start that came too late turns the campaign back into a draft, while any other
 * failure marks it failed with a code. Either way those who may approve campaigns are notified.
 */
import { campaignsOf } from '#service/areas/mail/campaigns/campaigns.ts';
import { releaseDesigns } from '#service/areas/mail/templates/fixed-designs.ts';
import { notify } from '#service/areas/notifications/notifications.ts';
import { activeMembers, permissionsOf } from '#service/directory/members.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { defineJob } from '#service/jobs/job.ts';
import { TOO_LATE } from '#service/jobs/job-runner.ts';
import { launch } from './launching.ts';

/**
 * At the time for which a campaign is scheduled. Days later its news may be old: it is a draft again,
 * and somebody decides.
 */
export const startingCampaign = defineJob({
  name: 'mail/campaign-start',
  run(company, { id }: { id: string }) {
    const campaign = campaignsOf(company).get(id);
    // A campaign that was cancelled or sent in the meantime is left as it is.
    if (campaign.status === 'scheduled') launch(company, campaign);
  },
  giveUp(company, { id }, failure) {
    // A refusal, as from a campaign that is not ready, keeps its own code; other errors get the
    // general one.
    const lastError = failure instanceof Refusal ? failure.code : 'SENDING_FAILED';
    const campaign = campaignsOf(company).get(id);
    const isLate = lastError === TOO_LATE;
    // A draft can be edited again, so its designs must no longer be held fixed.
    if (isLate) releaseDesigns(company, `campaign ${id}`);
    const next = isLate ? { status: 'draft' as const } : { status: 'failed' as const, lastError };
    campaignsOf(company).save({ ...campaign, ...next });
    const approvers = activeMembers(company).filter((member) =>
      permissionsOf(company, member).includes('marketing.approve'),
    );
    notify(
      company,
      approvers.map(({ accountId }) => accountId),
      { kind: 'mail_campaign_failed', title: campaign.name, link: `mail/campaigns/${id}` },
    );
  },
});
