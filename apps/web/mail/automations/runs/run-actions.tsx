/*
 * Draws the buttons of one run in the list. The button for the steps is there for everyone, while
 * pausing, resuming and cancelling need the marketing.approve right and a status that fits. It
 * acts on nothing itself: onOpen and onAct tell the list.
 */
import { Pause, Play, X } from 'lucide-react';
import type { AutomationRun } from '#contracts/mail/automations/automations.ts';
import { IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useAutomationText } from '#mail/automations/automation-texts.ts';

/**
 * These are also the names of the api methods, since AutomationRunList calls api[act]. Rename them
 * in both places together.
 */
export type RunAct = 'pauseRun' | 'resumeRun' | 'cancelRun';

interface RunActionsProps {
  run: AutomationRun;
  busy: boolean;
  isOpen: boolean;
  onOpen(): void;
  onAct(act: RunAct): void;
}

export function RunActions({ run: { status }, busy, isOpen, onOpen, onAct }: RunActionsProps) {
  const { t } = useAutomationText();
  const mayAct = useMay()('marketing.approve');
  // A pending or running run can be paused or cancelled, a paused one resumed or cancelled. With
  // another status only the button for the steps remains.
  const isMoving = status === 'pending' || status === 'running';
  const isPaused = status === 'paused';
  return (
    <>
      <SecondaryButton size="sm" aria-expanded={isOpen} onClick={onOpen}>
        {t('runSteps')}
      </SecondaryButton>
      {mayAct && isMoving && (
        <IconButton
          size="sm"
          icon={<Pause />}
          label={t('runPause')}
          disabled={busy}
          onClick={() => onAct('pauseRun')}
        />
      )}
      {mayAct && isPaused && (
        <IconButton
          size="sm"
          icon={<Play />}
          label={t('runResume')}
          disabled={busy}
          onClick={() => onAct('resumeRun')}
        />
      )}
      {mayAct && (isMoving || isPaused) && (
        <IconButton
          size="sm"
          icon={<X />}
          label={t('runCancel')}
          disabled={busy}
          onClick={() => onAct('cancelRun')}
        />
      )}
    </>
  );
}
