/*
 * Sends the present content of a campaign to given addresses without launching it. The content is
 * built by the function that a launch uses too, so sender, design and tracking follow the same
 * rules.
 */
import type { TestDelivery } from '#contracts/mail/campaigns/campaigns.ts';
import type { StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { contentOf } from '#service/areas/mail/campaigns/sending/contents.ts';
import { sendTests } from '#service/areas/mail/delivery/test-mails.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict } from '#service/frame/refusals.ts';
import { variantsOf } from './checks.ts';

/** As the campaign stands now; of two variants the first. */
export function testCampaign(
  company: CompanyContext,
  campaign: StoredCampaign,
  addresses: readonly string[],
): TestDelivery[] {
  const [own] = variantsOf(campaign);
  // Undefined without a variant, a usable sender or a design; each of these ends in the same
  // conflict.
  const content = own && contentOf(company, campaign, own);
  if (!content) {
    throw conflict('CAMPAIGN_INCOMPLETE', 'A test needs a verified sender and a design.');
  }
  return sendTests(company, addresses, { ...content, kind: 'marketing', subjectId: campaign.id });
}
