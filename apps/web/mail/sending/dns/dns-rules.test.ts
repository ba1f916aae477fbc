/*
 * Checks how raw DNS records turn into what a person types in at a provider. The first two tables
 * call normalizeDnsRecord and parseMxValue directly, while the last group goes through
 * DnsInstructionsText, where provider rules, shortened hosts, record order and wording meet. One
 * record builder feeds both levels, and the capitals and closing dots in its DKIM and MX variants
 * must be gone from the expected text.
 */
import { describe, expect, test } from 'vitest';
import { DNS_PROVIDERS, type DnsRecord } from '#contracts/mail/sending/sending.ts';
import { DnsInstructionsText } from './dns-instructions.ts';
import { normalizeDnsRecord, parseMxValue } from './dns-rules.ts';

/**
 * The changes are spread last and so win over the defaults. Without any, this is an optional DMARC
 * record.
 */
const record = (changes: Partial<DnsRecord>): DnsRecord => ({
  type: 'TXT',
  host: '_dmarc.acme.example',
  value: 'v=DMARC1; p=none',
  purpose: 'dmarc',
  required: false,
  status: 'pending',
  observed: [],
  ...changes,
});
/**
 * A CNAME value is normalized like a host name, so this one must come out as vk1.dkim.example. A
 * TXT value is only trimmed.
 */
const DKIM = record({
  type: 'CNAME',
  host: 'vk1._domainkey.acme.example',
  value: 'VK1.dkim.example.',
  purpose: 'dkim',
  required: true,
});
const MX = record({
  type: 'MX',
  host: 'bounce.acme.example',
  value: '20 feedback.example.',
  purpose: 'mail_from',
  required: true,
  note: 'Keep the others',
});

// A host is shortened only at a dot: notacme.example ends in the letters of the zone but not in
// ".acme.example", and stays whole. With a null zone, the domain passed as the last argument takes
// its place.
test.each([
  { host: '_DMARC.Acme.example.', zone: 'acme.example', shows: '_dmarc' },
  { host: 'acme.example', zone: 'ACME.example.', shows: '@' },
  { host: 'mail.other.example', zone: 'acme.example', shows: 'mail.other.example' },
  { host: 'notacme.example', zone: 'acme.example', shows: 'notacme.example' },
  { host: 'mail.acme.example', zone: null, shows: 'mail' },
])('$host in the zone $zone is typed in as $shows', ({ host, zone, shows }) => {
  const shown = normalizeDnsRecord(record({ host }), zone, 'ovh', 'acme.example');
  expect(shown.host).toBe(shows);
});

// The number counts as a priority only when exactly one part follows it. Three parts, as in "20 IN
// feedback.example", fall back to 10, and the last part is still the exchange.
test.each([
  ['20 Feedback.example.', { priority: 20, exchange: 'feedback.example' }],
  ['feedback.example', { priority: 10, exchange: 'feedback.example' }],
  ['20 IN feedback.example', { priority: 10, exchange: 'feedback.example' }],
  ['', { priority: 10, exchange: '' }],
])('the MX value "%s"', (value, expected) => expect(parseMxValue(value)).toEqual(expected));

describe('instructions', () => {
  // DMARC goes in first but is not required, so the text must list DKIM, MX and then DMARC.
  const write = (provider: string, language: 'en' | 'ar' = 'en') =>
    DnsInstructionsText('acme.example', [record({}), DKIM, MX], { provider, language });

  test('stand in full, what is required first', () => {
    expect(write('godaddy')).toBe(`DNS records for acme.example (Vel Mail)
Provider: GoDaddy · Zone: acme.example
Where: GoDaddy → My Products → Domains → acme.example → DNS → DNS Records → Add New Record
Host names are relative to the zone acme.example ("@" = the domain itself).
Minimum TTL at GoDaddy: 600 seconds.

   1. CNAME — DKIM signing (required)
   Host: vk1._domainkey
   Value: vk1.dkim.example
   TTL: 600

   2. MX — MAIL FROM (bounce) domain (required)
   Host: bounce
   Mail server: feedback.example
   Priority: 20
   TTL: 600
   Note: Keep the others

   3. TXT — DMARC policy (recommended)
   Host: _dmarc
   Value: v=DMARC1; p=none
   TTL: 600

Note: leave the root MX untouched and never replace an existing DMARC record.`);
  });

  /** What sets a provider apart: TTL, quotes, MX and proxy, the way to its form. */
  test.each([
    ['cloudflare', ['Where: Cloudflare', 'TTL: Auto', '   Proxy: DNS only']],
    ['godaddy', ['Where: GoDaddy', 'Minimum TTL at GoDaddy: 600', 'TTL: 600']],
    [
      'namecheap',
      ['Where: Namecheap', 'Minimum TTL at Namecheap: 60', 'Where: Mail Settings → Custom MX'],
    ],
    ['hostinger', ['Where: Hostinger', 'Minimum TTL at Hostinger: 300', 'TTL: 300']],
    ['route53', ['Where: Route 53', 'Value: "v=DMARC1; p=none"', 'Value: 20 feedback.example']],
    ['google', ['Provider: Google Domains / Squarespace ·', 'TTL: 300']],
    ['ovh', ['Provider: OVH ·', 'TTL: Auto']],
    ['ionos', ['Provider: IONOS ·', 'TTL: Auto']],
    ['bluehost', ['Provider: Bluehost ·', 'TTL: Auto']],
    ['unknown', ['Provider: your DNS provider ·', 'TTL: 300']],
  ])('for %s', (provider, expected) => {
    // A misspelt code would quietly be handled as "unknown", so the name is checked against the
    // contract first.
    expect(DNS_PROVIDERS).toContain(provider);
    const marks = /Where: \S+|Minimum TTL|Proxy:|Value: "|Value: 20|Mail Settings/g;
    const text = write(provider);
    for (const part of expected) expect(text).toContain(part);
    // Marks are compared as sets in both directions, so a "Proxy:" line at GoDaddy fails the test
    // although nothing expected is absent. Providers without marks give null here, hence the empty
    // list. Plain TTL lines are no marks and are covered by toContain alone.
    const wanted = expected.join('\n').match(marks) ?? [];
    expect([...new Set(text.match(marks))].sort()).toEqual([...new Set(wanted)].sort());
  });

  test('in Arabic, with the provider’s own names left alone', () => {
    // The gap skips the third line, which holds the way to the form.
    const [title, provider, , hosts] = write('namecheap', 'ar').split('\n');
    expect(title).toBe('سجلات DNS لـ acme.example (Vel Mail)');
    expect(provider).toBe('المزوّد: Namecheap · المنطقة: acme.example');
    expect(hosts).toBe('أسماء المضيفين نسبية للمنطقة acme.example ("@" = النطاق نفسه).');
    expect(write('namecheap', 'ar')).toContain(`   2. MX — نطاق MAIL FROM (الارتداد) (مطلوب)
   المضيف: bounce
   خادم البريد: feedback.example
   الأولوية: 20
   أين: Mail Settings → Custom MX
   TTL: تلقائي
   ملاحظة: Keep the others`);
  });
});
