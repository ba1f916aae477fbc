/*
 * Supplies the starting values of a campaign draft and fills the gaps of a stored campaign with
 * them. designsOf then tells from a draft which templates it needs.
 */
import type {
  AbTestSettings,
  Campaign,
  CampaignAudience,
  CampaignDraft,
  SmartSendWindow,
} from '#contracts/mail/campaigns/campaigns.ts';

/**
 * Builds a new object on each call, so that changing the variants of one draft does not reach
 * another.
 */
export function defaultAbTest(): AbTestSettings {
  return {
    variable: 'subject',
    variants: [{ key: 'a' }, { key: 'b' }],
    samplePercent: 20,
    testDurationHours: 4,
    winnerMetric: 'click',
    minSample: 20,
  };
}

export function defaultSmartWindow(): SmartSendWindow {
  return {
    startHour: 9,
    endHour: 11,
    weekdays: [1, 2, 3, 4, 5],
    horizonHours: 24,
    minConfidence: 0.6,
  };
}

/** The designs that a campaign sends: two where a test compares them. */
export function designsOf({
  kind,
  templateId,
  abTest,
}: Pick<CampaignDraft, 'kind' | 'templateId' | 'abTest'>): (string | null)[] {
  if (kind !== 'ab_test' || abTest?.variable !== 'content') return [templateId];
  // The campaign's own template serves as the first design, and variant b brings the second. Null
  // holds its place while none is chosen, so a content test still yields two entries.
  const other = abTest.variants.find(({ key }) => key === 'b');
  return [templateId, other?.templateId ?? null];
}

/** Older campaigns lack what was added since: those fields are as in a new one. */
type StoredCampaign = Pick<Campaign, 'name' | 'subject' | 'preheader'> &
  Partial<Omit<Campaign, 'audience' | 'abTest'>> & {
    audience?: Partial<CampaignAudience> | undefined;
    abTest?: Partial<AbTestSettings> | null | undefined;
  };

/**
 * Stored test settings are laid over the defaults field by field, while a stored smart window is
 * taken whole. A campaign without a test keeps null rather than gaining one. An empty timezone
 * also becomes UTC, and any kind but "ab_test" becomes "regular".
 */
export function toCampaignDraft(campaign: StoredCampaign): CampaignDraft {
  const { audience, abTest } = campaign;
  return {
    name: campaign.name,
    kind: campaign.kind === 'ab_test' ? 'ab_test' : 'regular',
    subject: campaign.subject,
    preheader: campaign.preheader,
    senderId: campaign.senderId ?? null,
    replyTo: campaign.replyTo ?? null,
    templateId: campaign.templateId ?? null,
    audience: {
      includeLists: audience?.includeLists ?? [],
      includeSegments: audience?.includeSegments ?? [],
      excludeLists: audience?.excludeLists ?? [],
      excludeSegments: audience?.excludeSegments ?? [],
    },
    timezone: campaign.timezone || 'UTC',
    abTest: abTest ? { ...defaultAbTest(), ...abTest } : null,
    sendTiming: campaign.sendTiming ?? 'now',
    smartWindow: campaign.smartWindow ?? defaultSmartWindow(),
    tracking: campaign.tracking ?? null,
  };
}
