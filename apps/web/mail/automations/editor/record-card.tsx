/*
 * Shows the status and run counts of a stored automation and offers to activate, pause or archive
 * it. Each action goes to the service with the version on display. A successful activation or
 * pause is shown from its answer at once, and `onChanged` asks the parent to load the record
 * again; a conflict triggers the same reload.
 */
import { Pause, Play } from 'lucide-react';
import { useState } from 'react';
import type { Automation } from '#contracts/mail/automations/automations.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { describeAutomationError, useAutomationText } from '#mail/automations/automation-texts.ts';
import { useAutomationsApi } from '#mail/automations/automations-api.ts';
import { DesignWarnings } from '#mail/campaigns/checks/design-warnings.tsx';
import { formatMailNumber } from '#mail/kit/mail-formats.ts';
import { MailStatusChip } from '#mail/kit/status-chip.tsx';
import { useArchiving } from '#mail/kit/use-archiving.tsx';

interface RecordCardProps {
  automation: Automation;
  /** Not yet saved, and so no part of what would be activated. */
  hasEdits: boolean;
  onChanged(): void;
}

/** Where the stored automation stands, and what can be done with it. */
export function RecordCard({ automation: loaded, hasEdits, onChanged }: RecordCardProps) {
  const { t, language } = useAutomationText();
  const api = useAutomationsApi();
  const may = useMay();
  const { run, busy, error } = useAction({
    onConflict: onChanged,
    describe: describeAutomationError,
  });
  // What one has just done oneself is shown before it is loaded: it is no colleague's.
  const [own, setOwn] = useState(loaded);
  // The higher version wins, and on a tie the loaded record does. After activating version 4, an
  // answer with version 5 shows until a load brings 5 or later, so an older load cannot turn the
  // status back.
  const automation = own.version > loaded.version ? own : loaded;
  const { id, name, status, steps, runs, version } = automation;
  const canBecomeActive = status === 'draft' || status === 'paused';
  // The missing step is named before the unsaved edits, as adding one leads to saving anyway. The
  // steps counted are the stored ones, so a step just added in the form does not help until it is
  // saved.
  const firstThing = steps.length === 0 ? t('addStepFirst') : hasEdits ? t('saveFirst') : undefined;
  // Matters only where activating is possible; an active automation shows no obstacle.
  const obstacle = canBecomeActive ? firstThing : undefined;
  // Steps that send no email leave a null, so each design keeps the place of its step.
  const designs = steps.map((step) => (step.type === 'send_email' ? step.templateId : null));
  const counts = [
    [t('runsActive'), runs.active],
    [t('runsCompleted'), runs.completed],
    [t('runsFailed'), runs.failed],
    [t('runsPaused'), runs.paused ?? 0],
  ] as const;
  // Returns the click handler for one of the two actions. Sending the version lets the service
  // tell that the record has changed since it was shown.
  const move = (act: 'activate' | 'pause') => () =>
    void run(() => api[act](id, { version }), {
      onDone(changed) {
        // The answer is kept before the reload is asked for, so the new status does not wait for
        // it.
        setOwn(changed);
        onChanged();
      },
    });
  // Gets the newer of the two records, so archiving right after activating or pausing does not
  // work from an outdated one.
  const archiving = useArchiving({
    question: t('archiveAutomationConfirm', { name }),
    record: automation,
    archive: api.archive,
    to: 'automations',
    onConflict: onChanged,
  });
  // Activating and pausing need the permission to approve, which is separate from the right to
  // edit. The obstacle is both the button's tooltip and a visible note, so the reason can be read
  // without hovering.
  return (
    <Card>
      <div className="mail-automation-record">
        <p>
          <MailStatusChip value={status} />{' '}
          {counts
            .map(([label, count]) => `${label}: ${formatMailNumber(count, language)}`)
            .join(' · ')}
        </p>
        <div className="mail-buttons">
          {may('marketing.approve') && canBecomeActive && (
            <SecondaryButton
              icon={<Play />}
              disabled={busy || !!obstacle}
              title={obstacle}
              onClick={move('activate')}
            >
              {t('activate')}
            </SecondaryButton>
          )}
          {may('marketing.approve') && status === 'active' && (
            <SecondaryButton icon={<Pause />} disabled={busy} onClick={move('pause')}>
              {t('pause')}
            </SecondaryButton>
          )}
          {status !== 'archived' && archiving.button}
        </div>
      </div>
      {obstacle && <p className="app-note">{obstacle}</p>}
      {canBecomeActive && <DesignWarnings designs={designs} />}
      <InlineError error={error ?? archiving.error} />
      {archiving.dialog}
    </Card>
  );
}
