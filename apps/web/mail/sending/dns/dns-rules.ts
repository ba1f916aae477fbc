import type { DnsDetection, DnsRecord } from '#contracts/mail/sending/sending.ts';
import { type DnsProviderRules, dnsProviderRules } from './dns-providers.ts';

const USUAL_PRIORITY = 10;
const APEX = '@';

/** A record as it is typed in at the provider. */
export interface NormalizedDnsRecord
  extends Pick<DnsRecord, 'type' | 'purpose' | 'required' | 'status' | 'observed' | 'note'> {
  /** The full name. */
  fqdn: string;
  zoneName: string;
  /** The part of it before the zone, where it lies in that zone. */
  host: string;
  value: string;
  /** For MX only. */
  exchange: string | null;
  priority: number | null;
  /** Seconds, or "auto". */
  ttl: string;
  rules: DnsProviderRules;
}

export function normalizeDnsRecord(
  record: DnsRecord,
  zoneName: string | null | undefined,
  provider: string | null | undefined,
  domain = '',
): NormalizedDnsRecord {
  const { type, purpose, required, status, observed, note } = record;
  const rules = dnsProviderRules(provider);
  const fqdn = normalizeDnsName(record.host);
  const zone = normalizeDnsName(zoneName || domain || fqdn);
  const mx = type === 'MX' ? parseMxValue(record.value) : null;
  const plainValue = type === 'CNAME' ? normalizeDnsName(record.value) : record.value.trim();
  return {
    ...{ type, purpose, required, status, observed },
    ...(note && { note }),
    fqdn,
    zoneName: zone,
    host: relativeHostName(fqdn, zone) ?? fqdn,
    value: mx ? `${mx.priority} ${mx.exchange}` : plainValue,
    exchange: mx?.exchange ?? null,
    priority: mx?.priority ?? null,
    ttl: String(rules.ttl ?? 'auto'),
    rules,
  };
}

function normalizeDnsName(name: string): string {
  return name.trim().toLowerCase().replace(/\.+$/, '');
}

/** Null outside the zone. Both names are normalized already. */
function relativeHostName(name: string, zone: string): string | null {
  if (!zone) return null;
  if (name === zone) return APEX;
  return name.endsWith(`.${zone}`) ? name.slice(0, -zone.length - 1) : null;
}

export function parseMxValue(value: string): { priority: number; exchange: string } {
  const [first = '', ...others] = value.trim().split(/\s+/);
  const exchange = normalizeDnsName(others.at(-1) ?? first);
  const hasPriority = others.length === 1 && /^\d+$/.test(first);
  return { priority: hasPriority ? Number(first) : USUAL_PRIORITY, exchange };
}

/** What must be there comes first; otherwise the service's order stays. */
export function requiredFirst<One extends { required: boolean }>(records: readonly One[]): One[] {
  return records.toSorted((one, other) => Number(other.required) - Number(one.required));
}

const SIMPLE_RECORD_ORDER = ['verification', 'dkim', 'dmarc'];

/** For the cards, in the order in which they are explained. */
export function inSimpleOrder<One extends { purpose: string }>(records: readonly One[]): One[] {
  const place = ({ purpose }: One) => {
    const index = SIMPLE_RECORD_ORDER.indexOf(purpose);
    return index < 0 ? SIMPLE_RECORD_ORDER.length : index;
  };
  return records.toSorted((one, other) => place(one) - place(other));
}

export function hasOneClickMethod(detection: DnsDetection | null): boolean {
  return detection?.methods.find(({ level }) => level === 'one_click')?.available === true;
}
