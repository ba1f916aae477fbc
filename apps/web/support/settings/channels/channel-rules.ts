/*
 * Holds the channel settings' rules that need no React: which address may be opened for
 * authorization, when a channel was last active, and how the assets of a Meta grant become rows to
 * choose from. assetSections maps three differently shaped lists to one AssetRow shape and asks
 * obstacleOf whether each can be ticked. The functions keep no state and leave their input
 * unchanged.
 */
import { LOOPBACK_HOSTS } from '#contracts/loopback-hosts.ts';
import type { MetaAssetChoice, MetaGrant } from '#contracts/support/channel-calls.ts';
import type { SupportChannel } from '#contracts/support/desk-setup.ts';
import { parseUrl } from '#core/browser/safe-address.ts';

export interface AssetRow extends Omit<MetaAssetChoice, 'inboxId'> {
  title: string;
  line: string;
  /** Why it cannot be chosen. */
  obstacle: 'alreadyConnected' | 'pageCannotMessage' | null;
}

/** Secure, or on this machine. */
export function isAuthorizationAddress(address: string): boolean {
  // An unreadable address or one that carries a user name or password is refused before the scheme
  // is looked at. Plain http passes only for a host in LOOPBACK_HOSTS.
  const url = parseUrl(address);
  if (!url || url.username || url.password) return false;
  return (
    url.protocol === 'https:' || (url.protocol === 'http:' && LOOPBACK_HOSTS.includes(url.hostname))
  );
}

/**
 * Missing times are dropped and the rest sorted as text, so the latest comes last only if all
 * share one sortable format. With 09:00 inbound, no outbound and 11:30 health on the same day, the
 * result is 11:30; with none it is null.
 */
export function lastActivityOf(channel: SupportChannel): string | null {
  const { lastInboundAt, lastOutboundAt, lastWebhookAt, lastHealthAt } = channel;
  return (
    [lastInboundAt, lastOutboundAt, lastWebhookAt, lastHealthAt].filter(Boolean).sort().at(-1) ??
    null
  );
}

export function assetSections({ whatsapp, pages, instagram }: MetaGrant, qualityLabel: string) {
  // Skips empty parts, so no separator is left dangling: a number without an account name or
  // rating gives just the number. AssetLine splits on this same separator, so the two must change
  // together.
  const line = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' · ');
  const waNumbers = whatsapp.map(
    (number): AssetRow => ({
      channelType: 'whatsapp',
      assetId: number.phoneNumberId,
      title: number.verifiedName || number.displayPhoneNumber,
      line: line(
        number.displayPhoneNumber,
        number.wabaName,
        number.qualityRating && `${qualityLabel}: ${number.qualityRating}`,
      ),
      obstacle: obstacleOf(number),
    }),
  );
  const fbPages = pages.map(
    (page): AssetRow => ({
      channelType: 'messenger',
      assetId: page.pageId,
      title: page.name,
      line: page.pageId,
      obstacle: obstacleOf(page),
    }),
  );
  const igAccounts = instagram.map(
    (account): AssetRow => ({
      channelType: 'instagram',
      assetId: account.igId,
      title: account.username ? `@${account.username}` : account.pageName,
      line: line(account.pageName, account.igId),
      obstacle: obstacleOf(account),
    }),
  );
  return [
    { heading: 'waNumbers', rows: waNumbers },
    { heading: 'fbPages', rows: fbPages },
    { heading: 'igAccounts', rows: igAccounts },
  ] as const;
}

/**
 * An existing connection is reported first, even if messaging is also barred. Only an explicit
 * false bars an asset; one without canMessage stays selectable.
 */
function obstacleOf(asset: { connected: boolean; canMessage?: boolean }): AssetRow['obstacle'] {
  if (asset.connected) return 'alreadyConnected';
  return asset.canMessage === false ? 'pageCannotMessage' : null;
}
