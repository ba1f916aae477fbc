/*
 * Checks how a landing is read, kept for the tab and turned into a conversion report. The tests
 * work on the real `sessionStorage`, `document` and global objects, so they need a browser.
 * Storage is emptied before each test, but `dataLayer` and the script element are not, which makes
 * the order of the calls in the last test matter.
 */
import { beforeEach, expect, test } from 'vitest';
import {
  captureAttribution,
  type Landing,
  readAttribution,
  readStoredAttribution,
} from './attribution.ts';
import { reportSignUpConversion } from './conversion-report.ts';

const landing = (changes: Partial<Landing>): Landing => ({
  search: '',
  pathname: '',
  referrer: '',
  host: 'velkari.example:8443',
  language: '',
  ...changes,
});

beforeEach(() => sessionStorage.clear());

// A source of 250 characters is cut to 200, while a click id of 201 is dropped whole. Values with
// an `@` are dropped too. The own host does not count as a referrer, even though its case differs
// and the landing's host has a port.
test.each([
  { from: { search: `?utm_source=${'a'.repeat(250)}` }, kept: { utmSource: 'a'.repeat(200) } },
  { from: { search: `?utm_term=me@home.example&gclid=${'a'.repeat(201)}` }, kept: {} },
  { from: { referrer: 'https://Velkari.example/prices' }, kept: {} },
  { from: { referrer: 'https://News.example/a?b' }, kept: { referrerHost: 'news.example' } },
  { from: { pathname: '/me@home', referrer: 'no address', language: 'not a tag' }, kept: {} },
  {
    from: { pathname: '/start', language: 'ar-IQ' },
    kept: { landingPath: '/start', locale: 'ar-IQ' },
  },
])('landing %# keeps only what is harmless', ({ from, kept }) => {
  expect(readAttribution(landing(from))).toEqual(kept);
});

// `/second` brings no campaign and changes nothing. `spring` replaces the whole record, so
// `landingPath` goes with it, and `autumn` finds a campaign already there.
test('the first campaign of a tab replaces a plain landing, and then stays', () => {
  captureAttribution(landing({ pathname: '/first' }));
  captureAttribution(landing({ pathname: '/second' }));
  expect(readStoredAttribution()).toEqual({ landingPath: '/first' });
  captureAttribution(landing({ search: '?utm_campaign=spring' }));
  captureAttribution(landing({ search: '?utm_campaign=autumn' }));
  expect(readStoredAttribution()).toEqual({ utmCampaign: 'spring' });
});

// The lone `{` is present but does not parse, so not even a landing with a click id overwrites it.
test('a damaged record reads as none and is left alone', () => {
  sessionStorage.setItem('velkari-attribution-v1', '{');
  captureAttribution(landing({ search: '?gclid=abc' }));
  expect(readStoredAttribution()).toBeUndefined();
});

test('only a click id is reported, with consent denied first and the tag loaded once', () => {
  const settings = {
    accountId: 'AW-1',
    conversionLabel: 'label',
    tagScript: 'data:text/javascript,//',
  };
  expect(reportSignUpConversion('org', { gbraid: 'abc' })).toBe(false);
  expect(reportSignUpConversion('org', { utmSource: 'news' }, settings)).toBe(false);
  // Both refusals above come before the queue is made. This check must stay ahead of the first
  // accepted report, which creates `dataLayer`.
  expect(globalThis.dataLayer).toBeUndefined();

  reportSignUpConversion('org', { gbraid: 'abc', utmSource: 'news' }, settings);
  // The queue holds `arguments` objects, which are turned into arrays to be compared. The page
  // address has the click id but not `utmSource`.
  expect(globalThis.dataLayer?.map((command) => Array.from(Object(command)))).toMatchObject([
    ['consent', 'default', { ad_storage: 'denied', analytics_storage: 'denied' }],
    ['set', 'ads_data_redaction', true],
    ['js', expect.any(Date)],
    ['config', 'AW-1', { page_location: `${location.origin}/sign-up?gbraid=abc` }],
    ['event', 'conversion', { send_to: 'AW-1/label', transaction_id: 'org' }],
  ]);
  // The second report is accepted as well, yet finds the script element in place and adds no
  // other.
  expect(reportSignUpConversion('org', { gclid: 'abc' }, settings)).toBe(true);
  expect(document.querySelectorAll('script[data-vk-gtag]')).toHaveLength(1);
});
