import type { CampaignAnalytics } from '#contracts/mail/campaigns/campaign-analytics.ts';
import type { AudiencePreview } from '#contracts/mail/campaigns/campaigns.ts';
import type { MailContent } from '#service/areas/mail/delivery/deliver.ts';
import { companyCollection } from '#service/store/collection.ts';

export type VariantKey = 'a' | 'b';

/** What was fixed when a campaign began to be sent. */
export interface Launch {
  /** The campaign's. */
  id: string;
  audience: AudiencePreview;
  /** Without B unless two variants are tested. */
  contents: { a: MailContent; b?: MailContent | undefined };
  /** When the test ends; null until all its readers have the mail. */
  decideAt: string | null;
  /** After a pause. Whoever's own hour passed before gets the mail at their next one. */
  resumedAt?: string;
  decision: (NonNullable<CampaignAnalytics['abDecision']> & { winner: VariantKey | null }) | null;
}

export const launchesOf = companyCollection<Launch>('mail/campaign-launches');
