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
  return COUNTRY_CURRENCIES[country.toUpperCase()] ?? 'USD';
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
