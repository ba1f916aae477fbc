import type { CampaignAnalytics } from '#contracts/mail/campaign-analytics.ts';
import type { CampaignCalls } from '#contracts/mail/campaign-calls.ts';
import type { MailConversionCalls } from '#contracts/mail/conversion-calls.ts';
import type { MailOverviewCalls } from '#contracts/mail/overview-calls.ts';
import { encoded } from '#core/service/api-paths.ts';
import { productApi } from '#core/service/product-api.ts';

export function reportsApi(organizationId: string) {
  const call = productApi.calls<MailOverviewCalls & CampaignCalls & MailConversionCalls>(
    organizationId,
  );
  return {
    overview: call('GET mail/overview'),
    campaigns: call('GET mail/campaigns'),
    analytics: (id: string) =>
      productApi
        .mail(organizationId)
        .request<CampaignAnalytics>(encoded`campaigns/${id}/analytics`),
    conversions: call('GET mail/conversions'),
    attribution: call('GET mail/conversions/model'),
  };
}
