/** Who a company's mail comes from: its domains with their DNS records, and the addresses on them. */

const SETUP_PHASES = [
  'records_pending',
  'records_propagating',
  'provider_verifying',
  'ready',
  'conflict',
  'failed',
] as const;
export type SetupPhase = (typeof SETUP_PHASES)[number];

const DNS_PURPOSES = ['verification', 'dkim', 'mail_from', 'spf', 'dmarc'] as const;
export type DnsPurpose = (typeof DNS_PURPOSES)[number];

const DNS_RECORD_STATES = ['pending', 'found', 'missing', 'conflict', 'unknown'] as const;
export type DnsRecordState = (typeof DNS_RECORD_STATES)[number];

export interface DnsRecord {
  type: 'TXT' | 'CNAME' | 'MX';
  /** The full name. Services differ in case and in the dot at its end. */
  host: string;
  /** For MX "<priority> <exchange>", or the exchange alone. */
  value: string;
  purpose: DnsPurpose;
  required: boolean;
  /** As the last check saw it. */
  status: DnsRecordState;
  /** What that check found in its place. */
  observed: string[];
  note?: string;
}

const DMARC_CONFLICTS = ['multiple_records', 'invalid_record', 'no_policy'] as const;

export interface SendingDomain {
  id: string;
  domain: string;
  /** Tracking domains carry links only: no sender stands on them. */
  kind: 'sending' | 'tracking';
  setupPhase: SetupPhase;
  status: 'pending' | 'verified' | 'failed';
  /** Whoever knows DNS sees all records in a table, everybody else one card for each. */
  profile: 'simple' | 'advanced';
  records: DnsRecord[];
  dmarc: {
    present: boolean;
    /** Empty when nothing is wrong with the domain's own record. */
    conflict: '' | (typeof DMARC_CONFLICTS)[number];
    suggestedValue: string;
  };
  lastCheckedAt: string | null;
  lastError: string | null;
}

export const DNS_PROVIDERS = [
  'cloudflare',
  'godaddy',
  'namecheap',
  'hostinger',
  'route53',
  'google',
  'ovh',
  'ionos',
  'bluehost',
  'unknown',
] as const;
export type DnsProvider = (typeof DNS_PROVIDERS)[number];

/** What is known of whoever hosts a domain's DNS. */
export interface DnsDetection {
  provider: DnsProvider;
  /** The zone that holds the domain: its own name, or one above it. */
  zone: string;
  nameServers: string[];
  dnsManagementUrl?: string;
  methods: { level: 'one_click' | 'manual'; available: boolean }[];
}

export interface Sender {
  id: string;
  name: string;
  email: string;
  status: 'verified' | 'pending' | 'failed';
  /** Why it is not verified yet. */
  reason: '' | 'domain_pending' | 'address_pending';
  /** At most one of them. */
  isDefault: boolean;
}
