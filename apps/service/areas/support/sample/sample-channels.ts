/*
 * Fills in what outside providers know of the sample's channels and adds a Messenger channel in
 * need of attention. The WhatsApp, email and Instagram channels are updated by id, so the basic
 * setup has to run first.
 */
import { META_BUSINESS_ID } from '#service/areas/support/settings/channels/meta-assets.ts';
import { channelsOf } from '#service/areas/support/setup-records.ts';
import { DAY_MS, timestamp } from '#service/frame/clock.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { supportId } from './sample-setup.ts';

/** How the providers know the sample's channels, and one whose access has run out. */
export function addSampleProviders(company: CompanyContext): void {
  const channels = channelsOf(company);
  const atMeta = (externalAssetId: string) => ({
    externalAssetId,
    externalAccountId: META_BUSINESS_ID,
  });
  channels.update(supportId('channel whatsapp'), atMeta('109900000000142'));
  channels.update(supportId('channel email'), {
    externalAssetId: 'care@sample.example',
    forwardingAddress: 'support-cedarandpalm@inbound.velkari.example',
  });
  // The updated record is kept as the pattern for the Messenger channel. Whatever is not
  // overridden below, such as provider and inbox, is the same for both; the asset id must be
  // overridden, or both would point at one asset.
  const instagram = channels.update(supportId('channel instagram'), atMeta('178400000000001'));
  channels.save({
    ...instagram,
    ...atMeta('112200000000001'),
    id: supportId('channel messenger'),
    channelType: 'messenger',
    name: 'Cedar & Palm on Facebook',
    displayIdentifier: 'm.me/cedarandpalm',
    status: 'needs_attention',
    lastWebhookAt: timestamp(company.clock, -3 * DAY_MS),
    lastError: {
      code: 'TOKEN_EXPIRED',
      message: 'The page’s access token has expired.',
      at: timestamp(company.clock, -2 * DAY_MS),
    },
  });
}
