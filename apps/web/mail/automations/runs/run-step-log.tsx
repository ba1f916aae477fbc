/*
 * Shows what happened in each step of one run, as read from the service. RunStepLog loads the
 * entries anew when the automation or the run changes and says so when there are none. LogEntry
 * puts the times, the retries and an error into one line, with the status as a chip beside it.
 */
import type { RunStepLogEntry } from '#contracts/mail/automations/automations.ts';
import { Chip } from '#core/kit/page/chip.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useAutomationText } from '#mail/automations/automation-texts.ts';
import { useAutomationsApi } from '#mail/automations/automations-api.ts';
import { formatWorkDateTime } from '#rules/texts/formats.ts';
import { useRunError } from './run-error.ts';

/**
 * A status that is not named here gets the muted tone, so a new one needs an entry only if it
 * should stand out.
 */
const TONES: Partial<Record<RunStepLogEntry['status'], Tone>> = {
  completed: 'success',
  failed: 'danger',
  deferred: 'warning',
};

export function RunStepLog({ automationId, runId }: { automationId: string; runId: string }) {
  const { t } = useAutomationText();
  const api = useAutomationsApi();
  const steps = useResource(() => api.runSteps(automationId, runId), [api, automationId, runId]);
  return (
    <section className="mail-stack">
      <h3>{t('runSteps')}</h3>
      <ResourceView resource={steps}>
        {({ items }) =>
          items.length > 0 ? (
            <ol className="mail-rows">
              {items.map((entry) => (
                <LogEntry key={entry.id} entry={entry} />
              ))}
            </ol>
          ) : (
            <p className="app-note">{t('noStepLog')}</p>
          )
        }
      </ResourceView>
    </section>
  );
}

function LogEntry({ entry }: { entry: RunStepLogEntry }) {
  const { t, language } = useAutomationText();
  // An error code is looked up as runError_ plus the code, then as undelivered_ plus the code. If
  // neither text exists, the one for STEP_FAILED is shown.
  const errorText = useRunError();
  const { stepIndex, stepType, status, startedAt, finishedAt, attempt, error } = entry;
  // A step that has not finished has null as finishedAt. It is left out, so that no arrow points
  // at a missing time.
  const times = [startedAt, finishedAt].filter((time) => time !== null);
  // Arabic runs from right to left, so its arrow points left, from start to finish. The first
  // attempt is no retry: attempt 1 shows 0, attempt 3 shows 2. The index counts from 0 too, and
  // the first step is shown as 1.
  const details = [
    times.map((time) => formatWorkDateTime(time, language)).join(language === 'ar' ? ' ← ' : ' → '),
    `${t('retryCount')}: ${attempt - 1}`,
    ...(error ? [errorText(error)] : []),
  ];
  return (
    <li>
      <span>
        <b>
          {stepIndex + 1}. {t(`step_${stepType}`)}
        </b>{' '}
        <small>{details.join(' · ')}</small>
      </span>
      <Chip tone={TONES[status] ?? 'muted'}>{t(`stepStatus_${status}`)}</Chip>
    </li>
  );
}
