/*
 * Sends sets of visitor signals through the country guess, then checks which currencies and
 * countries are offered for the result.
 */
import { expect, test } from 'vitest';
import { countryChoices, currencyChoices } from './country-and-currency.ts';
import { guessCountry } from './guess-country.ts';

// "EU" has two letters but names no country, so the time zone decides. The region of "es-419" is a
// number, which leaves the fallback "US".
test.each([
  { serverCountry: 'iq ', timeZone: 'Europe/Berlin', country: 'IQ', currencies: 'IQD USD' },
  { serverCountry: 'EU', timeZone: 'Europe/Berlin', country: 'DE', currencies: 'USD EUR' },
  { timeZone: 'Australia/Perth', country: 'AU', currencies: 'USD AUD' },
  { timeZone: 'Asia/Kuwait', country: 'KW', currencies: 'USD KWD' },
  { timeZone: 'UTC', languages: ['no tag', 'en', 'ar-IQ'], country: 'IQ', currencies: 'IQD USD' },
  { languages: ['en-NZ'], country: 'NZ', currencies: 'USD NZD' },
  { languages: ['es-419'], country: 'US', currencies: 'USD EUR' },
])(
  'a visitor is placed in $country and offered $currencies first',
  ({ country, currencies, ...signals }) => {
    // The defaults come first, so that a row's own signals replace them.
    expect(guessCountry({ timeZone: null, languages: [], ...signals })).toBe(country);
    expect(currencyChoices(country).slice(0, 2)).toEqual(currencies.split(' '));
    // New Zealand has to be added to the offered countries, while Iraq must not appear twice.
    expect(countryChoices(country, 'ar').filter(({ value }) => value === country)).toHaveLength(1);
  },
);
