/*
 * Shows one note on who gets marketing mail, naming the consent columns that are believed; columns
 * that tell of agreement win over those that tell of leaving.
 */
import type { ImportJob } from '#contracts/mail/audience/contact-imports.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { useImportText } from './import-texts.ts';

/** Who gets marketing mail of those in the file, and why. Nothing where the service doesn't tell. */
export function ImportReach({ job, believed }: { job: ImportJob; believed: readonly string[] }) {
  const { t } = useImportText();
  if (!job.consentColumns) return null;
  const namesOf = (wanted: 'agreed' | 'left') =>
    job.consentColumns
      ?.filter(({ column, tells }) => tells === wanted && believed.includes(column))
      .map(({ column }) => isolateText(column))
      .join(' · ');
  const agreed = namesOf('agreed');
  const left = namesOf('left');
  // An empty string counts as false, so with no believed column of either kind the text for
  // everyone is shown.
  const text = agreed
    ? t('importReaches_agreed', { columns: agreed })
    : left
      ? t('importReaches_left', { columns: left })
      : t('importReaches_all');
  return <p className="app-note">{text}</p>;
}
