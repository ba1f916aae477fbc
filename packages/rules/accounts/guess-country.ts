/**
 * Guesses a visitor's country from the server's answer, then the time zone, then the languages,
 * and falls back to "US". Each step answers null when it cannot tell, which lets the next one try.
 * The table holds old and new names of some zones, such as Asia/Calcutta and Asia/Kolkata, since
 * browsers may report either.
 */
const TIME_ZONE_COUNTRIES: Readonly<Record<string, string>> = {
  'Asia/Baghdad': 'IQ',
  'Asia/Riyadh': 'SA',
  'Africa/Cairo': 'EG',
  'Asia/Dubai': 'AE',
  'Asia/Kuwait': 'KW',
  'Asia/Qatar': 'QA',
  'Asia/Bahrain': 'BH',
  'Asia/Muscat': 'OM',
  'Asia/Amman': 'JO',
  'Asia/Beirut': 'LB',
  'Asia/Damascus': 'SY',
  'Europe/Istanbul': 'TR',
  'Asia/Istanbul': 'TR',
  'Africa/Casablanca': 'MA',
  'Africa/Tunis': 'TN',
  'Africa/Algiers': 'DZ',
  'Africa/Tripoli': 'LY',
  'Asia/Aden': 'YE',
  'Africa/Khartoum': 'SD',
  'Asia/Tehran': 'IR',
  'Asia/Karachi': 'PK',
  'Asia/Kolkata': 'IN',
  'Asia/Calcutta': 'IN',
  'Europe/London': 'GB',
  'Europe/Dublin': 'IE',
  'Europe/Berlin': 'DE',
  'Europe/Paris': 'FR',
  'Europe/Rome': 'IT',
  'Europe/Madrid': 'ES',
  'Europe/Amsterdam': 'NL',
  'Europe/Brussels': 'BE',
  'Europe/Vienna': 'AT',
  'Europe/Lisbon': 'PT',
  'Europe/Helsinki': 'FI',
  'Europe/Athens': 'GR',
  'Europe/Zurich': 'CH',
  'Asia/Tokyo': 'JP',
  'Asia/Shanghai': 'CN',
  'America/New_York': 'US',
  'America/Chicago': 'US',
  'America/Denver': 'US',
  'America/Phoenix': 'US',
  'America/Los_Angeles': 'US',
  'America/Anchorage': 'US',
  'America/Detroit': 'US',
  'Pacific/Honolulu': 'US',
  'America/Toronto': 'CA',
  'America/Vancouver': 'CA',
  'America/Edmonton': 'CA',
  'America/Winnipeg': 'CA',
  'America/Halifax': 'CA',
  'Europe/Stockholm': 'SE',
  'Europe/Oslo': 'NO',
  'Europe/Copenhagen': 'DK',
  'Europe/Warsaw': 'PL',
  'Europe/Prague': 'CZ',
  'Europe/Budapest': 'HU',
  'Europe/Bucharest': 'RO',
  'Europe/Sofia': 'BG',
  'Europe/Kyiv': 'UA',
  'Europe/Kiev': 'UA',
  'Europe/Moscow': 'RU',
  'Europe/Luxembourg': 'LU',
  'Asia/Singapore': 'SG',
  'Asia/Hong_Kong': 'HK',
  'Asia/Seoul': 'KR',
  'Asia/Jakarta': 'ID',
  'Asia/Bangkok': 'TH',
  'Asia/Manila': 'PH',
  'Asia/Kuala_Lumpur': 'MY',
  'Asia/Ho_Chi_Minh': 'VN',
  'Asia/Saigon': 'VN',
  'Asia/Dhaka': 'BD',
  'Asia/Colombo': 'LK',
  'America/Sao_Paulo': 'BR',
  'America/Mexico_City': 'MX',
  'America/Bogota': 'CO',
  'America/Lima': 'PE',
  'America/Santiago': 'CL',
  'America/Argentina/Buenos_Aires': 'AR',
  'America/Buenos_Aires': 'AR',
  'Africa/Johannesburg': 'ZA',
  'Africa/Lagos': 'NG',
  'Africa/Nairobi': 'KE',
  'Africa/Accra': 'GH',
  'Africa/Addis_Ababa': 'ET',
  'Pacific/Auckland': 'NZ',
};

/** What address-to-country databases answer when they know no country. */
const NO_COUNTRY = ['XX', 'ZZ', 'EU', 'AP'];

export interface LocaleSignals {
  timeZone: string | null;
  languages: readonly string[];
}

/**
 * Reads the navigator when called and not at load, so the module can be imported where there is
 * none.
 */
export function localeSignals(): LocaleSignals {
  const { languages, language } = navigator;
  return {
    timeZone: new Intl.DateTimeFormat().resolvedOptions().timeZone || null,
    languages: languages.length > 0 ? languages : [language],
  };
}

/**
 * With "EU" from the server and Europe/Berlin as the zone, the first step gives null and the
 * second "DE"; the languages are then not looked at.
 */
export function guessCountry(signals: LocaleSignals & { serverCountry?: string | null }): string {
  return (
    normalizeCountry(signals.serverCountry) ??
    countryFromTimeZone(signals.timeZone) ??
    countryFromLanguages(signals.languages) ??
    'US'
  );
}

/**
 * Trims and capitalises before checking, so "iq " becomes "IQ". A missing value becomes an empty
 * text, which fails the pattern and gives null.
 */
function normalizeCountry(value: string | null | undefined): string | null {
  const code = value?.trim().toUpperCase() ?? '';
  return /^[A-Z]{2}$/.test(code) && !NO_COUNTRY.includes(code) ? code : null;
}

export function countryFromTimeZone(zone: string | null): string | null {
  if (!zone) return null;
  // Australian zones are matched by their prefix and need no entries in the table. An unlisted
  // zone, such as "UTC", gives null.
  return zone.startsWith('Australia/') ? 'AU' : (TIME_ZONE_COUNTRIES[zone] ?? null);
}

/**
 * The first tag that names a country wins, not simply the first tag: "no tag", "en" and "ar-IQ"
 * give null, null and "IQ".
 */
function countryFromLanguages(tags: readonly string[]): string | null {
  return tags.map(countryOfTag).find((country) => country !== null) ?? null;
}

function countryOfTag(tag: string): string | null {
  try {
    // A region can also be a number, as in "es-419", or be absent, as in "en"; both end as null.
    return normalizeCountry(new Intl.Locale(tag).region);
  } catch (failure) {
    // Intl.Locale throws a RangeError for a malformed tag. Answering null keeps one bad tag from
    // ending the search through the rest.
    if (failure instanceof RangeError) return null;
    throw failure;
  }
}
