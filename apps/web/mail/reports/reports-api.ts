/*
 * Names the service calls that the reports use and ties each to one organization.
 */
import type { CampaignCalls } from '#contracts/mail/campaigns/campaign-calls.ts';
import type { MailConversionCalls } from '#contracts/mail/campaigns/conversion-calls.ts';
import type { MailOverviewCalls } from '#contracts/mail/campaigns/overview-calls.ts';
import { productApi } from '#core/service/product-api.ts';

/**
 * Each member is a function that sends its request when called, so building this object on each
 * render sends nothing. `analytics` takes the campaign's id for `:id`.
 */
export function reportsApi(organizationId: string) {
  const call = productApi.calls<MailOverviewCalls & CampaignCalls & MailConversionCalls>(
    organizationId,
  );
  return {
    overview: call('GET mail/overview'),
    campaigns: call('GET mail/campaigns'),
    analytics: call('GET mail/campaigns/:id/analytics'),
    conversions: call('GET mail/conversions'),
    attribution: call('GET mail/conversions/model'),
  };
}
