import type { DnsRecord } from '#contracts/mail/sending/sending.ts';
import { dmarcValue } from './dns-records.ts';

/** How the DNS of a domain answers. Nothing is looked up: the domain's name decides. */
export type DnsBehaviour = 'usual' | 'slow' | 'taken' | 'lost';

export function behaviourOf(domain: string): DnsBehaviour {
  const [first] = domain.split('.');
  if (domain.endsWith('.invalid')) return 'lost';
  return first === 'slow' || first === 'taken' ? first : 'usual';
}

/** The first look finds the proof of ownership alone, as if the others were still on their way. */
export function lookUp(
  record: DnsRecord,
  { behaviour, looks }: { behaviour: DnsBehaviour; looks: number },
): DnsRecord {
  const { purpose, value } = record;
  const found: DnsRecord = { ...record, status: 'found', observed: [value] };
  if (behaviour === 'lost') return { ...record, status: 'unknown', observed: [] };
  if (purpose === 'verification') return found;
  if (behaviour === 'taken' && purpose === 'dmarc')
    return { ...record, status: 'conflict', observed: [dmarcValue('quarantine'), 'v=DMARC1'] };
  return looks > 1 ? found : { ...record, status: 'missing', observed: [] };
}
