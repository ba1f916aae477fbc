import { fixedQuery } from '#contracts/calling/api-paths.ts';
import { logger } from '#core/kit/logger.ts';
import type { SignUpAttribution } from '#rules/accounts/attribution-rules.ts';

interface AdvertisingSettings {
  accountId?: string;
  conversionLabel?: string;
  tagScript?: string;
}

/** Unset in an ordinary build, which therefore reports nothing. */
const BUILD_SETTINGS: AdvertisingSettings = {
  accountId: import.meta.env.VITE_ADS_ACCOUNT_ID,
  conversionLabel: import.meta.env.VITE_ADS_CONVERSION_LABEL,
  tagScript: import.meta.env.VITE_ADS_TAG_SCRIPT,
};

declare global {
  var dataLayer: unknown[] | undefined;
  var gtag: ((...command: unknown[]) => void) | undefined;
}

/** The address that the network is told: the click ids and nothing else of the visit. */
function conversionPageUrl(origin: string, attribution?: SignUpAttribution): string | null {
  const { gclid, gbraid, wbraid } = attribution ?? {};
  const query = fixedQuery({ gclid, gbraid, wbraid });
  return query ? `${origin}/sign-up${query}` : null;
}

/** True when the report was handed to the network's tag. It never stops a sign-up. */
export function reportSignUpConversion(
  organizationId: string,
  attribution: SignUpAttribution | undefined,
  { accountId, conversionLabel, tagScript } = BUILD_SETTINGS,
): boolean {
  const page = conversionPageUrl(location.origin, attribution);
  if (!accountId || !conversionLabel || !tagScript || !page) return false;
  try {
    const send = commandQueue();
    send('consent', 'default', {
      ad_storage: 'denied',
      ad_user_data: 'denied',
      ad_personalization: 'denied',
      analytics_storage: 'denied',
    });
    send('set', 'ads_data_redaction', true);
    send('js', new Date());
    send('config', accountId, { page_location: page, send_page_view: false });
    send('event', 'conversion', {
      send_to: `${accountId}/${conversionLabel}`,
      transaction_id: organizationId,
    });
    loadTagOnce(tagScript, accountId);
    return true;
  } catch (failure) {
    logger.warn('The sign-up was not reported', failure);
    return false;
  }
}

function commandQueue() {
  globalThis.dataLayer ??= [];
  globalThis.gtag ??= function gtag() {
    // biome-ignore lint/complexity/noArguments: the tag takes only this object for a command
    globalThis.dataLayer?.push(arguments);
  };
  return globalThis.gtag;
}

function loadTagOnce(address: string, accountId: string): void {
  if (document.querySelector('script[data-vk-gtag]')) return;
  const source = new URL(address);
  source.searchParams.set('id', accountId);
  const script = document.createElement('script');
  script.async = true;
  script.src = source.href;
  script.setAttribute('data-vk-gtag', '');
  document.head.append(script);
}
