/*
 * Shows the rows of a bulk batch as a table that reads differently before and after sending. In a
 * draft, a pending row is called ready and the last column is headed as an error; later that
 * column is headed as the agreement. Rows with an envelope lead to it on the documents page.
 */
import { Fragment } from 'react';
import { useNavigate } from 'react-router';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { BulkBatchRow } from '#contracts/sign/sign-enterprise.ts';
import { DataTable, type TableColumn } from '#core/kit/lists/data-table.tsx';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useSignBase } from '#sign/agreements/agreement-links.ts';
import { hasSignEnterpriseText, useSignEnterpriseText } from '#sign/texts/enterprise-texts.ts';
import { hasSignText, signTextFor } from '#sign/texts/sign-texts.ts';

/**
 * Indexed by the row status below, so a status missing here is a type error there.
 */
const TONES = {
  pending: 'muted',
  invalid: 'danger',
  sending: 'info',
  sent: 'success',
  failed: 'danger',
  skipped: 'outline',
} as const;

export function BatchRows({ rows, isDraft }: { rows: BulkBatchRow[]; isDraft: boolean }) {
  const { t } = useSignEnterpriseText();
  const base = useSignBase();
  const navigate = useNavigate();

  function openAgreement({ envelopeId }: BulkBatchRow) {
    // The table has one click handler for its rows, so a row without an envelope can be clicked as
    // well and must do nothing.
    if (envelopeId) void navigate(base + encoded`/documents?envelope=${envelopeId}`);
  }

  const columns: TableColumn<BulkBatchRow>[] = [
    {
      key: 'row',
      label: t('row'),
      width: 56,
      className: 'app-td-muted',
      render: ({ position }) => <bdi dir="ltr">{position}</bdi>,
    },
    {
      key: 'name',
      label: t('name'),
      // The numbers may be absent, hence the default. Their labels serve as keys and so have to
      // differ within a row.
      render: ({ name, email, numbers = [] }) => (
        <ListEntry
          title={name || '—'}
          note={
            <>
              <bdi dir="ltr">{email}</bdi>
              {numbers.map(({ label, value }) => (
                <Fragment key={label}>
                  <br />
                  <bdi>{label}</bdi>: <bdi dir="ltr">{value}</bdi>
                </Fragment>
              ))}
            </>
          }
        />
      ),
    },
    {
      key: 'status',
      label: t('status'),
      // In a draft nothing has been sent, so pending means that the row passed the check. Once the
      // batch has left the draft, the same status gets its own text and the muted tone.
      render: ({ status }) =>
        isDraft && status === 'pending' ? (
          <Chip tone="success">{t('ready')}</Chip>
        ) : (
          <Chip tone={TONES[status]}>{t(`rs_${status}`)}</Chip>
        ),
    },
    {
      key: 'outcome',
      label: t(isDraft ? 'error' : 'agreement'),
      render: (row) => (
        <span className="sign-row-problem">
          <RowOutcome {...row} />
        </span>
      ),
    },
  ];
  // Rows are clickable only if at least one has an envelope; otherwise no handler is passed at
  // all.
  return (
    <Card flush className="sign-batch-table">
      <DataTable
        label={t('rows')}
        onRowClick={rows.some(({ envelopeId }) => envelopeId) ? openAgreement : undefined}
        {...{ columns, rows }}
      />
    </Card>
  );
}

/**
 * Goes from the most specific wording to the least. Without an error code it shows the envelope's
 * state, or a dash if there is none. With one it tries the enterprise text, then the general text,
 * then the service's message, and last the bare code, so a failed row is not left blank.
 */
function RowOutcome({ errorCode, errorMessage, envelopeStatus }: BulkBatchRow) {
  const { t, language } = useSignEnterpriseText();
  if (!errorCode) return envelopeStatus ? t(`st_${envelopeStatus}`) : '—';
  // The two prefixes belong to two sets of texts: er_ is looked up among the enterprise texts,
  // err_ among the general ones.
  const [own, general] = [`er_${errorCode}`, `err_${errorCode}`];
  if (hasSignEnterpriseText(own)) return t(own);
  // The service's message says more, but only in English.
  if (language !== 'en' && hasSignText(general)) return signTextFor(language)(general);
  return errorMessage || errorCode;
}
