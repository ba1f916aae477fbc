/*
 * Shows the facts of one bulk batch above its rows: state, progress, counts, column mapping and
 * last action. All of it is derived from the batch passed in and nothing is kept here, so a reload
 * by the parent is enough to bring it up to date. The progress bar appears only while the batch is
 * under way.
 */
import type { BulkBatch, BulkColumn } from '#contracts/sign/sign-enterprise.ts';
import { KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ProgressBar } from '#core/kit/page/progress-bar.tsx';
import { isolateText } from '#rules/texts/bidi.ts';
import {
  BatchStatusChip,
  TemplateAndRole,
  useCountText,
} from '#sign/distribution/distribution-parts.tsx';
import {
  formatEnterpriseDate,
  formatEnterpriseNumber,
  useSignEnterpriseText,
} from '#sign/texts/enterprise-texts.ts';

type Batch = BulkBatch['batch'];

/**
 * The drawer also uses this to decide whether to poll, so a status added here gets both the
 * progress bar and the polling.
 */
export function isUnderWay({ status }: Batch): boolean {
  return status === 'queued' || status === 'running';
}

export function BatchFacts({ batch }: { batch: Batch }) {
  const { t } = useSignEnterpriseText();
  // Progress is measured against the valid rows, and a failed row counts as dealt with: 8 valid, 5
  // sent and 1 failed give 0.75. With no valid rows the bar gets null, which avoids dividing by
  // zero.
  const { valid, sent, failed } = batch.counts;
  return (
    <>
      <div className="sign-line">
        <BatchStatusChip status={batch.status} />
        <Chip tone="outline">
          <TemplateAndRole {...batch} />
        </Chip>
        {!batch.allowEdits && <Chip>{t('lockedValues')}</Chip>}
      </div>
      {isUnderWay(batch) && (
        <ProgressBar
          label={t('progressLabel')}
          value={valid ? (sent + failed) / valid : null}
          showValue
        />
      )}
      <Counts {...batch} />
      <section className="sign-stack" data-tight>
        <h3>{t('columnsMap')}</h3>
        <div className="sign-line">
          {batch.columns.map((column, index) => (
            <ColumnChip key={index} {...column} />
          ))}
        </div>
      </section>
      {batch.lastAction && <LastAction {...batch.lastAction} />}
    </>
  );
}

function Counts({ status, counts, fixedRecipients }: Batch) {
  const { t, language } = useSignEnterpriseText();
  const count = (label: string, n: number) => ({
    label,
    value: formatEnterpriseNumber(n, language),
  });
  // Role and name are isolated separately, so that a name written in the other direction does not
  // reorder the rest of the joined line.
  const fixed = fixedRecipients.map(
    ({ roleLabel, name }) => `${isolateText(roleLabel)}: ${isolateText(name)}`,
  );
  const items = [
    count(t('rows'), counts.total),
    count(t('ready'), counts.valid),
    count(t('invalid'), counts.invalid),
  ];
  // Before sending, both numbers would say nothing, so a draft leaves them out. They are pushed
  // before the fixed recipients to keep the counts together.
  if (status !== 'draft')
    items.push(count(t('rs_sent'), counts.sent), count(t('rs_failed'), counts.failed));
  if (fixed.length > 0) items.push({ label: t('fixed'), value: fixed.join(' · ') });
  return <KeyValueList items={items} />;
}

function ColumnChip({ column, target, field }: BulkColumn) {
  const { t, language } = useSignEnterpriseText();
  // The arrow points from the column to its target in reading direction, so it is turned around
  // for Arabic. A target without a field fills the text's placeholder with an empty string.
  return (
    <Chip tone={target === 'ignored' ? 'outline' : 'info'}>
      <bdi>{column}</bdi> {language === 'ar' ? '←' : '→'} {t(`c_${target}`, { field: field ?? '' })}
    </Chip>
  );
}

/**
 * Whatever the last action holds besides action and at is collected as counts and passed to the
 * text, so a field added to it arrives there too.
 */
function LastAction({ action, at, ...counts }: NonNullable<Batch['lastAction']>) {
  const { t, language } = useSignEnterpriseText();
  const countText = useCountText();
  return (
    <p className="app-note">
      {t('lastAction')} ({formatEnterpriseDate(at, language)}): {countText(`la_${action}`, counts)}
    </p>
  );
}
