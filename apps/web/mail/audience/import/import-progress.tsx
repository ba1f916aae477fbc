import { useNavigate } from 'react-router';
import {
  IMPORT_COUNTS,
  type ImportCount,
  type ImportJob,
} from '#contracts/mail/contact-imports.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, StatCard } from '#core/kit/page/card.tsx';
import type { Tone } from '#core/kit/tone.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { useImportText } from './import-texts.ts';
import { useImportJob } from './use-import-job.ts';

const TONES: Partial<Record<ImportCount, Tone>> = {
  new: 'success',
  invalid: 'warning',
  suppressed: 'warning',
  failed: 'danger',
};

export function ImportProgress({ id }: { id: string }) {
  const { t } = useImportText();
  const { ended, isRetrying } = useImportJob(id);
  if (ended) return <ImportOutcome job={ended} />;
  return (
    <Card>
      <p className="app-note" role="status">
        {t(isRetrying ? 'importPollRetry' : 'importRunning')}
      </p>
    </Card>
  );
}

function ImportOutcome({ job }: { job: ImportJob }) {
  const { t, language } = useImportText();
  const navigate = useNavigate();
  const mailPath = useMailPath();
  return (
    <>
      <Card title={t(job.status === 'completed' ? 'importDone' : 'importFailed')} role="status">
        {job.error && <p className="app-note">{t('importFailedLead')}</p>}
        <div className="mail-buttons">
          <PrimaryButton onClick={() => navigate(mailPath('contacts'))}>
            {t('importBackToContacts')}
          </PrimaryButton>
        </div>
      </Card>
      {job.totals && (
        <div className="mail-import-totals">
          {IMPORT_COUNTS.map((count) => (
            <StatCard
              key={count}
              label={t(`importTotal_${count}`)}
              value={formatMailNumber(job.totals?.[count], language)}
              tone={TONES[count]}
            />
          ))}
        </div>
      )}
    </>
  );
}
