import {
  DNS_PROVIDERS,
  type DnsDetection,
  type DnsProvider,
} from '#contracts/mail/sending/sending.ts';
import { LOCAL_ROOT } from '#service/frame/pipeline/router.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { zoneOf } from './dns-records.ts';

/** Those that publish records by themselves, once their customer agrees. */
const ONE_CLICK: readonly DnsProvider[] = ['cloudflare', 'godaddy', 'ionos'];

/** A domain with a provider's name in it, "unknown" included, is hosted there; others at the first. */
export function detectProvider(domain: string): DnsDetection {
  if (domain.endsWith('.invalid'))
    throw new Refusal(404, 'DNS_ZONE_NOT_FOUND', 'No DNS zone was found for this domain.');
  const provider = DNS_PROVIDERS.find((code) => domain.includes(code)) ?? 'cloudflare';
  const zone = zoneOf(domain);
  const manual = { level: 'manual', available: true } as const;
  if (provider === 'unknown') return { provider, zone, nameServers: [], methods: [manual] };
  return {
    provider,
    zone,
    nameServers: [1, 2].map((number) => `ns${number}.${provider}.example`),
    dnsManagementUrl: `${LOCAL_ROOT}/dns/${provider}`,
    methods: [{ level: 'one_click', available: ONE_CLICK.includes(provider) }, manual],
  };
}
