import { randomUUID } from 'node:crypto';
import type { TestDelivery } from '#contracts/mail/campaigns.ts';
import type { StoredCampaign } from '#service/areas/mail/campaigns/campaigns.ts';
import { contentOf } from '#service/areas/mail/campaigns/sending/contents.ts';
import { deliver } from '#service/areas/mail/delivery/deliver.ts';
import { sendingStandingOf } from '#service/areas/mail/sending-standing.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { conflict, forbidden } from '#service/frame/refusals.ts';
import { variantsOf } from './checks.ts';

/** As the campaign stands now. Tests count in no figures. */
export function sendTests(
  company: CompanyContext,
  campaign: StoredCampaign,
  addresses: readonly string[],
): TestDelivery[] {
  if (sendingStandingOf(company).suspension) throw forbidden('This company’s mail is suspended.');
  const [own] = variantsOf(campaign);
  const content = own && contentOf(company, campaign, own);
  if (!content) {
    throw conflict('CAMPAIGN_INCOMPLETE', 'A test needs a verified sender and a design.');
  }
  const source = `test ${campaign.id}` as const;
  const purpose = { kind: 'marketing', isTest: true } as const;
  return addresses.map((email) => {
    const mail = deliver(company, { id: randomUUID(), source, email, ...purpose }, content);
    return { to: email, status: mail.status, ...(mail.errorCode && { reason: mail.errorCode }) };
  });
}
