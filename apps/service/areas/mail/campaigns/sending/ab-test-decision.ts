import type { StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { variantFigures } from '#service/areas/mail/campaigns/figures/variant-figures.ts';
import { mailsOf, type StoredMail } from '#service/areas/mail/delivery/mails.ts';
import { HOUR_MS, hasPassed, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { chooseWinner } from './ab-test-rules.ts';
import { type Launch, launchesOf, type VariantKey } from './launches.ts';
import { PART_SIZE } from './queue-parts.ts';
import { planAnew } from './timetable.ts';

const COUNTED = { click: 'uniqueClicks', open: 'uniqueOpens', conversion: 'conversions' } as const;

/** There is none to make without a test, nor when nobody was held back for the winner. */
export function decisionFor(
  { kind, abTest }: StoredCampaign,
  isAnybodyLeft: boolean,
): Launch['decision'] {
  if (kind !== 'ab_test' || !abTest || isAnybodyLeft) return null;
  const { winnerMetric: metric, minSample } = abTest;
  return { reason: 'no_holdout', winner: null, metric, minSample };
}

/**
 * Which variant goes to everybody who was held back. The test lasts from the moment when the last
 * of its readers has the mail.
 */
export function decide(company: CompanyContext, campaign: StoredCampaign, launch: Launch): Launch {
  const { abTest } = campaign;
  if (!abTest || !launch.contents.b || launch.decision) return launch;
  const { winnerMetric: metric, minSample, testDurationHours } = abTest;
  if (!launch.decideAt) {
    if (nextMailOf(company, launch)) return launch;
    const decideAt = timestamp(company.clock, testDurationHours * HOUR_MS);
    return launchesOf(company).save({ ...launch, decideAt });
  }
  if (!hasPassed(company.clock, launch.decideAt)) return launch;
  const figures = variantFigures(company, campaign.id);
  const resultOf = (key: VariantKey) => {
    const { sent, ...counts } = figures[key];
    return { key, sent, successes: counts[COUNTED[metric]] };
  };
  const { winner, reason } = chooseWinner([resultOf('a'), resultOf('b')], minSample);
  return launchesOf(company).save({ ...launch, decision: { winner, reason, metric, minSample } });
}

/** The first that still waits for its time; whoever is held back has none yet. */
export function nextMailOf(company: CompanyContext, { id }: Launch): StoredMail | undefined {
  const queued = { source: `campaign ${id}`, status: 'queued', dueAt: { above: '' } } as const;
  return mailsOf(company).where(queued, { orderBy: 'dueAt', limit: 1 })[0];
}

/** Lets some of those go who were held back. Gives whether nobody is left. */
export function releasePart(
  company: CompanyContext,
  campaign: StoredCampaign,
  { decision }: Launch,
): boolean {
  const variant = decision?.winner;
  if (!variant) return true;
  const waiting = { source: `campaign ${campaign.id}`, status: 'queued', dueAt: '' } as const;
  const held = mailsOf(company).where(waiting, { limit: PART_SIZE });
  planAnew(
    company,
    campaign,
    held.map((mail) => ({ ...mail, variant })),
  );
  return held.length < PART_SIZE;
}
