/*
 * Works out which currencies and countries a sign-up offers. A country's own currency is looked up
 * among the offered countries first and then among the others, so a guessed country outside the
 * offered ones still finds its currency. The currency a company starts in is a separate choice and
 * comes first in the list.
 */
import type { Language } from '#contracts/language.ts';
import { countryName } from '#rules/texts/formats.ts';

const EURO_COUNTRIES = ['DE', 'FR', 'IT', 'ES', 'NL', 'BE', 'AT', 'IE', 'PT', 'FI', 'GR'];

/** The countries offered at sign-up, each with its own currency. */
const COUNTRY_CURRENCIES: Readonly<Record<string, string>> = {
  IQ: 'IQD',
  SA: 'SAR',
  AE: 'AED',
  KW: 'KWD',
  BH: 'BHD',
  OM: 'OMR',
  QA: 'QAR',
  JO: 'JOD',
  EG: 'EGP',
  LB: 'LBP',
  SY: 'SYP',
  TR: 'TRY',
  MA: 'MAD',
  TN: 'TND',
  DZ: 'DZD',
  LY: 'LYD',
  YE: 'YER',
  SD: 'SDG',
  IR: 'IRR',
  PK: 'PKR',
  IN: 'INR',
  US: 'USD',
  GB: 'GBP',
  CA: 'CAD',
  AU: 'AUD',
  CH: 'CHF',
  JP: 'JPY',
  CN: 'CNY',
  ...Object.fromEntries(EURO_COUNTRIES.map((country) => [country, 'EUR'])),
};

/**
 * Pairs are cut by position: "NZ:NZD" gives "NZ" and "NZD". A country code must therefore keep its
 * two letters.
 */
const OTHER_COUNTRIES: ReadonlyMap<string, string> = new Map(
  `AD:EUR AF:AFN AL:ALL AM:AMD AO:AOA AR:ARS AZ:AZN BA:BAM BD:BDT BF:XOF BG:EUR BJ:XOF BN:BND
   BO:BOB BR:BRL BW:BWP BY:BYN CF:XAF CG:XAF CI:XOF CL:CLP CM:XAF CO:COP CR:CRC CY:EUR CZ:CZK
   DJ:DJF DK:DKK DO:DOP EE:EUR ET:ETB GA:XAF GE:GEL GH:GHS GQ:XAF GT:GTQ GW:XOF HK:HKD HN:HNL
   HR:EUR HU:HUF ID:IDR IL:ILS IS:ISK JM:JMD KE:KES KG:KGS KH:KHR KR:KRW KZ:KZT LI:CHF LK:LKR
   LT:EUR LU:EUR LV:EUR MC:EUR MD:MDL ME:EUR MK:MKD ML:XOF MN:MNT MR:MRU MT:EUR MU:MUR MV:MVR
   MX:MXN MY:MYR MZ:MZN NA:NAD NE:XOF NG:NGN NI:NIO NO:NOK NP:NPR NZ:NZD PE:PEN PH:PHP PL:PLN
   PY:PYG RO:RON RS:RSD RU:RUB RW:RWF SE:SEK SG:SGD SI:EUR SK:EUR SM:EUR SN:XOF SO:SOS TD:XAF
   TG:XOF TH:THB TW:TWD TZ:TZS UA:UAH UG:UGX UY:UYU UZ:UZS VN:VND XK:EUR ZA:ZAR ZM:ZMW`
    .split(/\s+/)
    .map((pair) => [pair.slice(0, 2), pair.slice(3)]),
);

export const SIGNUP_CURRENCIES = [
  'USD',
  'EUR',
  'IQD',
  'SAR',
  'AED',
  'KWD',
  'QAR',
  'BHD',
  'OMR',
  'JOD',
  'EGP',
  'TRY',
  'GBP',
];

/** Where a company starts in its own currency. Everywhere else it starts in dollars. */
const DEFAULT_CURRENCIES: Readonly<Record<string, string>> = {
  SA: 'SAR',
  EG: 'EGP',
  AE: 'AED',
  IQ: 'IQD',
};

export function defaultCurrency(country: string): string {
  return DEFAULT_CURRENCIES[country.toUpperCase()] ?? 'USD';
}

/**
 * Small letters work too: "nz" is not among the offered countries, is found among the others and
 * gives "NZD". An unknown code gives "USD".
 */
export function currencyForCountry(country: string): string {
  const code = country.toUpperCase();
  return COUNTRY_CURRENCIES[code] ?? OTHER_COUNTRIES.get(code) ?? 'USD';
}

/**
 * A Set keeps the first place of a duplicate, so the order of the parts decides. "IQ" gives IQD,
 * USD, EUR and so on; "KW" gives USD, KWD, EUR. A currency missing from SIGNUP_CURRENCIES, such as
 * NZD, still gets in as the country's own.
 */
export function currencyChoices(country: string): string[] {
  return [
    ...new Set([defaultCurrency(country), currencyForCountry(country), ...SIGNUP_CURRENCIES]),
  ];
}

/** Sorted by name. A guessed country that is not among the offered ones joins them. */
export function countryChoices(current: string, language: Language) {
  // The current code is compared as it stands, so it must be in capitals: "iq" would appear beside
  // "IQ".
  const countries = new Set([...Object.keys(COUNTRY_CURRENCIES), current]);
  return [...countries]
    .map((country) => ({ value: country, label: countryName(country, language) ?? country }))
    .sort((a, b) => a.label.localeCompare(b.label, language));
}
