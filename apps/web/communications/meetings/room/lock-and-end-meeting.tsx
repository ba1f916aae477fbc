import { Lock, LockOpen } from 'lucide-react';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';

/** Who leads a meeting locks it, and ends it for everybody. */
export function HostControls({ locked = false }: { locked?: boolean | undefined }) {
  const text = useMeetingText();
  const { act } = usePanel();
  const { ask, dialog } = useConfirm();
  const ending = {
    title: text('cmEndQuestion'),
    lead: text('cmEndLead'),
    confirm: text('cmEnd'),
    danger: true,
  };
  return (
    <div className="meeting-stack" data-tight>
      <SecondaryButton
        icon={locked ? <LockOpen /> : <Lock />}
        onClick={() => act({ action: locked ? 'unlock' : 'lock' })}
      >
        {text(locked ? 'cmUnlock' : 'cmLock')}
      </SecondaryButton>
      <Button variant="danger" onClick={() => ask(ending, () => act({ action: 'end' }))}>
        {text('cmEnd')}
      </Button>
      {dialog}
    </div>
  );
}
