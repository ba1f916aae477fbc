/*
 * Starts the sending of a campaign. Audience, checks and contents come first, so that a refusal
 * leaves the queue untouched; then the mails are queued, the launch is recorded, the job is
 * scheduled and the campaign is marked as sending. The audience is chosen once and handed to the
 * checks, which therefore judge the very recipients who are queued.
 */
import type { StoredContact } from '#service/areas/mail/audience/contacts/contacts.ts';
import { campaignsOf, type StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { chooseAudience } from '#service/areas/mail/campaigns/preparing/audience.ts';
import { checkCampaign, variantsOf } from '#service/areas/mail/campaigns/preparing/checks.ts';
import { releaseDesigns } from '#service/areas/mail/templates/fixed-designs.ts';
import { timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { decisionFor } from './ab-test-decision.ts';
import { drawSample } from './ab-test-rules.ts';
import { contentOf } from './contents.ts';
import { launchesOf } from './launches.ts';
import { queueInParts } from './queue-parts.ts';
import { sendingMails, waitingOf } from './sending-job.ts';
import { timetableFor } from './timetable.ts';

/** The page's verdict may be older than the draft, so the service asks again itself. */
export function refuseUnlessReady(
  company: CompanyContext,
  campaign: StoredCampaign,
  chosen = chooseAudience(company, campaign.audience),
): void {
  if (checkCampaign(company, campaign, chosen).ok) return;
  throw conflict('PRE_SEND_CHECKS_FAILED', 'Some pre-send checks fail.');
}

/** Puts everybody into the queue and begins. From here on no edit changes what is sent. */
export function launch(company: CompanyContext, campaign: StoredCampaign): StoredCampaign {
  const chosen = chooseAudience(company, campaign.audience);
  refuseUnlessReady(company, campaign, chosen);
  const { recipients, counts } = chosen;
  const [a, b] = variantsOf(campaign).map((variant) => contentOf(company, campaign, variant));
  if (!a) throw conflict('PRE_SEND_CHECKS_FAILED', 'The campaign has no sender or no design.');

  const { abTest } = campaign;
  const ids = recipients.map(({ id }) => id);
  // Without content for B no sample is drawn, and everybody gets A. With 1000 recipients and 20
  // percent, 200 are drawn and 800 wait.
  const sample = b && abTest ? drawSample(campaign.id, ids, abTest.samplePercent) : undefined;
  queueRecipients(company, campaign, recipients, sample);
  // If the sample takes in everybody, nobody waits for a winner, and the decision is recorded at
  // once as `no_holdout`.
  launchesOf(company).save({
    id: campaign.id,
    audience: counts,
    contents: { a, b },
    decideAt: null,
    decision: decisionFor(campaign, !!sample && sample.size < ids.length),
  });
  // The campaign's id is the key, by which the job can be cancelled later.
  sendingMails.schedule(company, { id: campaign.id }, { key: campaign.id });
  // Only now, as the launch holds its own contents and no longer needs the fixed designs.
  releaseDesigns(company, `campaign ${campaign.id}`);
  const begun = { status: 'sending', sendStartedAt: timestamp(company.clock) } as const;
  return campaignsOf(company).save({ ...campaign, ...begun, ...waitingOf(company, campaign) });
}

function queueRecipients(
  company: CompanyContext,
  campaign: StoredCampaign,
  recipients: readonly StoredContact[],
  sample: ReturnType<typeof drawSample> | undefined,
): void {
  // Only those who get their mail without waiting are planned. Whoever is held back gets a time
  // when a winner releases them.
  const first = sample ? recipients.filter(({ id }) => sample.has(id)) : recipients;
  const timetable = timetableFor(company, campaign, first);
  // Someone outside the sample has no entry in the timetable, so the empty `dueAt` stays and the
  // variant is null; both mark the mail as held back. The timetable is spread last because it has
  // to replace that empty time.
  const mails = recipients.map(({ id, email, firstName, lastName }) => ({
    id: `${campaign.id} ${id}`,
    source: `campaign ${campaign.id}` as const,
    kind: 'marketing' as const,
    email,
    contactId: id,
    name: `${firstName} ${lastName}`.trim(),
    variant: sample ? (sample.get(id) ?? null) : 'a',
    dueAt: '',
    ...timetable.get(id),
  }));
  queueInParts(company, campaign.id, mails);
}
