/*
 * Fills a company with sample campaigns in different states, dated by its clock. Each sample takes
 * the same path: the names of its lists become ids, its own fields are laid over those of a new
 * campaign, and it is saved under an id made from its name. Those that have begun to send are then
 * launched and played through, while the others are just stored with the status they name. The
 * lists have to exist before, as names are looked up only once.
 */
import type { CampaignDraft } from '#contracts/mail/campaigns/campaigns.ts';
import { defaultAbTest, designsOf } from '#rules/mail/campaign-draft-rules.ts';
import { contactListsOf } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { campaignsOf, type StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { newCampaign } from '#service/areas/mail/campaigns/new-campaign.ts';
import { startingCampaign } from '#service/areas/mail/campaigns/sending/starting-job.ts';
import { SAMPLE_SENDER_ID } from '#service/areas/mail/sending/sample-sending.ts';
import { fixDesigns } from '#service/areas/mail/templates/fixed-designs.ts';
import { DAY_MS, HOUR_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { addLeavers, playSending } from './sample-sending.ts';

/**
 * The audience is left out because `lists` stands for it until `addCampaign` has turned the names
 * into ids.
 */
type SampleCampaign = Partial<Omit<StoredCampaign, 'audience'>> & {
  name: string;
  /** From today: when it was or will be sent, else when it was last edited. */
  day: number;
  /** Names of lists. */
  lists?: readonly string[];
};

const NEWS = { lists: ['Newsletter'], templateId: sampleId('mail template new-arrivals') };
const ARABIC = { lists: ['النشرة العربية'], templateId: sampleId('mail template lantern-nights') };

const SENT: readonly SampleCampaign[] = [
  {
    ...{ name: 'Spring collection', subject: 'Linen, cedar and light', day: -40 },
    ...{ ...NEWS, lists: ['Newsletter', 'النشرة العربية'] },
  },
  { name: 'Winter workshops', subject: 'Six evenings, one craft', day: -24, ...NEWS },
  { name: 'عرض نهاية الموسم', subject: 'خصم على كل قطع الأرز', day: -15, ...ARABIC },
  {
    ...{ name: 'Studio news', subject: 'What we have been building', day: -4, ...NEWS },
    kind: 'ab_test',
    abTest: {
      ...defaultAbTest(),
      samplePercent: 50,
      variants: [{ key: 'a' }, { key: 'b', subject: 'Three rooms we finished this month' }],
    },
  },
];

/**
 * None of these is launched while the sample is laid out, so no mails stand behind a status such
 * as `failed`.
 */
const OTHERS: readonly SampleCampaign[] = [
  {
    ...{ name: 'Trade partners update', subject: 'New terms for the trade', day: -9, ...NEWS },
    ...{ status: 'failed', lastError: 'PRE_SEND_CHECKS_FAILED', sendTiming: 'scheduled' },
  },
  {
    ...{ name: 'Showroom closing early', subject: 'We close at four today', day: -7, ...NEWS },
    status: 'cancelled',
  },
  { name: 'Customer survey', subject: '', day: -6 },
  { name: 'New season preview', subject: 'A first look', day: -1, lists: ['VIP clients'] },
  {
    ...{ name: 'دليل الإضاءة', subject: 'كيف تختار إضاءة غرفتك', day: -2, ...ARABIC },
    status: 'ready',
  },
  {
    ...{ name: 'Open house invitation', subject: 'Come and see the workshop', day: 3, ...NEWS },
    ...{ status: 'scheduled', sendTiming: 'scheduled' },
  },
];

/**
 * Rests on the name alone: renaming a sample changes its id, and two samples of one name would
 * share it.
 */
export function sampleCampaignId(name: string): string {
  return sampleId(`mail campaign ${name}`);
}

export function addSampleCampaigns(company: CompanyContext): void {
  const sent = SENT.map((sample) => addCampaign(company, sample));
  for (const campaign of sent) playSending(company, campaign);
  // Leavers are modelled on a mail already sent, so this has to follow the playing of that
  // campaign.
  if (sent[0]) addLeavers(company, sent[0]);
  for (const sample of OTHERS) {
    const { id, status, scheduledAt } = addCampaign(company, sample);
    // The failed sample has a `scheduledAt` as well, so the time alone must not lead to a starting
    // job.
    if (status === 'scheduled' && scheduledAt) {
      startingCampaign.schedule(company, { id }, { key: id, at: scheduledAt });
    }
  }
  const workshop = { name: 'Workshop places', subject: 'Two places are free', day: -1 };
  const preview = { name: 'Private preview', subject: 'Yours before anybody else’s', day: 0 };
  playSending(
    company,
    addCampaign(company, { ...workshop, ...NEWS, lists: ['Workshop guests'] }),
    'paused',
  );
  // With smart timing some mails may be due later than now. They stay in the queue, and the status
  // `sending` leaves the job in place.
  playSending(
    company,
    addCampaign(company, { ...preview, ...NEWS, lists: ['VIP clients'], sendTiming: 'smart' }),
    'sending',
  );
}

function addCampaign(
  company: CompanyContext,
  { day, lists = [], ...fields }: SampleCampaign,
): StoredCampaign {
  // The hour taken off puts even day 0 into the past. Day 3 lies 71 hours ahead, day -4 lies 97
  // hours back.
  const at = timestamp(company.clock, day * DAY_MS - HOUR_MS);
  // Two days before the sample's day, but counted from today for a later one: day -4 gives six
  // days ago, day 3 gives two. So no campaign was created or edited in the future.
  const before = timestamp(company.clock, (Math.min(day, 0) - 2) * DAY_MS);
  // The order of the fields matters: the sample's own win over the defaults and the dates above
  // them, while id and audience come last and cannot be replaced.
  const campaign = campaignsOf(company).save({
    ...newCampaign(company, fields.name),
    senderId: SAMPLE_SENDER_ID,
    timezone: 'Asia/Riyadh',
    createdAt: before,
    updatedAt: day > 0 ? before : at,
    scheduledAt: fields.sendTiming === 'scheduled' ? at : null,
    ...fields,
    id: sampleCampaignId(fields.name),
    audience: audienceOf(company, lists),
  });
  // The key has to be the one under which `contentOf` asks for the design and `launch` releases
  // it.
  if (campaign.status === 'scheduled')
    fixDesigns(company, `campaign ${campaign.id}`, designsOf(campaign));
  return campaign;
}

function audienceOf(company: CompanyContext, names: readonly string[]): CampaignDraft['audience'] {
  const lists = contactListsOf(company).all();
  // Takes the first list of that name. An unknown name adds nothing and raises no error, so a
  // misspelt one just makes the audience smaller.
  const includeLists = names.flatMap((name) => lists.find((list) => list.name === name)?.id ?? []);
  return { includeLists, includeSegments: [], excludeLists: [], excludeSegments: [] };
}
