/*
 * Works out which DNS records a domain needs and what each must say. All start as pending with
 * nothing observed; looking them up is left to others.
 */
import type { DnsRecord } from '#contracts/mail/sending/sending.ts';

const PRODUCT = 'velkari.example';
const SECOND_LEVEL_ENDINGS = '(?:(?:ac|co|com|edu|gov|net|org)\\.)?';
/**
 * The leftmost match wins, so a second-level ending is kept with the name before it:
 * `mail.acme.com.sa` gives `acme.com.sa`, and `news.acme.com` gives `acme.com`. A name without a
 * dot does not match, and `zoneOf` returns it as it is.
 */
const ZONE = new RegExp(`(?:^|\\.)([^.]+\\.${SECOND_LEVEL_ENDINGS}[^.]+)$`);

/** The part of a name that is registered, and managed in one place: "acme.com.sa". */
export function zoneOf(domain: string): string {
  return domain.match(ZONE)?.[1] ?? domain;
}

/** The three that everybody needs, and for `advanced` also those of the return address. */
export function recordsFor(
  domain: string,
  { token, profile }: { token: string; profile: 'simple' | 'advanced' },
): DnsRecord[] {
  const unseen = { status: 'pending', observed: [] as string[] } as const;
  const bounces = `bounce.${domain}`;
  // DMARC is the one record that is not required: a domain can be accepted while it is missing.
  // The DKIM value turns dots into hyphens to make one label, as in `news-acme-com`.
  const simple: DnsRecord[] = [
    {
      ...{ type: 'TXT', purpose: 'verification', required: true },
      host: `_velkari.${domain}`,
      value: `velkari-verification=${token}`,
      ...unseen,
    },
    {
      ...{ type: 'CNAME', purpose: 'dkim', required: true },
      host: `vk1._domainkey.${domain}`,
      value: `vk1.${domain.replaceAll('.', '-')}.dkim.${PRODUCT}`,
      ...unseen,
    },
    {
      ...{ type: 'TXT', purpose: 'dmarc', required: false },
      host: `_dmarc.${domain}`,
      value: dmarcValue('none'),
      ...unseen,
    },
  ];
  if (profile === 'simple') return simple;
  // Both records sit on the `bounce.` name, so they leave the domain's own MX and SPF alone.
  return [
    ...simple,
    {
      ...{ type: 'MX', purpose: 'mail_from', required: true },
      host: bounces,
      value: `10 feedback.${PRODUCT}`,
      ...unseen,
    },
    {
      ...{ type: 'TXT', purpose: 'spf', required: true },
      host: bounces,
      value: `v=spf1 include:spf.${PRODUCT} ~all`,
      ...unseen,
    },
  ];
}

export function dmarcValue(policy: 'none' | 'quarantine'): string {
  return `v=DMARC1; p=${policy}; rua=mailto:dmarc@${PRODUCT}`;
}
