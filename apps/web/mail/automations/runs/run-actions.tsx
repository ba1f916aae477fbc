import type { AutomationRun } from '#contracts/mail/automations.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { useAutomationText } from '#mail/automations/automation-texts.ts';

interface RunActionsProps {
  run: AutomationRun;
  busy: boolean;
  isOpen: boolean;
  onOpen(): void;
  onAct(act: 'pauseRun' | 'resumeRun' | 'cancelRun'): void;
}

export function RunActions({ run: { status }, busy, isOpen, onOpen, onAct }: RunActionsProps) {
  const { t } = useAutomationText();
  const mayAct = useMay()('marketing.approve');
  const isMoving = status === 'pending' || status === 'running';
  const isPaused = status === 'paused';
  return (
    <>
      <SecondaryButton size="sm" aria-expanded={isOpen} onClick={onOpen}>
        {t('runSteps')}
      </SecondaryButton>
      {mayAct && isMoving && (
        <SecondaryButton size="sm" disabled={busy} onClick={() => onAct('pauseRun')}>
          {t('runPause')}
        </SecondaryButton>
      )}
      {mayAct && isPaused && (
        <SecondaryButton size="sm" disabled={busy} onClick={() => onAct('resumeRun')}>
          {t('runResume')}
        </SecondaryButton>
      )}
      {mayAct && (isMoving || isPaused) && (
        <Button size="sm" variant="danger" disabled={busy} onClick={() => onAct('cancelRun')}>
          {t('runCancel')}
        </Button>
      )}
    </>
  );
}
