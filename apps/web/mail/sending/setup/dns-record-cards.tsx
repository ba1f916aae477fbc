/*
 * Shows the DNS records of a domain as cards, with name and value ready to copy. The records are
 * first normalized for the detected zone and provider, then put in simple order, and each card
 * adds what its status calls for: the value found on a conflict, or a suggested DMARC value.
 */
import type {
  DnsDetection,
  DnsRecordState,
  SendingDomain,
} from '#contracts/mail/sending/sending.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ReadOnlyCopyField } from '#mail/kit/read-only-copy-field.tsx';
import {
  inSimpleOrder,
  type NormalizedDnsRecord,
  normalizeDnsRecord,
} from '#mail/sending/dns/dns-rules.ts';
import { SENDING_TEXTS, useSendingText } from '#mail/sending/sending-texts.ts';

/**
 * Pending has no tone because its card shows no chip; the check in RecordCard narrows the status
 * to the keys listed here.
 */
const TONES: Record<Exclude<DnsRecordState, 'pending'>, Tone> = {
  found: 'success',
  conflict: 'danger',
  missing: 'warning',
  unknown: 'outline',
};

export interface DomainRecordsProps {
  domain: SendingDomain;
  /** Null until the provider is known, or when nobody can tell. */
  detection: DnsDetection | null;
}

/** One card for each record, in plain words: for those who do this once in their life. */
export function DnsRecordCards({ domain, detection }: DomainRecordsProps) {
  const { t } = useSendingText();
  if (domain.records.length === 0) return <p className="app-note">{t('dnsNoRecords')}</p>;
  // Without a detection, zone and provider are undefined, and the records are still shown,
  // normalized from the domain name alone. They are worked out anew once the detection arrives.
  const records = domain.records.map((record) =>
    normalizeDnsRecord(record, detection?.zone, detection?.provider, domain.domain),
  );
  return (
    <ul className="mail-records" aria-label={`${t('dnsRecords')}: ${domain.domain}`}>
      {inSimpleOrder(records).map((record) => (
        <RecordCard key={`${record.type} ${record.fqdn}`} record={record} dmarc={domain.dmarc} />
      ))}
    </ul>
  );
}

interface RecordCardProps {
  record: NormalizedDnsRecord;
  dmarc: SendingDomain['dmarc'];
}

/**
 * On a conflict the observed values are joined without the empty ones: "a", "" and "b" read as "a
 * | b", and if nothing is left a dash stands in. That field has no copy button, since it holds
 * what is to be replaced.
 */
function RecordCard({ record, dmarc }: RecordCardProps) {
  const { t } = useSendingText();
  const { type, purpose, status, host, value, observed } = record;
  const name = `recordName_${purpose}`;
  // The DMARC state belongs to the domain and reaches every card, so the purpose has to be checked
  // too. Without a suggested value there is nothing to offer, and the block stays away.
  const isCorrected = purpose === 'dmarc' && dmarc.conflict && dmarc.suggestedValue;
  // Made for every card, also when there is no conflict, but read only inside the corrected block.
  // Its text is looked up first, so an unlisted kind of conflict shows the suggestion without an
  // explanation.
  const conflict = `dmarcConflict_${dmarc.conflict}`;
  // A plain name is preferred: for dmarc, recordName_dmarc if the table has it, otherwise
  // dnsPurpose_dmarc.
  const title = SENDING_TEXTS.has(name) ? t(name) : t(`dnsPurpose_${purpose}`);
  return (
    <li>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout */}
      <div className="mail-record" role="group" aria-label={title}>
        <div className="mail-line">
          <b>{title}</b>
          <code dir="ltr">{type}</code>
          {status !== 'pending' && (
            <Chip dot tone={TONES[status]}>
              {t(`recordStatus_${status}`)}
            </Chip>
          )}
        </div>
        <ReadOnlyCopyField label={t('dnsName')} value={host} />
        <ReadOnlyCopyField label={t('dnsValue')} value={value} />
        {status === 'conflict' && (
          <ReadOnlyCopyField
            withoutCopy
            label={t('foundValue')}
            value={observed.filter(Boolean).join(' | ') || '—'}
          />
        )}
        {isCorrected && (
          <>
            {SENDING_TEXTS.has(conflict) && <p className="app-note">{t(conflict)}</p>}
            <ReadOnlyCopyField label={t('suggestedValueLabel')} value={dmarc.suggestedValue} />
          </>
        )}
      </div>
    </li>
  );
}
