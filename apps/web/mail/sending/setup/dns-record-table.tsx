/*
 * Lays out all DNS records of a domain in one table, with a copy button beside each name, value
 * and numeric TTL. Records are ordered, normalized for the detected zone and provider, and given
 * an id; the cells then read only the normalized row. Columns for observed values and the last
 * check join only when there is something to put in them.
 */
import { Fragment } from 'react';
import type { DnsRecordState } from '#contracts/mail/sending/sending.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { MailCopyButton } from '#mail/kit/mail-copy-button.tsx';
import {
  type NormalizedDnsRecord,
  normalizeDnsRecord,
  requiredFirst,
} from '#mail/sending/dns/dns-rules.ts';
import { SENDING_TEXTS, useSendingText } from '#mail/sending/sending-texts.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import type { DomainRecordsProps } from './dns-record-cards.tsx';

/**
 * Covers pending as well, since a row always shows its status chip. The tones are this table's
 * own: a missing record is danger here and a warning on the cards.
 */
const TONES: Record<DnsRecordState, Tone> = {
  pending: 'warning',
  found: 'success',
  missing: 'danger',
  conflict: 'danger',
  unknown: 'muted',
};

/** Where a name may go on in the next line, and still be read as one. */
const AFTER_A_PART = /(?<=[.=@-])/;

/**
 * The id is the position in the ordered list, so it tells rows apart even when two records have
 * the same type and name. It does not identify a record across reloads.
 */
type Row = NormalizedDnsRecord & { id: string };

/** All records at a glance, for those who know DNS. */
export function DnsRecordTable({ domain, detection }: DomainRecordsProps) {
  const { t, language } = useSendingText();
  // Required records are put first before the index is taken, so the ids follow the order on
  // screen. The id is written after the spread and would win over one from the record.
  const rows = requiredFirst(domain.records).map((record, index) => ({
    ...normalizeDnsRecord(record, detection?.zone, detection?.provider, domain.domain),
    id: String(index),
  }));
  const lastChecked = formatWorkDateTime(domain.lastCheckedAt, language);
  // One record with an observed value is enough to bring in the column; the other rows then show a
  // dash.
  const wasFound = rows.some(({ observed }) => observed.length > 0);
  // A condition that fails leaves false in the list, and the filter below takes it out before the
  // table sees it.
  const columns: (TableColumn<Row> | false)[] = [
    { key: 'type', label: t('dnsType'), render: ({ type }) => <bdi dir="ltr">{type}</bdi> },
    { key: 'host', label: t('dnsHost'), render: (row) => <HostCell record={row} /> },
    { key: 'value', label: t('dnsExpected'), render: (row) => <ValueCell record={row} /> },
    {
      key: 'ttl',
      label: t('dnsTtl'),
      // "auto" is a word for the reader and gets no copy button; any other TTL is a value to
      // paste.
      render: ({ ttl }) =>
        ttl === 'auto' ? t('dnsTtlAuto') : <CodeWithCopy value={ttl} label={t('dnsTtl')} />,
    },
    { key: 'purpose', label: t('dnsPurpose'), render: (row) => <PurposeCell record={row} /> },
    wasFound && {
      key: 'observed',
      label: t('dnsObserved'),
      render: ({ observed }) =>
        observed.length > 0 ? <code dir="ltr">{observed.join(' · ')}</code> : '—',
    },
    {
      key: 'status',
      label: t('status'),
      render: ({ status }) => (
        <Chip dot tone={TONES[status]}>
          {t(`dnsStatus_${status}`)}
        </Chip>
      ),
    },
    !!domain.lastCheckedAt && {
      key: 'checked',
      label: t('lastChecked'),
      className: 'app-td-muted',
      // The date belongs to the domain, so each row shows the same one.
      render: () => lastChecked,
    },
  ];
  return (
    <div className="mail-dns-table">
      <DataTable
        label={`${t('dnsRecords')}: ${domain.domain}`}
        rows={rows}
        // Names need the room of what is not known yet.
        columns={columns.filter((column) => column !== false)}
        empty={<p className="app-note">{t('dnsNoRecords')}</p>}
      />
    </div>
  );
}

/**
 * Some DNS forms want the short name and others the full one. With the host "mail" and the full
 * name "mail.example.com" both can be copied; when they are equal, the second line is left out.
 */
function HostCell({ record: { host, fqdn } }: { record: NormalizedDnsRecord }) {
  const { t } = useSendingText();
  return (
    <div>
      <CodeWithCopy value={host} label={t('dnsHost')} />
      {host !== fqdn && (
        <small className="app-note">
          {t('dnsFqdn')}: <CodeWithCopy value={fqdn} label={t('dnsFqdn')} />
        </small>
      )}
    </div>
  );
}

/**
 * An MX record is split into server and priority, each with its own copy button, because DNS forms
 * often ask for them in separate fields. Other types are copied as one value.
 */
function ValueCell({ record }: { record: NormalizedDnsRecord }) {
  const { t } = useSendingText();
  if (record.type !== 'MX') return <CodeWithCopy value={record.value} label={t('dnsExpected')} />;
  return (
    <div>
      {t('dnsMailServer')}:{' '}
      <CodeWithCopy value={record.exchange ?? ''} label={t('dnsMailServer')} />
      {t('dnsPriority')}: <CodeWithCopy value={String(record.priority)} label={t('dnsPriority')} />
    </div>
  );
}

function PurposeCell({ record: { purpose, required, note } }: { record: NormalizedDnsRecord }) {
  const { t } = useSendingText();
  // The purpose comes from the service, so its text is looked up before use, and one without a
  // text reads as unknown.
  const key = `dnsPurpose_${purpose}`;
  return (
    <div>
      <span className="mail-line">
        {SENDING_TEXTS.has(key) ? t(key) : t('unknown')}
        <Chip tone={required ? 'outline' : 'muted'}>
          {t(required ? 'dnsRequired' : 'dnsRecommended')}
        </Chip>
      </span>
      {note && <small className="app-note">{note}</small>}
    </div>
  );
}

/**
 * Splits behind each separator without removing it: "mail.example.com" gives "mail.", "example."
 * and "com". The wbr between them allows a line break but adds no character, so text selected by
 * hand stays whole, and the button copies the unsplit value. The place is part of the key because
 * parts can repeat.
 */
function CodeWithCopy({ value, label }: { value: string; label: string }) {
  return (
    <span className="mail-code-line">
      <code dir="ltr">
        {value.split(AFTER_A_PART).map((part, place) => (
          <Fragment key={`${place} ${part}`}>
            {part}
            <wbr />
          </Fragment>
        ))}
      </code>
      <MailCopyButton value={value} label={`${label} ${value}`} />
    </span>
  );
}
