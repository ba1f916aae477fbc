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

const OTHER_COUNTRIES: ReadonlyMap<string, string> = new Map(
  `AD:EUR AF:AFN AG:XCD AI:XCD AL:ALL AM:AMD AO:AOA AR:ARS AW:AWG AX:EUR AZ:AZN BA:BAM BB:BBD
   BD:BDT BF:XOF BG:EUR BI:BIF BJ:XOF BL:EUR BM:BMD BN:BND BO:BOB BR:BRL BS:BSD BT:BTN BW:BWP
   BY:BYN BZ:BZD CC:AUD CD:CDF CF:XAF CG:XAF CI:XOF CK:NZD CL:CLP CM:XAF CO:COP CR:CRC CU:CUP
   CV:CVE CW:XCG CX:AUD CY:EUR CZ:CZK DJ:DJF DK:DKK DM:XCD DO:DOP EE:EUR EH:MAD ER:ERN ET:ETB
   FJ:FJD FK:FKP FO:DKK GA:XAF GD:XCD GE:GEL GF:EUR GG:GBP GH:GHS GI:GIP GL:DKK GM:GMD GN:GNF
   GP:EUR GQ:XAF GT:GTQ GW:XOF GY:GYD HK:HKD HN:HNL HR:EUR HT:HTG HU:HUF ID:IDR IL:ILS IM:GBP
   IS:ISK JE:GBP JM:JMD KE:KES KG:KGS KH:KHR KI:AUD KM:KMF KN:XCD KP:KPW KR:KRW KY:KYD KZ:KZT
   LA:LAK LC:XCD LI:CHF LK:LKR LR:LRD LS:LSL LT:EUR LU:EUR LV:EUR MC:EUR MD:MDL ME:EUR MF:EUR
   MG:MGA MK:MKD ML:XOF MM:MMK MN:MNT MO:MOP MQ:EUR MR:MRU MS:XCD MT:EUR MU:MUR MV:MVR MW:MWK
   MX:MXN MY:MYR MZ:MZN NA:NAD NC:XPF NE:XOF NF:AUD NG:NGN NI:NIO NO:NOK NP:NPR NR:AUD NU:NZD
   NZ:NZD PE:PEN PF:XPF PG:PGK PH:PHP PL:PLN PM:EUR PN:NZD PS:ILS PY:PYG RE:EUR RO:RON RS:RSD
   RU:RUB RW:RWF SB:SBD SC:SCR SE:SEK SG:SGD SH:SHP SI:EUR SJ:NOK SK:EUR SL:SLE SM:EUR SN:XOF
   SO:SOS SR:SRD SS:SSP ST:STN SX:XCG SZ:SZL TD:XAF TF:EUR TG:XOF TH:THB TJ:TJS TK:NZD TM:TMT
   TO:TOP TT:TTD TV:AUD TW:TWD TZ:TZS UA:UAH UG:UGX UY:UYU UZ:UZS VA:EUR VC:XCD VE:VES VN:VND
   VU:VUV WF:XPF WS:WST XK:EUR YT:EUR ZA:ZAR ZM:ZMW`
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

export function currencyForCountry(country: string): string {
  const code = country.toUpperCase();
  return COUNTRY_CURRENCIES[code] ?? OTHER_COUNTRIES.get(code) ?? 'USD';
}

export function currencyChoices(country: string): string[] {
  return [
    ...new Set([defaultCurrency(country), currencyForCountry(country), ...SIGNUP_CURRENCIES]),
  ];
}

/** Sorted by name. A guessed country that is not among the offered ones joins them. */
export function countryChoices(current: string, language: Language) {
  const countries = new Set([...Object.keys(COUNTRY_CURRENCIES), current]);
  return [...countries]
    .map((country) => ({ value: country, label: countryName(country, language) ?? country }))
    .sort((a, b) => a.label.localeCompare(b.label, language));
}
