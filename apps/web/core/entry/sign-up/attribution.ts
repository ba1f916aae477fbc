/*
 * Remembers for the tab where a visitor came from, until a sign-up has used it. A landing is read
 * into a record, which is stored if the one already there may give way. Values from the address
 * and values from storage both pass through `sanitizeAttribution`, so neither is used as it was
 * found.
 */
import { parseUrl } from '#core/browser/safe-address.ts';
import { tabStorage } from '#core/browser/web-storage.ts';
import { type SignUpAttribution, sanitizeAttribution } from '#rules/accounts/attribution-rules.ts';

const STORAGE_KEY = 'velkari-attribution-v1';

/** The fields that tell of a campaign, each with the query parameter it comes from. */
const CAMPAIGN_PARAMETERS = {
  utmSource: 'utm_source',
  utmMedium: 'utm_medium',
  utmCampaign: 'utm_campaign',
  utmTerm: 'utm_term',
  utmContent: 'utm_content',
  gclid: 'gclid',
  gbraid: 'gbraid',
  wbraid: 'wbraid',
};

export interface Landing {
  search: string;
  pathname: string;
  referrer: string;
  host: string;
  language: string;
}

export function readAttribution(landing: Landing): SignUpAttribution {
  const query = new URLSearchParams(landing.search);
  const campaign = Object.entries(CAMPAIGN_PARAMETERS).map(([field, name]) => [
    field,
    query.get(name),
  ]);
  const referrerHost = parseUrl(landing.referrer)?.hostname;
  // `host` has the port and `hostname` has not: `velkari.example:8443` must become
  // `velkari.example`, or a visit from the own site would count as a referral.
  const ownHost = landing.host.replace(/:\d+$/, '').toLowerCase();
  return sanitizeAttribution({
    ...Object.fromEntries(campaign),
    landingPath: landing.pathname,
    referrerHost: referrerHost === ownHost ? null : referrerHost,
    locale: landing.language,
  });
}

/** The tab's first landing counts, unless a later one is the first to come from a campaign. */
export function captureAttribution(landing = currentLanding(), storage = tabStorage): void {
  const attribution = readAttribution(landing);
  if (storage.getItem(STORAGE_KEY)) {
    const stored = storage.getJson(STORAGE_KEY);
    // Null means that something is stored but cannot be read, and such a record is kept. A
    // readable one gives way only if it has no campaign and the new landing has.
    const mayBeReplaced = stored !== null && !hasCampaign(sanitizeAttribution(stored));
    if (!mayBeReplaced || !hasCampaign(attribution)) return;
  }
  storage.setItem(STORAGE_KEY, JSON.stringify(attribution));
}

export function readStoredAttribution(storage = tabStorage): SignUpAttribution | undefined {
  const attribution = sanitizeAttribution(storage.getJson(STORAGE_KEY));
  // Callers get undefined instead of an empty object, so there is one way to say that nothing is
  // known.
  return Object.keys(attribution).length > 0 ? attribution : undefined;
}

export function clearAttribution(storage = tabStorage): void {
  storage.removeItem(STORAGE_KEY);
}

function hasCampaign(attribution: SignUpAttribution): boolean {
  // Looks for the key and not its value, so it relies on `sanitizeAttribution` leaving out the
  // fields it rejects.
  return Object.keys(CAMPAIGN_PARAMETERS).some((field) => field in attribution);
}

function currentLanding(): Landing {
  const { search, pathname, host } = location;
  return { search, pathname, host, referrer: document.referrer, language: navigator.language };
}
