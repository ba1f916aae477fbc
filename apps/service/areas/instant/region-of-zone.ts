import { currencyForCountry } from '#rules/accounts/country-and-currency.ts';
import { countryFromTimeZone } from '#rules/accounts/guess-country.ts';

const FALLBACK_COUNTRY = 'US';
const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ';

/** Newer engines have the method, older ones the property. */
type LocaleWithZones = Intl.Locale & { getTimeZones?(): string[]; timeZones?: string[] };

/** Where a company is, and what it reckons in, when only its time zone is known. */
export function regionOfZone(timezone: string): { country: string; baseCurrency: string } {
  const country = countryFromTimeZone(timezone) ?? countryWithZone(timezone) ?? FALLBACK_COUNTRY;
  return { country, baseCurrency: currencyForCountry(country) };
}

/** The engine can list the time zones of a country, but not tell whose a zone is. */
function countryWithZone(timeZone: string): string | undefined {
  if (!timeZone.includes('/') || timeZone.startsWith('Etc/')) return undefined;
  // Zones have been renamed, and each is listed by one name only.
  const listed = new Intl.DateTimeFormat('en', { timeZone }).resolvedOptions().timeZone;
  for (const first of LETTERS) {
    for (const second of LETTERS) {
      const place: LocaleWithZones = new Intl.Locale(`und-${first}${second}`);
      const zones = place.getTimeZones?.() ?? place.timeZones;
      // A former country's code gives the present one as its region.
      if (zones?.includes(listed)) return place.region;
    }
  }
  return undefined;
}
