/*
 * Shows an import that was started: a status line until the job has ended, then its outcome. The
 * outcome splits the job's notes into those about what was taken and the gaps, and adds the
 * skipped columns as one more gap. The totals stand between the two groups, and the same list
 * component draws both.
 */
import { Ban, CircleX, Copy, RefreshCw, Rows3, TriangleAlert, UserPlus } from 'lucide-react';
import { Fragment, type ReactNode } from 'react';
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
import { useImportText } from './import-texts.ts';
import { useImportJob } from './use-import-job.ts';

/**
 * The record type asks for an entry per kind of count, so a new kind doesn't compile until it has
 * an icon here.
 */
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
  skipped: string[];
}

export function ImportProgress({ id, skipped }: ImportProgressProps) {
  const { t } = useImportText();
  const { ended, isRetrying } = useImportJob(id);
  if (ended) return <ImportOutcome job={ended} skipped={skipped} />;
  return (
    <Card>
      <p className="app-note" role="status">
        {t(isRetrying ? 'importPollRetry' : 'importRunning')}
      </p>
    </Card>
  );
}

/** Whom marketing mail reaches, and how unclear values were read. All else was not taken. */
const OF_TAKEN: readonly string[] = ['reached', 'unreached', 'unclear'];

/**
 * Any status other than 'completed' gets the title of a failed import. Notes and totals may both
 * be missing: without notes there are none to list, and without totals the row of cards is left
 * out.
 */
function ImportOutcome({ job, skipped }: { job: ImportJob; skipped: string[] }) {
  const { t, language } = useImportText();
  const navigate = useNavigate();
  const mailPath = useMailPath();
  const { notes = [], totals } = job;
  // Follows the order of OF_TAKEN, not that of the job: notes about 'unclear' and then 'reached'
  // come out with 'reached' first. Several notes about the same thing keep their order.
  const taken = OF_TAKEN.flatMap((about) => notes.filter((note) => note.about === about));
  // Filtering makes a new array, so adding to it below leaves the job's own notes as they were.
  // The wider type is needed for 'skipped', which is added here and is not among the kinds in
  // ImportNote.
  const gaps: NotesProps['notes'] = notes.filter(({ about }) => !OF_TAKEN.includes(about));
  if (skipped.length > 0) gaps.push({ about: 'skipped', count: skipped.length, examples: skipped });
  return (
    <>
      <Card title={t(job.status === 'completed' ? 'importDone' : 'importFailed')} role="status">
        <div className="mail-stack">
          {job.error && <p className="app-note">{t('importFailedLead')}</p>}
          {taken.length > 0 && <Notes notes={taken} />}
          <div className="mail-buttons">
            <PrimaryButton onClick={() => navigate(mailPath('contacts'))}>
              {t('importBackToContacts')}
            </PrimaryButton>
          </div>
        </div>
      </Card>
      {totals && (
        <div className="app-stats">
          {IMPORT_COUNTS.map((count) => (
            <StatCard
              key={count}
              label={t(`importTotal_${count}`)}
              value={formatMailNumber(totals[count], language)}
              icon={LOOKS[count].icon}
              // Nothing is wrong with nothing.
              tone={totals[count] ? LOOKS[count].tone : undefined}
            />
          ))}
        </div>
      )}
      {gaps.length > 0 && (
        <Card title={t('importGaps')}>
          <Notes notes={gaps} />
        </Card>
      )}
    </>
  );
}

interface NotesProps {
  notes: (Omit<ImportNote, 'about'> & { about: ImportNote['about'] | 'skipped' })[];
}

/**
 * A count of 4 with the examples A and B reads as the sentence, then ': A · B …'. Each example has
 * its own bdi element, so a right-to-left name doesn't reorder its neighbours. The key joins kind
 * and column, because several columns can have a note of the same kind.
 */
function Notes({ notes }: NotesProps) {
  const { t, language } = useImportText();
  return (
    <ul className="mail-stack mail-import-notes">
      {notes.map(({ about, column = '', count, examples }) => (
        <li key={`${about} ${column}`}>
          {t(`importNote_${about}`, { column, count: formatMailNumber(count, language) })}
          {examples.map((example, place) => (
            <Fragment key={example}>
              {place === 0 ? ': ' : ' · '}
              <bdi>{example}</bdi>
            </Fragment>
          ))}
          {examples.length < count && ' …'}
        </li>
      ))}
    </ul>
  );
}
