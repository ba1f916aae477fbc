/*
 * Turns a campaign's mails, launch and conversions into the figures members see. The mails are
 * read once, and the same array goes through the helpers for counts, suspect opens, timeline,
 * timings and links; only the variant figures query mails for themselves. The counts have to be
 * ready first, since the rates divide them and the links need the number delivered. Without a
 * launch the figures still come out, with no variants and an audience of 0.
 */
import type {
  CampaignAnalytics,
  CampaignCounts,
} from '#contracts/mail/campaigns/campaign-analytics.ts';
import type { StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { type Launch, launchesOf } from '#service/areas/mail/campaigns/sending/launches.ts';
import { ATTRIBUTION } from '#service/areas/mail/conversions.ts';
import {
  firstEvent,
  type MailEventType,
  mailsOf,
  type StoredMail,
} from '#service/areas/mail/delivery/mails.ts';
import { alarmRatesOf, share } from '#service/areas/mail/delivery/rates.ts';
import { mailSettingsOf } from '#service/areas/mail/settings/mail-settings.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conversionFigures } from './conversion-figures.ts';
import { hasClicked, hasOpened, isSuspectOpen, linksOf, timelineOf } from './engagement-rules.ts';
import { linkLabels } from './sent-content.ts';
import { type VariantFigures, variantFigures } from './variant-figures.ts';

export function analyticsOf(company: CompanyContext, campaign: StoredCampaign): CampaignAnalytics {
  const mails = mailsOf(company).where({ source: `campaign ${campaign.id}` });
  const launch = launchesOf(company).find(campaign.id);
  const conversions = conversionFigures(company, campaign.id);
  // Neither half overwrites the other: `MailCounts` leaves out just the three counts that
  // `conversionFigures` supplies. A count added to the contract has to be filled by one of the
  // two.
  const counts = { ...mailCounts(mails, launch), ...conversions.counts };
  const settings = mailSettingsOf(company);
  const usual = { opens: settings.openTracking, clicks: settings.clickTracking };
  // For tracking, the launch's content for A comes before the campaign's own choice, and that
  // before the company's settings, so a later change of settings doesn't alter what a launch has
  // recorded. Without content for B no variant figures are computed, and `testResults` takes their
  // absence for a campaign without a test.
  return {
    counts,
    rates: ratesOf(counts),
    tracking: launch?.contents.a.tracking ?? campaign.tracking ?? usual,
    opens: { estimated: counts.uniqueOpens, suspect: suspectOpens(mails) },
    revenue: conversions.revenue,
    attribution: { windowDays: ATTRIBUTION.windowDays },
    timeline: timelineOf(mails),
    ...testResults(launch, launch?.contents.b && variantFigures(company, campaign.id)),
    smartSend: timingsOf(mails),
    links: linksOf(mails, counts.delivered, linkLabels(company, campaign.id)),
  };
}

type MailCounts = Omit<CampaignCounts, 'conversions' | 'uniqueConverters' | 'assistedConversions'>;

/**
 * Unique figures count mails, totals count events. Suspect opens are left out of `uniqueOpens` but
 * stay in `totalOpens`: a mail opened after 2 seconds and again after an hour gives 1 and 2, and
 * with the first opening alone 0 and 1.
 */
function mailCounts(mails: readonly StoredMail[], launch: Launch | undefined): MailCounts {
  const having = (type: MailEventType) => mails.filter((mail) => firstEvent(mail, type)).length;
  const being = (...statuses: StoredMail['status'][]) =>
    mails.filter(({ status }) => statuses.includes(status)).length;
  const total = (type: MailEventType) =>
    mails.flatMap(({ events }) => events).filter((event) => event.type === type).length;
  // One soft bounce among its events is enough, and a mail with several still counts once.
  const softBounced = mails.filter(({ events }) =>
    events.some(({ type, detail }) => type === 'bounced' && detail === 'soft'),
  ).length;
  // `rejected` is a part of `submitted`, not an addition to it: 95 sent, 3 failed and 2 unknown
  // make 100 submitted and 3 rejected. Mails with another status, such as those still queued, are
  // in neither.
  return {
    selected: launch?.audience.selected ?? 0,
    eligible: launch?.audience.eligible ?? 0,
    submitted: being('sent', 'failed', 'unknown'),
    rejected: being('failed'),
    delivered: having('delivered'),
    bounced: having('bounced'),
    softBounced,
    complaints: having('complaint'),
    unsubscribes: having('unsubscribed'),
    uniqueOpens: mails.filter(hasOpened).length,
    totalOpens: total('opened'),
    uniqueClicks: mails.filter(hasClicked).length,
    totalClicks: total('clicked'),
  };
}

/**
 * Delivery is measured against mails with a known outcome: 90 delivered and 10 bounced give 90 of
 * 100, however many have neither event yet. The two conversion rates differ in what they count:
 * conversions for each delivered mail, but different people for each clicker.
 */
function ratesOf(counts: CampaignCounts): CampaignAnalytics['rates'] {
  const { delivered, bounced, uniqueClicks, uniqueOpens, conversions } = counts;
  // Clicks don't need a counted opening, so `clickToOpen` below can be asked for 30 clickers of 20
  // openers.
  const perDelivered = (count: number) => share(count, delivered);
  return {
    delivery: share(delivered, delivered + bounced),
    open: perDelivered(uniqueOpens),
    click: perDelivered(uniqueClicks),
    ...alarmRatesOf(counts),
    clickToOpen: share(uniqueClicks, uniqueOpens),
    unsubscribe: perDelivered(counts.unsubscribes),
    conversionPerDelivered: perDelivered(conversions),
    conversionPerClicker: share(counts.uniqueConverters, uniqueClicks),
  };
}

/**
 * Counts events, not mails: three fast openings of one mail add 3 here, while `uniqueOpens` may
 * still be 0.
 */
function suspectOpens(mails: readonly StoredMail[]): number {
  return mails.flatMap((mail) => mail.events.filter((event) => isSuspectOpen(mail, event))).length;
}

function testResults(
  launch: Launch | undefined,
  figures: Record<'a' | 'b', VariantFigures> | undefined,
): Pick<CampaignAnalytics, 'variants' | 'abDecision'> {
  if (!launch || !figures) return { variants: [], abDecision: null };
  const { winner, ...abDecision } = launch.decision ?? { winner: null };
  const variants = (['a', 'b'] as const).map((key) => ({
    key,
    ...figures[key],
    winner: key === winner,
  }));
  return { variants, abDecision: 'reason' in abDecision ? abDecision : null };
}

/** How many got which kind of time of their own. */
function timingsOf(mails: readonly StoredMail[]): CampaignAnalytics['smartSend'] {
  // Mails without a timing yield an empty array, which `flatMap` drops, so they form no group.
  const reasons = [...new Set(mails.flatMap(({ timing }) => timing ?? []))];
  return reasons.map((reason) => {
    const timed = mails.filter(({ timing }) => timing === reason);
    // A part of `recipients`, not an addition: of 10 mails with one reason, 4 of them queued, the
    // figures are 10 and 4.
    const waiting = timed.filter(({ status }) => status === 'queued').length;
    return { reason, recipients: timed.length, waiting };
  });
}
