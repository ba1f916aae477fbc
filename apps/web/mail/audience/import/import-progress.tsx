import { Ban, CircleX, Copy, RefreshCw, Rows3, TriangleAlert, UserPlus } from 'lucide-react';
import type { ReactNode } from 'react';
import { useNavigate } from 'react-router';
import {
  IMPORT_COUNTS,
  type ImportCount,
  type ImportJob,
  type ImportNote,
} from '#contracts/mail/audience/contact-imports.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, StatCard } from '#core/kit/page/card.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { useMailPath } from '#mail/mail-links.ts';
import { ImportGaps, useNoteLine } from './import-gaps.tsx';
import { useImportText } from './import-texts.ts';
import { useImportJob } from './use-import-job.ts';

const LOOKS: Record<ImportCount, { icon: ReactNode; tone?: Tone }> = {
  rows: { icon: <Rows3 /> },
  new: { icon: <UserPlus />, tone: 'success' },
  updated: { icon: <RefreshCw /> },
  duplicate: { icon: <Copy /> },
  invalid: { icon: <TriangleAlert />, tone: 'warning' },
  suppressed: { icon: <Ban />, tone: 'warning' },
  failed: { icon: <CircleX />, tone: 'danger' },
};

interface ImportProgressProps {
  id: string;
  /** Names of the columns that nobody wanted. */
  skipped: readonly string[];
}

export function ImportProgress({ id, skipped }: ImportProgressProps) {
  const { t } = useImportText();
  const { ended, isRetrying } = useImportJob(id);
  if (ended) {
    const { notes = [] } = ended;
    return (
      <>
        <ImportOutcome job={ended} taken={notes.filter(isOfTaken)} />
        <ImportGaps notes={notes.filter((note) => !isOfTaken(note))} skipped={skipped} />
      </>
    );
  }
  return (
    <Card>
      <p className="app-note" role="status">
        {t(isRetrying ? 'importPollRetry' : 'importRunning')}
      </p>
    </Card>
  );
}

/** Tells whom marketing mail reaches, and how unclear values were read. */
const isOfTaken = ({ about }: ImportNote) => ['reached', 'unreached', 'unclear'].includes(about);

function ImportOutcome({ job, taken }: { job: ImportJob; taken: readonly ImportNote[] }) {
  const { t, language } = useImportText();
  const navigate = useNavigate();
  const mailPath = useMailPath();
  const lineOf = useNoteLine();
  return (
    <>
      <Card title={t(job.status === 'completed' ? 'importDone' : 'importFailed')} role="status">
        <div className="mail-stack">
          {job.error && <p className="app-note">{t('importFailedLead')}</p>}
          {taken.map((note) => (
            <p key={`${note.about} ${note.column}`} className="app-note">
              {lineOf(note)}
            </p>
          ))}
          <div className="mail-buttons">
            <PrimaryButton onClick={() => navigate(mailPath('contacts'))}>
              {t('importBackToContacts')}
            </PrimaryButton>
          </div>
        </div>
      </Card>
      {job.totals && (
        <div className="app-stats">
          {IMPORT_COUNTS.map((count) => (
            <StatCard
              key={count}
              label={t(`importTotal_${count}`)}
              value={formatMailNumber(job.totals?.[count], language)}
              icon={LOOKS[count].icon}
              // Nothing is wrong with nothing.
              tone={job.totals?.[count] ? LOOKS[count].tone : undefined}
            />
          ))}
        </div>
      )}
    </>
  );
}
