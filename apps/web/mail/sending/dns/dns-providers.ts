import type { DnsProvider } from '#contracts/mail/sending/sending.ts';

/** What a provider's own form wants of a record. */
export interface DnsProviderRules {
  /** Priority and mail server each in a field, or "<priority> <exchange>" in one. */
  mxStyle: 'split' | 'combined';
  /** Some keep MX records apart from all others. */
  mxLocation: 'records' | 'mail_settings';
  minTtl: number | null;
  /** In seconds; null leaves it to the provider. */
  ttl: number | null;
  /** Whether its proxy would hide a CNAME unless it is switched off. */
  hasProxySwitch: boolean;
  quotesText: boolean;
}

const USUAL: DnsProviderRules = {
  mxStyle: 'split',
  mxLocation: 'records',
  minTtl: null,
  ttl: null,
  hasProxySwitch: false,
  quotesText: false,
};

const RULES: Record<DnsProvider, DnsProviderRules> = {
  cloudflare: { ...USUAL, hasProxySwitch: true },
  godaddy: { ...USUAL, minTtl: 600, ttl: 600 },
  namecheap: { ...USUAL, mxLocation: 'mail_settings', minTtl: 60 },
  hostinger: { ...USUAL, minTtl: 300, ttl: 300 },
  route53: { ...USUAL, mxStyle: 'combined', ttl: 300, quotesText: true },
  google: { ...USUAL, ttl: 300 },
  ovh: USUAL,
  ionos: USUAL,
  bluehost: USUAL,
  unknown: { ...USUAL, ttl: 300 },
};

/** For texts that leave the application. */
export const DNS_PROVIDER_NAMES: Record<DnsProvider, string> = {
  cloudflare: 'Cloudflare',
  godaddy: 'GoDaddy',
  namecheap: 'Namecheap',
  hostinger: 'Hostinger',
  route53: 'Amazon Route 53',
  google: 'Google Domains / Squarespace',
  ovh: 'OVH',
  ionos: 'IONOS',
  bluehost: 'Bluehost',
  unknown: 'your DNS provider',
};

/** The way to the form in which records are added. */
export const DNS_WHERE_PATHS: Partial<Record<DnsProvider, string>> = {
  cloudflare: 'Cloudflare dashboard → Websites → {zone} → DNS → Records → Add record',
  godaddy: 'GoDaddy → My Products → Domains → {zone} → DNS → DNS Records → Add New Record',
  namecheap:
    'Namecheap → Domain List → {zone} → Manage → Advanced DNS → Host Records → Add New Record',
  hostinger: 'Hostinger hPanel → Domains → {zone} → DNS / Nameservers → Manage DNS records',
  route53: 'Route 53 console → Hosted zones → {zone} → Create record',
};

/** A newer service may name a provider that this page does not know. */
export function knownProvider(code: string | null | undefined): DnsProvider {
  return code && Object.hasOwn(RULES, code) ? (code as DnsProvider) : 'unknown';
}

export function dnsProviderRules(code: string | null | undefined): DnsProviderRules {
  return RULES[knownProvider(code)];
}
