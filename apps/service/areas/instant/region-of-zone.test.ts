/*
 * Pins country and currency for ordinary zones, a three-part name, a country reckoned in dollars,
 * and zones that fall back to US.
 */
import { expect, test } from 'vitest';
import { regionOfZone } from './region-of-zone.ts';

test.each([
  ['Asia/Riyadh', 'SA', 'SAR'],
  ['Europe/Tallinn', 'EE', 'EUR'],
  ['America/Indiana/Indianapolis', 'US', 'USD'],
  ['Asia/Yangon', 'MM', 'USD'],
  ['Etc/GMT+3', 'US', 'USD'],
  ['UTC', 'US', 'USD'],
])('a company that is founded in %s is in %s and reckons in %s', (zone, country, baseCurrency) => {
  expect(regionOfZone(zone)).toEqual({ country, baseCurrency });
});
