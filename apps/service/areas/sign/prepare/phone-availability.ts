/*
 * Tells whether phone numbers can be reached by text message and by WhatsApp. Null from
 * `whatsappObstacle` means that nothing stands in the way.
 */
import type { ChannelAvailability } from '#contracts/sign/draft-calls.ts';
import type { LinkChannel } from '#contracts/sign/identity.ts';
import { verificationSettings } from '#service/areas/sign/settings.ts';
import { channelsOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';

/** Text messages go to the outbox and need no setting up. */
export function phoneAvailabilityOf(
  company: CompanyContext,
): Record<LinkChannel, ChannelAvailability> {
  const reason = whatsappObstacle(company);
  return {
    sms: { available: true, reason: null, sandbox: false },
    whatsapp: { available: reason === null, reason },
  };
}

/**
 * Reports the first obstacle in the order of setting up: channel, connection, templates.
 */
function whatsappObstacle(company: CompanyContext) {
  const { channelId, otpTemplate, linkTemplate } = verificationSettings.of(company).whatsapp;
  if (!channelId) return 'no_channel';
  // A channel id that no longer finds a record counts as not connected.
  if (channelsOf(company).find(channelId)?.status !== 'connected') return 'channel_needs_attention';
  // Both templates are needed; one alone still counts as missing.
  return otpTemplate && linkTemplate ? null : 'templates_missing';
}
