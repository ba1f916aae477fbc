import { currencyForCountry } from '#rules/accounts/country-and-currency.ts';
import { countryFromTimeZone } from '#rules/accounts/guess-country.ts';

const FALLBACK_COUNTRY = 'US';
const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ';

/** Those that the sign-up page does not know, which asks its visitor. */
const FURTHER_CURRENCIES: ReadonlyMap<string, string> = new Map(
  `AG:XCD AI:XCD AW:AWG AX:EUR BB:BBD BI:BIF BL:EUR BM:BMD BS:BSD BT:BTN BZ:BZD CC:AUD CD:CDF
   CK:NZD CU:CUP CV:CVE CW:XCG CX:AUD DM:XCD EH:MAD ER:ERN FJ:FJD FK:FKP FO:DKK GD:XCD GF:EUR
   GG:GBP GI:GIP GL:DKK GM:GMD GN:GNF GP:EUR GY:GYD HT:HTG IM:GBP JE:GBP KI:AUD KM:KMF KN:XCD
   KP:KPW KY:KYD LA:LAK LC:XCD LR:LRD LS:LSL MF:EUR MG:MGA MM:MMK MO:MOP MQ:EUR MS:XCD MW:MWK
   NC:XPF NF:AUD NR:AUD NU:NZD PF:XPF PG:PGK PM:EUR PN:NZD PS:ILS RE:EUR SB:SBD SC:SCR SH:SHP
   SJ:NOK SL:SLE SR:SRD SS:SSP ST:STN SX:XCG SZ:SZL TF:EUR TJ:TJS TK:NZD TM:TMT TO:TOP TT:TTD
   TV:AUD VA:EUR VC:XCD VE:VES VU:VUV WF:XPF WS:WST YT:EUR`
    .split(/\s+/)
    .map((pair) => [pair.slice(0, 2), pair.slice(3)]),
);

/** Newer engines have the method, older ones the property. */
type LocaleWithZones = Intl.Locale & { getTimeZones?(): string[]; timeZones?: string[] };

/** Where a company is, and what it reckons in, when only its time zone is known. */
export function regionOfZone(timezone: string): { country: string; baseCurrency: string } {
  const country = countryFromTimeZone(timezone) ?? countryWithZone(timezone) ?? FALLBACK_COUNTRY;
  return { country, baseCurrency: FURTHER_CURRENCIES.get(country) ?? currencyForCountry(country) };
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
