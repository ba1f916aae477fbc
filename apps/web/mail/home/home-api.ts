/*
 * Binds the mail overview, deliverability and settings calls to one organization, typed by the two
 * contracts. The id is fixed at creation, so another organization needs a new object.
 */
import type { MailOverviewCalls } from '#contracts/mail/campaigns/overview-calls.ts';
import type { MailSettingsCalls } from '#contracts/mail/settings/settings-calls.ts';
import { productApi } from '#core/service/product-api.ts';

export function mailHomeApi(organizationId: string) {
  const call = productApi.calls<MailOverviewCalls & MailSettingsCalls>(organizationId);
  return {
    overview: call('GET mail/overview'),
    deliverability: call('GET mail/deliverability'),
    settings: call('GET mail/settings'),
    noteOnboarding: call('PUT mail/settings/onboarding'),
  };
}
